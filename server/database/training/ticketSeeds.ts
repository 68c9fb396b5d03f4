/** An order that a user has placed before the mock server starts. */
export interface OrderSeed {
  /** The index of the user, like `companion`. */
  user: number
  /** The id of the training. */
  training: number
  /** Without this, the order was placed just now and is unpaid. */
  daysAgo?: number
  companion?: number
  /** The user has added the companion to the order before this one. So this order is only for the companion. */
  added?: true
  /** The ids of the price option or of the exams. */
  items?: number[]
  /** The ticket replaces that of the order before this one. */
  upgrade?: true
  refunded?: 'all' | 'companion'
  signedIn?: true
  /** By default the first user. */
  assistant?: number
}

const HOUSE = 1008
const THIRD = 1006

export const ORDER_SEEDS: OrderSeed[] = [
  { user: 0, training: 82, daysAgo: 9, assistant: HOUSE },
  { user: 0, training: 83, daysAgo: 8, companion: 1, assistant: HOUSE },
  { user: 0, training: 86, assistant: HOUSE },
  { user: 0, training: 87, daysAgo: 5, assistant: HOUSE },
  { user: 0, training: 87, companion: 9, added: true, assistant: HOUSE },
  { user: 0, training: 88, daysAgo: 12, companion: 4, refunded: 'all', assistant: HOUSE },
  { user: 0, training: 89, daysAgo: 11, companion: 1, refunded: 'companion', assistant: HOUSE },
  { user: 0, training: 72, daysAgo: 15, items: [21], assistant: HOUSE },
  { user: 0, training: 73, daysAgo: 7, assistant: HOUSE },
  { user: 0, training: 74, daysAgo: 6, assistant: HOUSE },
  { user: 0, training: 76, daysAgo: 14, items: [11], assistant: HOUSE },
  { user: 0, training: 76, daysAgo: 4, items: [12], upgrade: true, assistant: HOUSE },
  { user: 0, training: 96, daysAgo: 3, assistant: HOUSE },

  { user: 1, training: 90, daysAgo: 41, signedIn: true },
  { user: 4, training: 90, daysAgo: 38, companion: 6, signedIn: true },
  { user: 8, training: 90, daysAgo: 35 },
  { user: 9, training: 90, daysAgo: 33, refunded: 'all' },
  { user: 10, training: 90, daysAgo: 30, signedIn: true, assistant: THIRD },
  { user: 11, training: 90, daysAgo: 28, signedIn: true, assistant: HOUSE },
  { user: 6, training: 82, daysAgo: 10 },
  { user: 8, training: 82, daysAgo: 6, companion: 9 },
  { user: 10, training: 82, daysAgo: 4, refunded: 'all', assistant: THIRD },
  { user: 11, training: 81, daysAgo: 2 },
  { user: 8, training: 81, daysAgo: 1, assistant: THIRD },
  { user: 6, training: 95, daysAgo: 2 },
]
