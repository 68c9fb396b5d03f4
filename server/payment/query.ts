import { TRAINING_KIND } from '../../src/apis/records/training'
import { QUERY_TYPE } from '../../src/services/payCodes'
import type { World } from '../core/world'
import type { Order } from '../world/payment/orders'
import { trainingOf } from '../world/training/trainings'

/** What `orderPayQuery` finds a payment by: the kind (`queryType`), business and method under which it was made. */

const { PLAIN, EXAM, CAMP, OTHER_CAMP, SUMMIT, SOJOURN, AI } = TRAINING_KIND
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
function ticketType(world: World, { id, subject }: Order): number {
  const { kind } = trainingOf(world, subject)
  if (id % 2 || kind === SOJOURN || kind === AI) return SOLD_AS[kind]
  return kind === EXAM ? QUERY_TYPE.EXAM_TICKET : QUERY_TYPE.TICKET
}

const { CONTENT, COLUMN, TIP, GOODS, LODGING } = QUERY_TYPE
/** A column is sold on two pages, each with a number of its own. What isn't listed is known to its own pages alone. */
const QUERY_TYPES: Record<string, ((world: World, order: Order) => unknown[]) | undefined> = {
  course: () => [CONTENT],
  column: () => [CONTENT, COLUMN],
  vip: () => [CONTENT],
  team: () => [CONTENT],
  tip: () => [TIP],
  goods: () => [GOODS],
  lodging: () => [LODGING],
  training: (world, order) => [ticketType(world, order)],
  practicalClass: (_, { more }) => [more.queryType],
}

export function findsPayment(world: World, order: Order, { queryType, businessId, payType }: Record<string, string>) {
  const business = order.kind === 'practicalClass' ? order.subject : 0
  return (
    order.state === 'paid' &&
    Number(payType) === order.method &&
    Number(businessId) === business &&
    Boolean(QUERY_TYPES[order.kind]?.(world, order).includes(Number(queryType)))
  )
}
