/** The orders for lodging and meals during a training. */

import type { LodgingFlags } from '../../src/apis/records/lodging'
import { defineTable, type Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { getSeedUser } from '../core/users'
import { registerTableWithOrders, type NewOrder, type Order } from '../database/payment/orders'
import { placeSeedOrder } from '../database/payment/seedOrders'
import { getLodging, getTraining, type Lodging, type Training } from '../database/training/trainings'
import { MEAL_ID, TRAINING_ID } from '../database/training/trainingSeeds'

/**
 * A user's order for lodging and meals. Once it is paid, staff can add another booking, for example the surcharge for a
 * single room.
 */
export interface LodgingBooking {
  /** Has the kind `lodging`, and the id of the training as its `productId`. */
  order: Order
  items: BookedItem[]
}
interface BookedItem {
  type: 'accommodation' | 'meal' | 'custom'
  name: string
  /** In cents. */
  price: number
}

const ITEMS_ADDED_BY_STAFF: BookedItem[] = [
  { type: 'meal', name: '第二天晚餐', price: 5850 },
  { type: 'custom', name: '单间补差', price: 24_000 },
]

/** Starts with the bookings of the user `main`. */
export const getLodgingBookings = defineTable((db): LodgingBooking[] => {
  const { BOUGHT_ALONE, BOUGHT_AI_COURSE } = TRAINING_ID
  const { FIRST_LUNCH, FIRST_DINNER, SECOND_LUNCH } = MEAL_ID
  const createSeedBookingWithMeals = (mealIds: number[], seed: Omit<BookingSeed, 'items'>) => {
    const lodging = getLodging(getTraining(db, seed.trainingId))!
    return createSeedBooking(db, { ...seed, items: createLodgingItems(lodging, mealIds) })
  }
  return [
    createSeedBookingWithMeals([FIRST_LUNCH, FIRST_DINNER], { id: 82_010, trainingId: BOUGHT_ALONE, paidDaysAgo: 8 }),
    createSeedBooking(db, { id: 82_020, trainingId: BOUGHT_ALONE, items: ITEMS_ADDED_BY_STAFF }),
    createSeedBookingWithMeals([FIRST_LUNCH, FIRST_DINNER, SECOND_LUNCH], {
      id: 82_030,
      trainingId: BOUGHT_AI_COURSE,
      paidDaysAgo: 2,
    }),
  ]
})
registerTableWithOrders(getLodgingBookings)

interface BookingSeed {
  id: number
  trainingId: number
  items: BookedItem[]
  /** Without this, the order is unpaid. */
  paidDaysAgo?: number
}

/** Creates a booking of the user `main`. */
function createSeedBooking(db: Database, { id, trainingId, items, paidDaysAgo }: BookingSeed): LodgingBooking {
  const { userId } = getSeedUser(db, 'main')
  const newOrder = toNewLodgingOrder(getTraining(db, trainingId), items)
  // Without `expiresAt: undefined`, the unpaid order would expire while the mock server is running.
  const order = placeSeedOrder(db, { id, userId, ...newOrder, expiresAt: undefined }, paidDaysAgo)
  return { order, items }
}

/** Returns the items of an order. The room is always one of them, and the meals are optional. */
export function createLodgingItems({ roomName, price: roomPrice, meals }: Lodging, mealIds: number[]): BookedItem[] {
  const chosenMeals = meals.filter(({ id }) => mealIds.includes(id))
  return [
    { type: 'accommodation', name: roomName, price: roomPrice },
    ...chosenMeals.map((meal): BookedItem => ({ type: 'meal', name: meal.name, price: meal.price })),
  ]
}

export const toNewLodgingOrder = ({ id, title }: Training, items: BookedItem[]): NewOrder => ({
  kind: 'lodging',
  productId: id,
  title: `${title} 住宿及餐费`,
  price: sumBy(items, ({ price }) => price),
})

export const findBookings = (db: Database, userId: number, trainingId: number, state: Order['state']) =>
  getLodgingBookings(db).filter(
    ({ order }) => order.userId === userId && order.productId === trainingId && order.state === state,
  )

/**
 * Whether users can order lodging and meals ("AccMeal") for the training, and whether this user has. An expired order
 * counts as pending until the user closes it.
 */
export const getLodgingFlags = (db: Database, userId: number, training: Training): Complete<LodgingFlags> => ({
  hasAccMealConfig: Boolean(getLodging(training)),
  hasAccMealOrder: findBookings(db, userId, training.id, 'paid').length > 0,
  hasPendingAccMealOrder: findBookings(db, userId, training.id, 'unpaid').length > 0,
})
