import type { Fields } from '@/apis/http'
import { BUSINESS, METHOD, ORDER_TYPE, type BusinessType, type OrderType } from '@/services/purchase'
import { readJson } from '@/utils/json'

/** The order that a card pays, as the paying page hands it over. */
export interface PayInfo {
  businessType: BusinessType
  orderNO?: string
  orderCode?: string
  orderId?: number | string
  type?: OrderType
  /** An offline class: the kind of ticket, and how it was signed up for. */
  orderType?: number
  strategyId?: number | string
  signUpType?: number | string
  promoteId?: number | string
  paymentAmount?: number | string
}

export const numberOf = ({ orderNO, orderCode }: PayInfo) => orderNO || orderCode || ''

/** The order in an address; nothing when the text is broken, or names no order that a card could pay. */
export function readPayInfo(text = ''): PayInfo | undefined {
  const info = readJson<PayInfo>(text)
  const businessType = Object.values(BUSINESS).find((one) => one === Number(info?.businessType))
  return info && businessType && numberOf(info) ? { ...info, businessType } : undefined
}

/** Asks the bank to send its code. Each business names the order in its own way. */
export function codeRequest(info: PayInfo, agreeId: string): Fields {
  const { businessType, orderNO, orderId, type, orderType, promoteId } = info
  const card = { agreeId, payType: METHOD.CARD }
  if (businessType === BUSINESS.EXAM) return { ...card, orderNO }
  const order = businessType === BUSINESS.SHOP ? { orderNO: numberOf(info) } : { orderId, orderCode: numberOf(info) }
  const kind = businessType === BUSINESS.GENERAL ? { type } : type === ORDER_TYPE.CLASS ? { type: orderType } : {}
  return { ...card, promoteId: promoteId ?? '', ...order, ...kind }
}

export function confirmation(info: PayInfo, agreeId: string, smsCode: string, thpinfo: string): Fields {
  const { type, strategyId, signUpType } = info
  return {
    orderCode: numberOf(info),
    type,
    agreeId,
    payType: METHOD.CARD,
    smsCode,
    thpinfo,
    ...(type === ORDER_TYPE.CLASS ? { strategyId, signUpType } : {}),
  }
}
