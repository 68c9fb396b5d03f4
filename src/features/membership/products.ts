import type { BuyStatus } from '@/apis/records/lessons'
import type { Product } from '@/services/purchase'

/**
 * The products that several pages sell. They have to be the same everywhere, so that a payment is recognised on all these
 * pages.
 */

export const courseProduct = (id: Product['id'], name?: string): Product => ({ kind: 'course', id, name })
export const columnProduct = (id: Product['id'], name?: string): Product => ({
  kind: 'column',
  id,
  name: name || '专栏',
})
export const VIP_PRODUCT: Product = { kind: 'vip', id: 0, name: '终身会员' }

/** By the `kind` of a product: with which status a user has access to it. */
const STATUSES_WITH_ACCESS: Record<string, BuyStatus[]> = {
  column: ['COLUMN', 'VIP', 'UNION'],
  vip: ['VIP', 'UNION'],
}

/** Whether the user has access to the column of a record, because they have bought it or are a member. */
export const hasColumn = (record: { userBuyStatus?: BuyStatus } | undefined) =>
  STATUSES_WITH_ACCESS.column.some((status) => status === record?.userBuyStatus)

/** Whether the user has access to the column or the membership. Returns nothing without a record. */
export const hasProduct = (record: { userBuyStatus?: BuyStatus } | undefined, { kind }: Product) =>
  record && STATUSES_WITH_ACCESS[kind].some((status) => status === record.userBuyStatus)
