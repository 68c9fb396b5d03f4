import type { BuyStatus } from '@/apis/records/lessons'
import type { Product } from '@/services/purchase'

/** A course, a column and the membership are sold on several pages, and are the same product on all of them. */

const OPENED_BY: Record<string, BuyStatus[]> = {
  column: ['COLUMN', 'VIP', 'UNION'],
  vip: ['VIP', 'UNION'],
}

export const courseProduct = (id: Product['id'], name?: string): Product => ({ kind: 'course', id, name })
export const columnProduct = (id: Product['id'], name?: string): Product => ({
  kind: 'column',
  id,
  name: name || '专栏',
})
export const VIP_PRODUCT: Product = { kind: 'vip', id: 0, name: '终身会员' }

/** Whether the member has the column of a record, bought or by their membership. */
export const hasColumn = (record: { userBuyStatus?: BuyStatus } | undefined) =>
  OPENED_BY.column.some((status) => status === record?.userBuyStatus)

/** Whether the member page's record says that they have the column or the membership; nothing without a record. */
export const hasProduct = (record: { userBuyStatus?: BuyStatus } | undefined, { kind }: Product) =>
  record && OPENED_BY[kind].some((status) => status === record.userBuyStatus)
