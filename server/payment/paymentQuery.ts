/**
 * Answers the app's question whether an order is paid (`orderPayQuery`). The server only finds the payment if the
 * request also contains the right kind of product (`queryType`), class (`businessId`) and payment method (`payType`).
 */

import { TRAIN_TYPE } from '../../src/apis/records/training'
import { QUERY_TYPE, type QueryType } from '../../src/services/payCodes'
import type { Database } from '../core/database'
import type { Order } from '../database/payment/orders'
import { getTraining } from '../database/training/trainings'

/** Whether the server finds a payment for the order in response to a request with these fields. */
export function isPaymentFound(db: Database, order: Order, fields: Record<string, string>): boolean {
  if (order.state !== 'paid' || Number(fields.payType) !== order.method) return false
  // `businessId` is the id of a class. For all other products, the app sends 0.
  const businessId = order.kind === 'practicalClass' ? order.productId : 0
  if (Number(fields.businessId) !== businessId) return false
  return getQueryTypes(db, order).includes(Number(fields.queryType))
}

/** Returns the types under which the server finds the payment. */
function getQueryTypes(db: Database, order: Order): number[] {
  switch (order.kind) {
    case 'course':
    case 'vip':
    case 'team':
      return [QUERY_TYPE.CONTENT]
    case 'column':
      // Two pages sell columns, each with its own type.
      return [QUERY_TYPE.CONTENT, QUERY_TYPE.COLUMN]
    case 'tip':
      return [QUERY_TYPE.TIP]
    case 'goods':
      return [QUERY_TYPE.GOODS]
    case 'lodging':
      return [QUERY_TYPE.LODGING]
    case 'training':
      return [getTrainingQueryType(db, order)]
    case 'practicalClass':
      // The page that sells a class sends its type with the order.
      return [Number(order.details.queryType)]
    default:
      // The server never finds these payments. The app has to look at the record of the product.
      return []
  }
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

/**
 * Returns the type under which the server finds the payment for a training. The real server files some of these
 * payments under an older type. The mock server does so for every second order, so that the app has to cope with both.
 */
function getTrainingQueryType(db: Database, { id, productId }: Order): QueryType {
  const { trainType } = getTraining(db, productId)
  const hasOlderType = trainType !== TRAIN_TYPE.SOJOURN && trainType !== TRAIN_TYPE.AI
  const isFiledUnderOlderType = hasOlderType && id % 2 === 0
  if (!isFiledUnderOlderType) return TRAINING_QUERY_TYPES[trainType]
  return trainType === TRAIN_TYPE.EXAM ? QUERY_TYPE.EXAM_TICKET : QUERY_TYPE.TICKET
}
