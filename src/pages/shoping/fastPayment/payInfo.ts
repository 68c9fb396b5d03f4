import type { Fields } from '@/apis/http'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE, type BusinessType, type OrderType } from '@/services/purchase'
import { parseJson } from '@/utils/json'

/**
 * The order that the user pays with a bank card. The page where the user has chosen to pay with a card passes the order in the
 * query. Field names are the server's.
 */
export interface PayInfo {
  businessType: BusinessType
  orderNO?: string
  orderCode?: string
  orderId?: number | string
  type?: OrderType
  /** Only for offline classes: the kind of ticket. */
  orderType?: number
  /** Only for offline classes: how the user has signed up. */
  strategyId?: number | string
  signUpType?: number | string
  promoteId?: number | string
  paymentAmount?: number | string
}

export const getOrderNo = ({ orderNO, orderCode }: PayInfo) => orderNO || orderCode || ''

/** Reads the order from the query. Returns nothing if it is unusable, or can't be paid with a card. */
export function readPayInfo(text = ''): PayInfo | undefined {
  const info = parseJson<PayInfo>(text)
  const businessType = Object.values(BUSINESS_TYPE).find((type) => type === Number(info?.businessType))
  if (!info || !businessType || !getOrderNo(info)) return undefined
  return { ...info, businessType }
}

/** The fields of the request for an SMS code. They depend on what is bought. `agreeId` identifies the user's card. */
export function toCodeFields(info: PayInfo, agreeId: string): Fields {
  const { businessType, orderNO, orderId, type, orderType, promoteId } = info
  const card = { agreeId, payType: PAY_METHOD.CARD }
  if (businessType === BUSINESS_TYPE.EXAM) return { ...card, orderNO }
  const order =
    businessType === BUSINESS_TYPE.SHOP ? { orderNO: getOrderNo(info) } : { orderId, orderCode: getOrderNo(info) }
  const fields = { ...card, promoteId: promoteId ?? '', ...order }
  if (businessType === BUSINESS_TYPE.GENERAL) return { ...fields, type }
  if (type === ORDER_TYPE.CLASS) return { ...fields, type: orderType }
  return fields
}

/**
 * The fields of the request that pays. `thpinfo` is the bank's reference for the SMS code. The server sends it in the
 * response to the request for the code.
 */
export function toPayFields(info: PayInfo, agreeId: string, smsCode: string, thpinfo: string): Fields {
  const { type, strategyId, signUpType } = info
  return {
    orderCode: getOrderNo(info),
    type,
    agreeId,
    payType: PAY_METHOD.CARD,
    smsCode,
    thpinfo,
    ...(type === ORDER_TYPE.CLASS ? { strategyId, signUpType } : {}),
  }
}
