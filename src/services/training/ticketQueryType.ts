import { RequestError } from '@/apis/http'
import { TRAIN_TYPE } from '@/apis/records/training'
import { QUERY_TYPE, type QueryType } from '@/services/payCodes'
import type { CodeOf } from '@/utils/codes'

/** Fields of a ticket. The names are the server's. */
export interface TicketType {
  trainType?: CodeOf<typeof TRAIN_TYPE> | string
  /** The ticket's `queryType`, if the server has stored one with the ticket. */
  paymentBusinessType?: number | string
}

/** The `queryType` for each `trainType`. Tickets for AI trainings must contain theirs. */
const DEFAULT_QUERY_TYPES: Record<number, QueryType> = {
  [TRAIN_TYPE.PLAIN]: QUERY_TYPE.TICKET,
  [TRAIN_TYPE.EXAM]: QUERY_TYPE.EXAM_TRAINING,
  [TRAIN_TYPE.CAMP]: QUERY_TYPE.CAMP,
  [TRAIN_TYPE.OTHER_CAMP]: QUERY_TYPE.OTHER_CAMP,
  [TRAIN_TYPE.SUMMIT]: QUERY_TYPE.SUMMIT,
  [TRAIN_TYPE.SOJOURN]: QUERY_TYPE.SOJOURN,
}

/**
 * Returns the server's code for this kind of ticket. Each request for the status of a payment needs it. Payments call
 * the code `queryType`, and tickets call it `paymentBusinessType`. Throws an error with a message for the user if the
 * ticket can't be paid for.
 */
export function getTicketQueryType(ticket: TicketType): QueryType {
  const trainType = Number(ticket.trainType)
  const queryTypeOfTicket = Number(ticket.paymentBusinessType)
  if (trainType === TRAIN_TYPE.AI && queryTypeOfTicket !== QUERY_TYPE.AI_TRAINING) {
    throw new RequestError('AI短视频支付业务配置缺失或不一致')
  }
  if (queryTypeOfTicket > 0) return queryTypeOfTicket as QueryType
  const defaultQueryType = DEFAULT_QUERY_TYPES[trainType]
  if (!defaultQueryType) throw new RequestError('无法确认门票支付类型，请重新加载')
  return defaultQueryType
}
