import type { Fields } from '@/apis/http'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE, type BusinessType, type OrderType } from '@/services/purchase'
import { parseJson } from '@/utils/json'

/**
 * The order that the user pays for with a bank card. The page on which the user has chosen this payment method passes
 * the order in the query. The field names are the server's.
 */
export interface PayInfo {
  businessType: BusinessType
  /** The order number. Depending on what is sold, it is in this field or in `orderCode`. */
  orderNO?: string
  orderCode?: string
  orderId?: number | string
  /** The type of the order. */
  type?: OrderType
  /** The kind of ticket, despite the name of the field. Only for offline classes. */
  orderType?: number
  /** The id of the class. Only for offline classes. */
  strategyId?: number | string
  /** Whether the user attends the class again. Only for offline classes. */
  signUpType?: number | string
  /** The user who has recommended the product. */
  promoteId?: number | string
  paymentAmount?: number | string
}

export const getOrderNo = ({ orderNO, orderCode }: PayInfo) => orderNO || orderCode || ''

/** Reads the order from the query. Returns `undefined` if the order is unusable, or can't be paid for with a card. */
export function readPayInfo(json = ''): PayInfo | undefined {
  const info = parseJson<PayInfo>(json)
  if (!info || !getOrderNo(info)) return undefined
  const businessType = Object.values(BUSINESS_TYPE).find((knownType) => knownType === Number(info.businessType))
  if (!businessType) return undefined
  return { ...info, businessType }
}

/**
 * Returns the fields of the request for an SMS code. They depend on what is sold. `agreeId` identifies the user's card.
 */
export function toSmsCodeFields(info: PayInfo, agreeId: string): Fields {
  const { businessType, orderId, type, orderType: ticketType, promoteId = '' } = info
  const card = { agreeId, payType: PAY_METHOD.CARD }
  const orderNo = getOrderNo(info)
  switch (businessType) {
    case BUSINESS_TYPE.GENERAL:
      return { ...card, promoteId, orderId, orderCode: orderNo, type }
    case BUSINESS_TYPE.CLASS:
      // For an offline class, the server expects the kind of ticket as `type`.
      return { ...card, promoteId, orderId, orderCode: orderNo, type: ticketType }
    case BUSINESS_TYPE.SHOP:
      return { ...card, promoteId, orderNO: orderNo }
    case BUSINESS_TYPE.EXAM:
      return { ...card, orderNO: orderNo }
  }
}

/** The card, and the SMS code with which the user confirms the payment. */
interface CardAuthorization {
  /** Identifies the user's card. */
  agreeId: string
  smsCode: string
  /** The bank's reference for the SMS code. The server sends it in the response to the request for the code. */
  thpinfo: string
}

/** Returns the fields of the request that pays. */
export function toPayFields(info: PayInfo, { agreeId, smsCode, thpinfo }: CardAuthorization): Fields {
  const { type, strategyId, signUpType } = info
  const fields = { orderCode: getOrderNo(info), type, agreeId, payType: PAY_METHOD.CARD, smsCode, thpinfo }
  return type === ORDER_TYPE.CLASS ? { ...fields, strategyId, signUpType } : fields
}
