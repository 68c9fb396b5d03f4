/** The orders for trainings that users have placed before the mock server starts. */

import type { SeedUserKey } from '../../core/users'
import { ASSISTANT_ID } from './assistants'
import { EXAM_ID, OPTION_ID, TRAINING_ID } from './trainingSeeds'

export interface OrderSeed {
  /** Who has placed the order. */
  user: SeedUserKey
  trainingId: number
  /** Without this, the order was placed just now and is unpaid. */
  daysAgo?: number
  /** Who comes along. */
  companion?: SeedUserKey
  /**
   * The user has added the companion to their earlier order for this training. So this order is only for the companion.
   */
  isCompanionAddedLater?: true
  /** The ids of the price option or of the exams. */
  itemIds?: number[]
  /** The ticket replaces the cheaper one of the user's earlier order for this training. */
  isUpgrade?: true
  refunded?: 'all' | 'companion'
  hasSignedIn?: true
  /** The user who has sold the ticket. By default, that is the first user. */
  assistantId?: number
}

/** Together, these orders of the first user cover every state that an order can have. */
const ORDERS_OF_FIRST_USER: Array<Omit<OrderSeed, 'user' | 'assistantId'>> = [
  { trainingId: TRAINING_ID.BOUGHT_ALONE, daysAgo: 9 },
  { trainingId: TRAINING_ID.BOUGHT_WITH_COMPANION, daysAgo: 8, companion: 'teamLeader' },
  { trainingId: TRAINING_ID.UNPAID },
  { trainingId: TRAINING_ID.COMPANION_UNPAID, daysAgo: 5 },
  { trainingId: TRAINING_ID.COMPANION_UNPAID, companion: 'unpaidExaminee', isCompanionAddedLater: true },
  { trainingId: TRAINING_ID.REFUNDED, daysAgo: 12, companion: 4, refunded: 'all' },
  { trainingId: TRAINING_ID.COMPANION_REFUNDED, daysAgo: 11, companion: 'teamLeader', refunded: 'companion' },
  { trainingId: TRAINING_ID.EXAM, daysAgo: 15, itemIds: [EXAM_ID.HEALTH_BASIC] },
  { trainingId: TRAINING_ID.LODGING_IN_SHOP, daysAgo: 7 },
  { trainingId: TRAINING_ID.LODGING_NOT_YET_SOLD, daysAgo: 6 },
  { trainingId: TRAINING_ID.UPGRADEABLE_SUMMIT, daysAgo: 14, itemIds: [OPTION_ID.ORDINARY] },
  { trainingId: TRAINING_ID.UPGRADEABLE_SUMMIT, daysAgo: 4, itemIds: [OPTION_ID.FRONT_ROW], isUpgrade: true },
  { trainingId: TRAINING_ID.BOUGHT_AI_COURSE, daysAgo: 3 },
]

const { LIN_HUI, XU_XIANGYANG } = ASSISTANT_ID

/** The first user has sold some of these, and sees them in the list of their sales. */
const ORDERS_OF_OTHERS: OrderSeed[] = [
  { user: 'teamLeader', trainingId: TRAINING_ID.PAST, daysAgo: 41, hasSignedIn: true },
  { user: 4, trainingId: TRAINING_ID.PAST, daysAgo: 38, companion: 6, hasSignedIn: true },
  { user: 'videoSharer', trainingId: TRAINING_ID.PAST, daysAgo: 35 },
  { user: 'unpaidExaminee', trainingId: TRAINING_ID.PAST, daysAgo: 33, refunded: 'all' },
  { user: 'passedExaminee', trainingId: TRAINING_ID.PAST, daysAgo: 30, hasSignedIn: true, assistantId: XU_XIANGYANG },
  { user: 'certifiedExaminee', trainingId: TRAINING_ID.PAST, daysAgo: 28, hasSignedIn: true, assistantId: LIN_HUI },
  { user: 6, trainingId: TRAINING_ID.BOUGHT_ALONE, daysAgo: 10 },
  { user: 'videoSharer', trainingId: TRAINING_ID.BOUGHT_ALONE, daysAgo: 6, companion: 'unpaidExaminee' },
  {
    user: 'passedExaminee',
    trainingId: TRAINING_ID.BOUGHT_ALONE,
    daysAgo: 4,
    refunded: 'all',
    assistantId: XU_XIANGYANG,
  },
  { user: 'certifiedExaminee', trainingId: TRAINING_ID.ON_SALE, daysAgo: 2 },
  { user: 'videoSharer', trainingId: TRAINING_ID.ON_SALE, daysAgo: 1, assistantId: XU_XIANGYANG },
  { user: 6, trainingId: TRAINING_ID.AI_COURSE, daysAgo: 2 },
]

/** The ids of the orders and tickets depend on the position in this list. */
export const ORDER_SEEDS: OrderSeed[] = [
  // The first user is an assistant as well, but never for their own orders.
  ...ORDERS_OF_FIRST_USER.map((order): OrderSeed => ({ ...order, user: 'main', assistantId: LIN_HUI })),
  ...ORDERS_OF_OTHERS,
]
