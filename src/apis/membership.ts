/** Endpoints for buying the membership, columns and courses. */

import { endpoint } from './endpoint'
import type { ColumnPurchaseInfo, MembershipIntroduction } from './records/membership'
import type { PlacedOrder, PriceInfo } from './records/payment'

export const introduction = endpoint<MembershipIntroduction>('/vlmr/memberIndex/3.8.600/introduction')
export const getTeacherDetail = endpoint<ColumnPurchaseInfo>('/vlmr/web/study/v1.0/getTeacherDetail')
export const buyFreeVip = endpoint('/vlmr/web/study/buyFreeVip')

export const getUserIntegralPayInfo = endpoint<PriceInfo>('/vlmr/growup/v1.0/getUserIntegralPayInfo')
export const getColumnPayInfo = endpoint<PriceInfo>('/vlmr/growup/v1.0/getColumnPayInfo')
/** Buys content with coins. */
export const buyRightnow = endpoint('/member/v1.0/buyRightnow')
export const generateOrderNO = endpoint<PlacedOrder | null>('/vlmr/web/study/v1.0/generateOrderNO')
