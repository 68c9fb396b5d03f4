import type { Fields } from '@/apis/http'
import type { BusinessType } from '@/services/purchase'

/** The order that a card pays, as the paying page hands it over. */
export interface PayInfo {
  businessType?: BusinessType
  orderNO?: string
  orderCode?: string
  orderId?: number | string
  type?: number
  /** An offline class: the kind of ticket, and how it was signed up for. */
  orderType?: number
  strategyId?: number | string
  signUpType?: number | string
  promoteId?: number | string
  paymentAmount?: number | string
}

const QUICK = 7
const OFFLINE_CLASS = 3
const numberOf = ({ orderNO, orderCode }: PayInfo) => orderNO || orderCode

/** Asks the bank to send its code. Each business names the order in its own way. */
export function codeRequest(info: PayInfo, agreeId: string): Fields {
  const { businessType, orderNO, orderId, type, orderType, promoteId } = info
  const card = { agreeId, payType: QUICK }
  if (businessType === 4) return { ...card, orderNO }
  const order = businessType === 3 ? { orderNO: numberOf(info) } : { orderId, orderCode: numberOf(info) }
  const kind = businessType === 1 ? { type } : type === OFFLINE_CLASS ? { type: orderType } : {}
  return { ...card, promoteId: promoteId ?? '', ...order, ...kind }
}

export function confirmation(info: PayInfo, agreeId: string, smsCode: string, thpinfo: string): Fields {
  const { type, strategyId, signUpType } = info
  return {
    orderCode: numberOf(info),
    type,
    agreeId,
    payType: QUICK,
    smsCode,
    thpinfo,
    ...(type === OFFLINE_CLASS ? { strategyId, signUpType } : {}),
  }
}
