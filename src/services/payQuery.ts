import { isRefusal, type RequestOptions } from '@/apis/http'
import { orderPayQuery } from '@/apis/payment'
import { QUERY_TYPE, type Method, type QueryType } from './payCodes'

/** What the server finds a payment by. */
export interface PayQuery {
  orderNo: string
  method?: Method
  queryType?: QueryType
  businessId?: number | string
}

/** Whether the server has the money. An order that it won't look up isn't paid; fails when it can't be asked. */
export async function isPaid(
  { orderNo, method, queryType, businessId }: PayQuery,
  options?: RequestOptions,
): Promise<boolean> {
  const asked = { orderNO: orderNo, payType: method, queryType, businessId: businessId || 0 }
  const state = await orderPayQuery(asked, options).catch((error) => {
    if (!isRefusal(error)) throw error
  })
  return state === 'SUCCESS'
}

const OF_A_CLASS: number[] = [
  QUERY_TYPE.CLASS,
  QUERY_TYPE.CLASS_AGAIN,
  QUERY_TYPE.CLASS_DEPOSIT,
  QUERY_TYPE.CLASS_BALANCE,
]

/** Only a class's payments are found by their `businessId`; all others are asked for without it. */
export const queryFor = ({ orderNo, method, queryType, businessId }: PayQuery): PayQuery => ({
  orderNo,
  method,
  queryType,
  businessId: OF_A_CLASS.includes(Number(queryType)) ? businessId : undefined,
})
