import { isRejection, type RequestOptions } from '@/apis/http'
import { orderPayQuery } from '@/apis/payment'
import { QUERY_TYPE, type Method, type QueryType } from './payCodes'

/**
 * The question to the server whether an order is paid. All fields have to be those with which the payment was started.
 */
export interface PayQuery {
  orderNo: string
  method?: Method
  /** Other methods with which the user has tried to pay the order before. These payments may still succeed. */
  earlierMethods?: Method[]
  queryType?: QueryType
  /** Id of the class, for payments for a class. */
  businessId?: number | string
}

/** Tickets for trainings have a type of their own, but the server may have stored their payment under an older type. */
const OLDER_TYPES: Partial<Record<number, QueryType>> = {
  [QUERY_TYPE.EXAM_TRAINING]: QUERY_TYPE.EXAM_TICKET,
  [QUERY_TYPE.CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.OTHER_CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.SUMMIT]: QUERY_TYPE.TICKET,
}

/**
 * Asks the server whether it has received the money, once for each method and type under which the payment may
 * be stored. If the server rejects a question, it doesn't know of a payment. All other errors are thrown,
 * because then the order may be paid.
 */
export async function isPaid(query: PayQuery, options?: RequestOptions): Promise<boolean> {
  const { orderNo, method, earlierMethods = [], queryType, businessId } = query
  const olderType = OLDER_TYPES[Number(queryType)]
  const possibleTypes = olderType ? [queryType, olderType] : [queryType]
  // The server may reject one of two types. That is no error that the user should see.
  const requestOptions = olderType ? { ...options, ignoreToast: true } : options

  for (const payType of new Set([method, ...earlierMethods])) {
    for (const type of possibleTypes) {
      // The server expects the `businessId` 0 for everything but classes.
      const fields = { orderNO: orderNo, payType, queryType: type, businessId: businessId || 0 }
      const status = await orderPayQuery(fields, requestOptions).catch((error) => {
        if (!isRejection(error)) throw error
      })
      if (status === 'SUCCESS') return true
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

/**
 * Picks the fields of the question from a payment or an order. For all products but
 * classes, `businessId` must be missing.
 */
export const toPayQuery = ({ orderNo, method, earlierMethods, queryType, businessId }: PayQuery): PayQuery => ({
  orderNo,
  method,
  earlierMethods,
  queryType,
  businessId: CLASS_TYPES.includes(Number(queryType)) ? businessId : undefined,
})
