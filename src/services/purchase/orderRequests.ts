/** How the server's requests for a payment identify the order. Each business has its own endpoints and field names. */

import type { Fields } from '@/apis/http'
import { callWeixin, callWeixinPractice, examRegistrationPrePay, shopOrderPay } from '@/apis/payment'
import { BUSINESS_TYPE, type BusinessType } from '@/services/payCodes'
import type { Order } from './types'

/** The endpoints that start a payment through WeChat or with a bank card. */
export const prepayEndpoints = {
  [BUSINESS_TYPE.GENERAL]: callWeixin,
  [BUSINESS_TYPE.CLASS]: callWeixinPractice,
  [BUSINESS_TYPE.SHOP]: shopOrderPay,
  [BUSINESS_TYPE.EXAM]: examRegistrationPrePay,
}

export function getOrderFields(business: BusinessType, { orderId, orderNo }: Order): Fields {
  const needsId = business === BUSINESS_TYPE.GENERAL || business === BUSINESS_TYPE.CLASS
  return needsId ? { orderId, orderCode: orderNo } : { orderNO: orderNo }
}

/** Whether the response to a new order has everything that identifies the order. */
export function isOrderComplete(business: BusinessType, order: Order): boolean {
  const values = Object.values(getOrderFields(business, order))
  // Orders for lodging may have no id. Their page passes 0 then.
  return values.every((value) => Boolean(value) || value === 0)
}
