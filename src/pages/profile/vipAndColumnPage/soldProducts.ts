/** What differs between the two products that this page sells: the membership, and a column. */

import type { OfferIntroduction } from '@/apis/records/membership'
import type { PurchaseChoice } from '@/features/membership/useMembershipPurchase'
import { replace, type Params } from '@/navigation'
import { formatPrice, toCents, type Amount } from '@/utils/prices'

interface SoldProduct {
  /** The `kind` of this product in `features/membership/products`. */
  kind: 'vip' | 'column'
  /** What the request for the offer sends. */
  requestFields: { type: number; columnId: number }
  /** The query with which the page opens again after the payment. */
  linkQuery: Params
  getBuyButton(price: Amount): { option: PurchaseChoice; label: string }
  /** Opens the lessons that the user has bought. */
  openLessons(offer: OfferIntroduction): unknown
}

/** The `type` in the request for the offer. */
const REQUEST_TYPE = { MEMBERSHIP: 1, COLUMN: 2 }
const PLATFORM_TEACHER_ID = 1

export const createMembership = (promoterId: string): SoldProduct => ({
  kind: 'vip',
  requestFields: { type: REQUEST_TYPE.MEMBERSHIP, columnId: 0 },
  linkQuery: { type: 'VIP', promoteId: promoterId || undefined },
  getBuyButton(price) {
    if (toCents(price) > 0) return { option: 'vip', label: `立即支付（¥${formatPrice(price)}/终身）` }
    return { option: 'free', label: '免费升级vip会员' }
  },
  openLessons: ({ columnId }) => replace('pages/home/curriculum/Curriculum', { columnId }),
})

export const createColumn = (columnId: string, teacherId: string, promoterId: string): SoldProduct => ({
  kind: 'column',
  requestFields: { type: REQUEST_TYPE.COLUMN, columnId: Number(columnId) },
  // An empty `promoteId` stays in the link, because it means that nobody gets a commission. Without the field, the
  // promoter whose link the user has opened last would get one.
  linkQuery: { columnId, teacherId, promoteId: promoterId },
  getBuyButton: (price) => ({ option: 'column', label: `立即支付\u00a0¥${formatPrice(price)}` }),
  openLessons() {
    const isPlatformColumn = Number(teacherId) === PLATFORM_TEACHER_ID
    if (isPlatformColumn) return replace('pages/home/curriculum/Curriculum', { columnId })
    return replace('pages/home/teachersList/TeachersList', { columnId, teacherId })
  },
})
