import { isRejection, type RequestOptions } from '@/apis/http'
import { orderPayQuery } from '@/apis/payment'
import { QUERY_TYPE, type Method, type QueryType } from './payCodes'

/** The fields by which the server finds a payment. */
export interface PayQuery {
  orderNo: string
  method?: Method
  /** Other methods with which the user has tried to pay the order before. These payments may still succeed. */
  tried?: Method[]
  queryType?: QueryType
  businessId?: number | string
}

/** Tickets for trainings have a type of their own, but the server may have stored their payment under an older type. */
const OLDER_TYPES: Partial<Record<number, QueryType>> = {
  [QUERY_TYPE.EXAM_TRAINING]: QUERY_TYPE.EXAM_TICKET,
  [QUERY_TYPE.CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.OTHER_CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.SUMMIT]: QUERY_TYPE.TICKET,
}

/** Asks the server whether it has received the money. If the server rejects the query, the order isn't paid; other errors are thrown. */
export async function isPaid(
  { orderNo, method, tried = [], queryType, businessId }: PayQuery,
  options?: RequestOptions,
): Promise<boolean> {
  const olderType = OLDER_TYPES[Number(queryType)]
  const possibleTypes = olderType ? [queryType, olderType] : [queryType]
  // The server may reject one of two types. That is no error that the user should see.
  const queryOptions = olderType ? { ...options, ignoreToast: true } : options

  for (const payType of new Set([method, ...tried])) {
    for (const type of possibleTypes) {
      const fields = { orderNO: orderNo, payType, queryType: type, businessId: businessId || 0 }
      const state = await orderPayQuery(fields, queryOptions).catch((error) => {
        if (!isRejection(error)) throw error
      })
      if (state === 'SUCCESS') return true
    }
  }
  return false
}

const CLASS_TYPES: number[] = [
  QUERY_TYPE.CLASS,
  QUERY_TYPE.CLASS_AGAIN,
  QUERY_TYPE.CLASS_DEPOSIT,
  QUERY_TYPE.CLASS_BALANCE,
]

/** Picks the fields of a query from a payment or an order. Only payments for classes are found by their `businessId`. */
export const toPayQuery = ({ orderNo, method, tried, queryType, businessId }: PayQuery): PayQuery => ({
  orderNo,
  method,
  tried,
  queryType,
  businessId: CLASS_TYPES.includes(Number(queryType)) ? businessId : undefined,
})
