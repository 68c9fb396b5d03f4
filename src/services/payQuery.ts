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

/** Tickets for trainings have a type of their own, but the server may have stored their payment under an older type. */
const OLDER_TYPES: Partial<Record<QueryType, QueryType>> = {
  [QUERY_TYPE.EXAM_TRAINING]: QUERY_TYPE.EXAM_TICKET,
  [QUERY_TYPE.CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.OTHER_CAMP]: QUERY_TYPE.TICKET,
  [QUERY_TYPE.SUMMIT]: QUERY_TYPE.TICKET,
}

/**
 * Asks the server whether it has received the money, once for each method and type under which the payment may be
 * stored. A rejection means that the server knows no such payment. All other errors are thrown, because then the order
 * may be paid.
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

const CLASS_TYPES: Array<QueryType | undefined> = [
  QUERY_TYPE.CLASS,
  QUERY_TYPE.CLASS_AGAIN,
  QUERY_TYPE.CLASS_DEPOSIT,
  QUERY_TYPE.CLASS_BALANCE,
]

/**
 * Picks the fields of a `PayQuery` from a payment or an order. These may have a `businessId` for other products, too,
 * but the server only expects it for classes.
 */
export const toPayQuery = ({ orderNo, method, earlierMethods, queryType, businessId }: PayQuery): PayQuery => ({
  orderNo,
  method,
  earlierMethods,
  queryType,
  businessId: CLASS_TYPES.includes(queryType) ? businessId : undefined,
})
