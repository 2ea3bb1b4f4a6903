import type { ResourceKind } from './kind'
import { documents } from './documents'
import { labels } from './labels'
import { orders } from './orders'
import { products } from './products'

/** The kinds whose records share their pages, by the name that addresses use. */
const kinds = new Map<string | undefined, ResourceKind>(
  Object.entries({ documents, labels, orders, products }),
)

export const findKind = (name: string | undefined): ResourceKind | undefined => kinds.get(name)
