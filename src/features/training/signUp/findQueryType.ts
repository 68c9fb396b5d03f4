import { TRAIN_TYPE } from '@/apis/records/training'
import type { TrainingBuyExplain } from '@/apis/records/trainingOrders'
import { QUERY_TYPE, type QueryType } from '@/services/purchase'
import { getTicketQueryType } from '@/services/training'

/**
 * Returns the server's code for the kind of ticket, with which the pay sheet requests the payment methods. For an AI
 * course, the server has to send this code. If it doesn't, the result is `undefined`, and the ticket can't be paid.
 * Tickets of an unknown type are paid like tickets to camps.
 */
export function findQueryType({ type = 0, paymentBusinessType }: TrainingBuyExplain): QueryType | undefined {
  const ownQueryType = Number(paymentBusinessType)
  if (ownQueryType > 0) return ownQueryType as QueryType
  if (type === TRAIN_TYPE.AI) return undefined
  const isKnownType = type >= TRAIN_TYPE.PLAIN && type <= TRAIN_TYPE.SOJOURN
  return isKnownType ? getTicketQueryType({ trainType: type }) : QUERY_TYPE.CAMP
}
