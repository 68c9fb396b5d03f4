import { EXAM_ID, OPTION_ID, TRAINING_ID } from './trainingSeeds'

/** An order for a training that a user has placed before the mock server starts. */
export interface OrderSeed {
  /** The index of the user who has placed the order. */
  userIndex: number
  trainingId: number
  /** Without this, the order was placed just now and is unpaid. */
  daysAgo?: number
  /** The index of the user who comes along. */
  companionIndex?: number
  /** The user has added the companion to the order before this one. So this order is only for the companion. */
  isAddedLater?: true
  /** The ids of the price option or of the exams. */
  itemIds?: number[]
  /** The ticket replaces the cheaper one of the order before this one. */
  isUpgrade?: true
  refunded?: 'all' | 'companion'
  hasSignedIn?: true
  /** The user who has sold the ticket. By default, that is the first user. */
  assistantId?: number
}

/** Assistants other than the first user. */
const LIN_HUI = 1008
const XU_XIANGYANG = 1006

/** The orders of the first user, one for every state that an order can have. */
const ORDERS_OF_FIRST_USER: Array<Omit<OrderSeed, 'userIndex' | 'assistantId'>> = [
  { trainingId: TRAINING_ID.BOUGHT_ALONE, daysAgo: 9 },
  { trainingId: TRAINING_ID.BOUGHT_WITH_COMPANION, daysAgo: 8, companionIndex: 1 },
  { trainingId: TRAINING_ID.UNPAID },
  { trainingId: TRAINING_ID.COMPANION_UNPAID, daysAgo: 5 },
  { trainingId: TRAINING_ID.COMPANION_UNPAID, companionIndex: 9, isAddedLater: true },
  { trainingId: TRAINING_ID.REFUNDED, daysAgo: 12, companionIndex: 4, refunded: 'all' },
  { trainingId: TRAINING_ID.COMPANION_REFUNDED, daysAgo: 11, companionIndex: 1, refunded: 'companion' },
  { trainingId: TRAINING_ID.EXAM, daysAgo: 15, itemIds: [EXAM_ID.HEALTH_BASIC] },
  { trainingId: TRAINING_ID.LODGING_IN_SHOP, daysAgo: 7 },
  { trainingId: TRAINING_ID.LODGING_NOT_YET_SOLD, daysAgo: 6 },
  { trainingId: TRAINING_ID.UPGRADEABLE_SUMMIT, daysAgo: 14, itemIds: [OPTION_ID.ORDINARY] },
  { trainingId: TRAINING_ID.UPGRADEABLE_SUMMIT, daysAgo: 4, itemIds: [OPTION_ID.FRONT_ROW], isUpgrade: true },
  { trainingId: TRAINING_ID.BOUGHT_AI_COURSE, daysAgo: 3 },
]

/** The first user has sold some of these, and sees them in the list of their sales. */
const ORDERS_OF_OTHERS: OrderSeed[] = [
  { userIndex: 1, trainingId: TRAINING_ID.PAST, daysAgo: 41, hasSignedIn: true },
  { userIndex: 4, trainingId: TRAINING_ID.PAST, daysAgo: 38, companionIndex: 6, hasSignedIn: true },
  { userIndex: 8, trainingId: TRAINING_ID.PAST, daysAgo: 35 },
  { userIndex: 9, trainingId: TRAINING_ID.PAST, daysAgo: 33, refunded: 'all' },
  { userIndex: 10, trainingId: TRAINING_ID.PAST, daysAgo: 30, hasSignedIn: true, assistantId: XU_XIANGYANG },
  { userIndex: 11, trainingId: TRAINING_ID.PAST, daysAgo: 28, hasSignedIn: true, assistantId: LIN_HUI },
  { userIndex: 6, trainingId: TRAINING_ID.BOUGHT_ALONE, daysAgo: 10 },
  { userIndex: 8, trainingId: TRAINING_ID.BOUGHT_ALONE, daysAgo: 6, companionIndex: 9 },
  { userIndex: 10, trainingId: TRAINING_ID.BOUGHT_ALONE, daysAgo: 4, refunded: 'all', assistantId: XU_XIANGYANG },
  { userIndex: 11, trainingId: TRAINING_ID.ON_SALE, daysAgo: 2 },
  { userIndex: 8, trainingId: TRAINING_ID.ON_SALE, daysAgo: 1, assistantId: XU_XIANGYANG },
  { userIndex: 6, trainingId: TRAINING_ID.AI_COURSE, daysAgo: 2 },
]

export const ORDER_SEEDS: OrderSeed[] = [
  // The first user is an assistant as well, and can't look after themselves.
  ...ORDERS_OF_FIRST_USER.map((order) => ({ ...order, userIndex: 0, assistantId: LIN_HUI })),
  ...ORDERS_OF_OTHERS,
]
