/** The orders for trainings that users have placed before the mock server starts. */

import type { SeedUserKey } from '../../core/users'
import { ASSISTANT_ID } from './assistants'
import { EXAM_ID, OPTION_ID, TRAINING_ID } from './trainingSeeds'

export interface OrderSeed {
  /** Who has placed the order. */
  user: SeedUserKey
  trainingId: number
  /** If this is missing, the order was placed just now and is unpaid. */
  paidDaysAgo?: number
  /** Who comes along. */
  companion?: SeedUserKey
  /** Whether the order is only for the companion, whom the user adds to an earlier order for the same training. */
  isForAddedCompanion?: true
  /** The ids of the price option or of the exams. */
  itemIds?: number[]
  /** Whether the ticket replaces the cheaper one of the user's earlier order for the same training. */
  isUpgrade?: true
  refunded?: 'all' | 'companion'
  hasSignedIn?: true
  /** The assistant who has sold the ticket. By default, this is 陆晓雯, who is the user `main`. */
  assistantId?: number
}

const { LIN_HUI, XU_XIANGYANG } = ASSISTANT_ID

// Users without a role of their own in the seed data. These are their positions in the list in `core/users.ts`.
const ZHOU_GUILAN = 4
const MU_QING = 6

/** Together, these orders of the user `main` cover every state that an order can have. */
const ORDERS_OF_MAIN_USER: Array<Omit<OrderSeed, 'user' | 'assistantId'>> = [
  { trainingId: TRAINING_ID.BOUGHT_ALONE, paidDaysAgo: 9 },
  { trainingId: TRAINING_ID.BOUGHT_WITH_COMPANION, paidDaysAgo: 8, companion: 'teamLeader' },
  { trainingId: TRAINING_ID.UNPAID },
  { trainingId: TRAINING_ID.COMPANION_UNPAID, paidDaysAgo: 5 },
  { trainingId: TRAINING_ID.COMPANION_UNPAID, companion: 'unpaidExaminee', isForAddedCompanion: true },
  { trainingId: TRAINING_ID.REFUNDED, paidDaysAgo: 12, companion: ZHOU_GUILAN, refunded: 'all' },
  { trainingId: TRAINING_ID.COMPANION_REFUNDED, paidDaysAgo: 11, companion: 'teamLeader', refunded: 'companion' },
  { trainingId: TRAINING_ID.EXAM, paidDaysAgo: 15, itemIds: [EXAM_ID.HEALTH_BASIC] },
  { trainingId: TRAINING_ID.LODGING_IN_SHOP, paidDaysAgo: 7 },
  { trainingId: TRAINING_ID.LODGING_NOT_YET_SOLD, paidDaysAgo: 6 },
  { trainingId: TRAINING_ID.UPGRADEABLE_SUMMIT, paidDaysAgo: 14, itemIds: [OPTION_ID.ORDINARY] },
  { trainingId: TRAINING_ID.UPGRADEABLE_SUMMIT, paidDaysAgo: 4, itemIds: [OPTION_ID.FRONT_ROW], isUpgrade: true },
  { trainingId: TRAINING_ID.BOUGHT_AI_COURSE, paidDaysAgo: 3 },
]

/** The user `main` has sold some of these, and sees them in the list of their sales. */
const ORDERS_OF_OTHERS: OrderSeed[] = [
  { user: 'teamLeader', trainingId: TRAINING_ID.PAST, paidDaysAgo: 41, hasSignedIn: true },
  { user: ZHOU_GUILAN, trainingId: TRAINING_ID.PAST, paidDaysAgo: 38, companion: MU_QING, hasSignedIn: true },
  { user: 'videoSharer', trainingId: TRAINING_ID.PAST, paidDaysAgo: 35 },
  { user: 'unpaidExaminee', trainingId: TRAINING_ID.PAST, paidDaysAgo: 33, refunded: 'all' },
  {
    user: 'passedExaminee',
    trainingId: TRAINING_ID.PAST,
    paidDaysAgo: 30,
    hasSignedIn: true,
    assistantId: XU_XIANGYANG,
  },
  { user: 'certifiedExaminee', trainingId: TRAINING_ID.PAST, paidDaysAgo: 28, hasSignedIn: true, assistantId: LIN_HUI },
  { user: MU_QING, trainingId: TRAINING_ID.BOUGHT_ALONE, paidDaysAgo: 10 },
  { user: 'videoSharer', trainingId: TRAINING_ID.BOUGHT_ALONE, paidDaysAgo: 6, companion: 'unpaidExaminee' },
  {
    user: 'passedExaminee',
    trainingId: TRAINING_ID.BOUGHT_ALONE,
    paidDaysAgo: 4,
    refunded: 'all',
    assistantId: XU_XIANGYANG,
  },
  { user: 'certifiedExaminee', trainingId: TRAINING_ID.ON_SALE, paidDaysAgo: 2 },
  { user: 'videoSharer', trainingId: TRAINING_ID.ON_SALE, paidDaysAgo: 1, assistantId: XU_XIANGYANG },
  { user: MU_QING, trainingId: TRAINING_ID.AI_COURSE, paidDaysAgo: 2 },
]

export const ORDER_SEEDS: OrderSeed[] = [
  // Nobody sells tickets to themselves, so the orders of the user `main` have another assistant.
  ...ORDERS_OF_MAIN_USER.map((order): OrderSeed => ({ ...order, user: 'main', assistantId: LIN_HUI })),
  ...ORDERS_OF_OTHERS,
]
