/**
 * The products that several pages sell. All pages have to create them here, because a page recognizes the payment for a
 * product by its `kind` and `id`.
 */

import type { BuyStatus } from '@/apis/records/lessons'
import type { Product } from '@/services/purchase'

export const courseProduct = (id: Product['id'], name?: string): Product => ({ kind: 'course', id, name })
export const columnProduct = (id: Product['id'], name?: string): Product => ({
  kind: 'column',
  id,
  name: name || '专栏', // Messages to the user contain the name.
})
/** The membership. There is only one, so its id has no meaning. */
export const VIP_PRODUCT: Product = { kind: 'vip', id: 0, name: '终身会员' }

/** The statuses of users who have access to a product, by the `kind` of the product. */
const STATUSES_WITH_ACCESS: Record<string, BuyStatus[]> = {
  column: ['COLUMN', 'VIP', 'UNION'],
  vip: ['VIP', 'UNION'],
}

/** Any response of the server that says what the user has bought of a column. */
interface RecordWithStatus {
  userBuyStatus?: BuyStatus
}

/** Whether the user has access to the column that the record is about, as its buyer or as a member. */
export const hasColumn = (record: RecordWithStatus | undefined): boolean => hasStatusFor('column', record)

/**
 * Whether the user has access to a column or to the membership. Returns `undefined` if the record hasn't been loaded.
 */
export function hasProduct(record: RecordWithStatus | undefined, { kind }: Product): boolean | undefined {
  if (!record) return undefined
  return hasStatusFor(kind, record)
}

const hasStatusFor = (kind: string, record: RecordWithStatus | undefined) =>
  STATUSES_WITH_ACCESS[kind].some((status) => status === record?.userBuyStatus)
