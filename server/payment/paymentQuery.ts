import { TRAIN_TYPE } from '../../src/apis/records/training'
import { QUERY_TYPE, type QueryType } from '../../src/services/payCodes'
import type { Database } from '../core/database'
import type { Order } from '../database/payment/orders'
import { getTraining } from '../database/training/trainings'

/**
 * The app asks whether an order is paid (`orderPayQuery`). The server only finds the payment if the question also names
 * the kind of product (`queryType`), the class (`businessId`) and the payment method under which the server has filed
 * the payment.
 */

type GetQueryTypes = (db: Database, order: Order) => unknown[]

/** Payments for other kinds of orders are never found. The app has to look at the record of the product. */
const QUERY_TYPES: Record<string, GetQueryTypes | undefined> = {
  course: () => [QUERY_TYPE.CONTENT],
  // Two pages sell columns, each with its own type.
  column: () => [QUERY_TYPE.CONTENT, QUERY_TYPE.COLUMN],
  vip: () => [QUERY_TYPE.CONTENT],
  team: () => [QUERY_TYPE.CONTENT],
  tip: () => [QUERY_TYPE.TIP],
  goods: () => [QUERY_TYPE.GOODS],
  lodging: () => [QUERY_TYPE.LODGING],
  training: (db, order) => [getTrainingQueryType(db, order)],
  practicalClass: (_, { details }) => [details.queryType],
}

const TRAINING_QUERY_TYPES: Record<number, QueryType> = {
  [TRAIN_TYPE.PLAIN]: QUERY_TYPE.TICKET,
  [TRAIN_TYPE.EXAM]: QUERY_TYPE.EXAM_TRAINING,
  [TRAIN_TYPE.CAMP]: QUERY_TYPE.CAMP,
  [TRAIN_TYPE.OTHER_CAMP]: QUERY_TYPE.OTHER_CAMP,
  [TRAIN_TYPE.SUMMIT]: QUERY_TYPE.SUMMIT,
  [TRAIN_TYPE.SOJOURN]: QUERY_TYPE.SOJOURN,
  [TRAIN_TYPE.AI]: QUERY_TYPE.AI_TRAINING,
}

/** The platform's server files some of these payments under an older type. Here that is every second one. */
function getTrainingQueryType(db: Database, { id, subject }: Order): QueryType {
  const { trainType } = getTraining(db, subject)
  const hasOlderType = trainType !== TRAIN_TYPE.SOJOURN && trainType !== TRAIN_TYPE.AI
  const isFiledUnderOlderType = hasOlderType && id % 2 === 0
  if (!isFiledUnderOlderType) return TRAINING_QUERY_TYPES[trainType]
  return trainType === TRAIN_TYPE.EXAM ? QUERY_TYPE.EXAM_TICKET : QUERY_TYPE.TICKET
}

/** Whether the server finds a payment for the order with these fields of the question. */
export function isPaymentFound(db: Database, order: Order, fields: Record<string, string>): boolean {
  if (order.state !== 'paid' || Number(fields.payType) !== order.method) return false
  // For all other products, the app sends 0.
  const classId = order.kind === 'practicalClass' ? order.subject : 0
  if (Number(fields.businessId) !== classId) return false
  const queryTypes = QUERY_TYPES[order.kind]?.(db, order) ?? []
  return queryTypes.includes(Number(fields.queryType))
}
