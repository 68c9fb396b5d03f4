import { undefinedIfRejected, type RequestOptions } from '@/apis/http'
import { orderPayQuery } from '@/apis/payment'
import { QUERY_TYPE, type PayMethod, type QueryType } from './payCodes'

/** What the server needs to find the payment for an order. Pass the same values with which the payment was started. */
export interface PayQuery {
  orderNo: string
  method?: PayMethod
  /** Other methods with which the user has tried to pay the order before. These payments may still succeed. */
  earlierMethods?: PayMethod[]
  queryType?: QueryType
  /** The id of the class, if the user pays for a class. */
  businessId?: number | string
}

/**
 * The types under which the server may have stored a payment, because the product had no type of its own before. Types
 * that aren't listed here have never had an older one.
 */
const OLDER_TYPES: Partial<Record<QueryType, QueryType>> = {
  [QUERY_TYPE.EXAM_TRAINING]: QUERY_TYPE.EXAM_TICKET,
  [QUERY_TYPE.CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.OTHER_CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.SUMMIT]: QUERY_TYPE.TICKET,
}

/**
 * Asks the server whether it has received the money, once for each method and type under which the payment may be
 * stored. If the server rejects a request, it knows no such payment. All other errors, such as a lost connection, are
 * thrown, because then the order may be paid.
 */
export async function fetchIsPaid(query: PayQuery, options?: RequestOptions): Promise<boolean> {
  const { orderNo, method, earlierMethods = [], queryType, businessId } = query
  const possibleMethods = new Set([method, ...earlierMethods])
  const olderType = queryType && OLDER_TYPES[queryType]
  const possibleTypes = olderType ? [queryType, olderType] : [queryType]

  // At most one of several requests finds the payment. The user shouldn't see that the server rejects the others.
  const hasSeveralRequests = possibleMethods.size * possibleTypes.length > 1
  const requestOptions = hasSeveralRequests ? { ...options, ignoreToast: true } : options

  for (const possibleMethod of possibleMethods) {
    for (const possibleType of possibleTypes) {
      const request = orderPayQuery(
        { orderNO: orderNo, payType: possibleMethod, queryType: possibleType, businessId: businessId || 0 },
        requestOptions,
      )
      const status = await undefinedIfRejected(request)
      if (status === 'SUCCESS') return true
    }
  }
  return false
}

/**
 * The types of payments for classes. `undefined` is part of the type, so that `includes` accepts a missing `queryType`.
 */
const CLASS_TYPES: Array<QueryType | undefined> = [
  QUERY_TYPE.CLASS,
  QUERY_TYPE.CLASS_AGAIN,
  QUERY_TYPE.CLASS_DEPOSIT,
  QUERY_TYPE.CLASS_BALANCE,
]

/**
 * Creates the query from a payment or an order with these fields. For most products, `businessId` is another id there,
 * which the server doesn't expect. So only classes keep it.
 */
export function toPayQuery(order: PayQuery): PayQuery {
  const { orderNo, method, earlierMethods, queryType, businessId } = order
  const isForClass = CLASS_TYPES.includes(queryType)
  return { orderNo, method, earlierMethods, queryType, businessId: isForClass ? businessId : undefined }
}
