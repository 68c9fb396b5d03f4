import { isRefusal, type RequestOptions } from '@/apis/http'
import { orderPayQuery } from '@/apis/payment'
import { QUERY_TYPE, type Method, type QueryType } from './payCodes'

/** What the server finds a payment by. */
export interface PayQuery {
  orderNo: string
  method?: Method
  /** Ways in which the same order was to be paid before. Their money may come all the same. */
  tried?: Method[]
  queryType?: QueryType
  businessId?: number | string
}

/** A training's ticket is sold under a number of its own, and the server may file its payment under an older one. */
const OLDER_TYPES: Partial<Record<number, QueryType>> = {
  [QUERY_TYPE.EXAM_TRAINING]: QUERY_TYPE.EXAM_TICKET,
  [QUERY_TYPE.CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.OTHER_CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.SUMMIT]: QUERY_TYPE.TICKET,
}

/** Whether the server has the money. An order that it won't look up isn't paid; fails when it can't be asked. */
export async function isPaid(
  { orderNo, method, tried = [], queryType: soldAs, businessId }: PayQuery,
  options?: RequestOptions,
): Promise<boolean> {
  const older = OLDER_TYPES[Number(soldAs)]
  for (const payType of new Set([method, ...tried])) {
    for (const queryType of older ? [soldAs, older] : [soldAs]) {
      const asked = { orderNO: orderNo, payType, queryType, businessId: businessId || 0 }
      // That the server doesn't accept one of two numbers is no news for the member.
      const state = await orderPayQuery(asked, older ? { ...options, ignoreToast: true } : options).catch((error) => {
        if (!isRefusal(error)) throw error
      })
      if (state === 'SUCCESS') return true
    }
  }
  return false
}

const OF_A_CLASS: number[] = [
  QUERY_TYPE.CLASS,
  QUERY_TYPE.CLASS_AGAIN,
  QUERY_TYPE.CLASS_DEPOSIT,
  QUERY_TYPE.CLASS_BALANCE,
]

/** Only a class's payments are found by their `businessId`; all others are asked for without it. */
export const queryFor = ({ orderNo, method, tried, queryType, businessId }: PayQuery): PayQuery => ({
  orderNo,
  method,
  tried,
  queryType,
  businessId: OF_A_CLASS.includes(Number(queryType)) ? businessId : undefined,
})
