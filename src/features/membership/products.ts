/**
 * The products that several pages sell, and whether the user already has them. All pages have to create the products
 * here, because a page recognizes the payment for a product by its `kind` and `id`.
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

/** Any response about a column that says what the user has bought. `BuyStatus` explains the statuses. */
interface ColumnRecord {
  userBuyStatus?: BuyStatus
}

/** Whether the user has access to the column, as its buyer or as a member. False while the record is loading. */
export const hasColumn = (record: ColumnRecord | undefined): boolean =>
  record?.userBuyStatus === 'COLUMN' || hasMembership(record)

const hasMembership = (record: ColumnRecord | undefined): boolean =>
  record?.userBuyStatus === 'VIP' || record?.userBuyStatus === 'UNION'

/**
 * Whether the user has access to the column of the record, or to the membership. Returns `undefined` for other
 * products: a page is also asked about payments that were made on other pages, and its record says nothing about those.
 */
export function hasProduct(record: ColumnRecord, { kind }: Product): boolean | undefined {
  if (kind === 'column') return hasColumn(record)
  if (kind === 'vip') return hasMembership(record)
  return undefined
}
