/** What members have ordered before the world begins. Members go by their place. */
export interface OrderSeed {
  member: number
  training: number
  /** Without it the order was placed just now, and is unpaid. */
  daysAgo?: number
  /** Another member comes along; with `added` the order is for them alone, and belongs to the one before. */
  companion?: number
  added?: true
  items?: number[]
  /** It takes the place of the order before. */
  upgrade?: true
  refunded?: 'all' | 'companion'
  signedIn?: true
  /** By default the first member. */
  assistant?: number
}

const HOUSE = 1008
const THIRD = 1006

export const ORDER_SEEDS: OrderSeed[] = [
  { member: 0, training: 82, daysAgo: 9, assistant: HOUSE },
  { member: 0, training: 83, daysAgo: 8, companion: 1, assistant: HOUSE },
  { member: 0, training: 86, assistant: HOUSE },
  { member: 0, training: 87, daysAgo: 5, assistant: HOUSE },
  { member: 0, training: 87, companion: 9, added: true, assistant: HOUSE },
  { member: 0, training: 88, daysAgo: 12, companion: 4, refunded: 'all', assistant: HOUSE },
  { member: 0, training: 89, daysAgo: 11, companion: 1, refunded: 'companion', assistant: HOUSE },
  { member: 0, training: 72, daysAgo: 15, items: [21], assistant: HOUSE },
  { member: 0, training: 73, daysAgo: 7, assistant: HOUSE },
  { member: 0, training: 74, daysAgo: 6, assistant: HOUSE },
  { member: 0, training: 76, daysAgo: 14, items: [11], assistant: HOUSE },
  { member: 0, training: 76, daysAgo: 4, items: [12], upgrade: true, assistant: HOUSE },
  { member: 0, training: 96, daysAgo: 3, assistant: HOUSE },

  { member: 1, training: 90, daysAgo: 41, signedIn: true },
  { member: 4, training: 90, daysAgo: 38, companion: 6, signedIn: true },
  { member: 8, training: 90, daysAgo: 35 },
  { member: 9, training: 90, daysAgo: 33, refunded: 'all' },
  { member: 10, training: 90, daysAgo: 30, signedIn: true, assistant: THIRD },
  { member: 11, training: 90, daysAgo: 28, signedIn: true, assistant: HOUSE },
  { member: 6, training: 82, daysAgo: 10 },
  { member: 8, training: 82, daysAgo: 6, companion: 9 },
  { member: 10, training: 82, daysAgo: 4, refunded: 'all', assistant: THIRD },
  { member: 11, training: 81, daysAgo: 2 },
  { member: 8, training: 81, daysAgo: 1, assistant: THIRD },
  { member: 6, training: 95, daysAgo: 2 },
]
