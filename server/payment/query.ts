import { TRAIN_TYPE } from '../../src/apis/records/training'
import { QUERY_TYPE } from '../../src/services/payCodes'
import type { Database } from '../core/database'
import type { Order } from '../database/payment/orders'
import { getTraining } from '../database/training/trainings'

/** What `orderPayQuery` finds a payment by: the kind (`queryType`), business and method under which it was made. */

const { PLAIN, EXAM, CAMP, OTHER_CAMP, SUMMIT, SOJOURN, AI } = TRAIN_TYPE
const SOLD_AS: Record<number, number> = {
  [PLAIN]: QUERY_TYPE.TICKET,
  [EXAM]: QUERY_TYPE.EXAM_TRAINING,
  [CAMP]: QUERY_TYPE.CAMP,
  [OTHER_CAMP]: QUERY_TYPE.OTHER_CAMP,
  [SUMMIT]: QUERY_TYPE.SUMMIT,
  [SOJOURN]: QUERY_TYPE.SOJOURN,
  [AI]: QUERY_TYPE.AI_TRAINING,
}

/** Every other order of a training is filed under the number that it is sold as, the rest under an older one. */
function ticketType(db: Database, { id, subject }: Order): number {
  const { trainType } = getTraining(db, subject)
  if (id % 2 || trainType === SOJOURN || trainType === AI) return SOLD_AS[trainType]
  return trainType === EXAM ? QUERY_TYPE.EXAM_TICKET : QUERY_TYPE.TICKET
}

const { CONTENT, COLUMN, TIP, GOODS, LODGING } = QUERY_TYPE
/** A column is sold on two pages, each with a number of its own. What isn't listed is known to its own pages alone. */
const QUERY_TYPES: Record<string, ((db: Database, order: Order) => unknown[]) | undefined> = {
  course: () => [CONTENT],
  column: () => [CONTENT, COLUMN],
  vip: () => [CONTENT],
  team: () => [CONTENT],
  tip: () => [TIP],
  goods: () => [GOODS],
  lodging: () => [LODGING],
  training: (db, order) => [ticketType(db, order)],
  practicalClass: (_, { details }) => [details.queryType],
}

export function findsPayment(db: Database, order: Order, { queryType, businessId, payType }: Record<string, string>) {
  const business = order.kind === 'practicalClass' ? order.subject : 0
  return (
    order.state === 'paid' &&
    Number(payType) === order.method &&
    Number(businessId) === business &&
    Boolean(QUERY_TYPES[order.kind]?.(db, order).includes(Number(queryType)))
  )
}
