import { documents } from './documents'
import type { ResourceKind } from './kind'
import { labels } from './labels'
import { orders } from './orders'
import { products } from './products'

/**
 * The kinds of records that are shown by the same pages. The keys are the names in the address, as in
 * "resource=orders".
 */
const kinds = new Map<string | undefined, ResourceKind>(
  Object.entries({ documents, labels, orders, products }),
)

export const findKind = (name: string | undefined): ResourceKind | undefined => kinds.get(name)
