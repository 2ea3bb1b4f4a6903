import type { ResourceKind } from './kind'
import { documents } from './documents'
import { labels } from './labels'
import { orders } from './orders'
import { products } from './products'

/** The kinds of records that share the same pages, by their names in the pages' addresses. */
const kinds = new Map<string | undefined, ResourceKind>(
  Object.entries({ documents, labels, orders, products }),
)

export const findKind = (name: string | undefined): ResourceKind | undefined => kinds.get(name)
