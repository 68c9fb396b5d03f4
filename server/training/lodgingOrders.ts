import type { LodgingFlags } from '../../src/apis/records/lodging'
import { defineTable, type Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { getUsers } from '../core/users'
import { closeExpiredOrders, registerTableWithOrders, type NewOrder, type Order } from '../database/payment/orders'
import { createSeedOrder } from '../database/payment/seedOrders'
import { getLodging, getTraining, type Lodging, type Training } from '../database/training/trainings'
import { MEAL_ID, TRAINING_ID } from '../database/training/trainingSeeds'

/** An order for lodging and meals at a training. Staff can add a second order to a paid one. */
export interface LodgingBooking {
  /** Has the kind `lodging`, and the id of the training as its `productId`. */
  order: Order
  items: LodgingItem[]
}
interface LodgingItem {
  type: 'accommodation' | 'meal' | 'custom'
  name: string
  /** In cents. */
  price: number
}

/** The room is always part of the order, the meals are optional. */
export function createItems({ roomName, price, meals }: Lodging, mealIds: number[]): LodgingItem[] {
  const chosenMeals = meals.filter(({ id }) => mealIds.includes(id))
  return [
    { type: 'accommodation', name: roomName, price },
    ...chosenMeals.map((meal): LodgingItem => ({ type: 'meal', name: meal.name, price: meal.price })),
  ]
}

export const toNewOrder = ({ id, title }: Training, items: LodgingItem[]): NewOrder => ({
  kind: 'lodging',
  productId: id,
  title: `${title} 住宿及餐费`,
  price: sumBy(items, ({ price }) => price),
})

/** Starts with the bookings of the first user. */
export const getLodgingBookings = defineTable((db): LodgingBooking[] => {
  const { BOUGHT_ALONE, BOUGHT_AI_COURSE } = TRAINING_ID
  const { FIRST_LUNCH, FIRST_DINNER, SECOND_LUNCH } = MEAL_ID
  const createSeedItems = (trainingId: number, mealIds: number[]) =>
    createItems(getLodging(getTraining(db, trainingId))!, mealIds)
  const itemsAddedByStaff: LodgingItem[] = [
    { type: 'meal', name: '第二天晚餐', price: 5850 },
    { type: 'custom', name: '单间补差', price: 24_000 },
  ]
  return [
    createSeedBooking(db, 82_010, BOUGHT_ALONE, createSeedItems(BOUGHT_ALONE, [FIRST_LUNCH, FIRST_DINNER]), 8),
    createSeedBooking(db, 82_020, BOUGHT_ALONE, itemsAddedByStaff),
    createSeedBooking(
      db,
      82_030,
      BOUGHT_AI_COURSE,
      createSeedItems(BOUGHT_AI_COURSE, [FIRST_LUNCH, FIRST_DINNER, SECOND_LUNCH]),
      2,
    ),
  ]
})
registerTableWithOrders(getLodgingBookings)

/** Creates a booking of the first user. If `daysAgo` is missing, the order is unpaid. */
function createSeedBooking(
  db: Database,
  id: number,
  trainingId: number,
  items: LodgingItem[],
  daysAgo?: number,
): LodgingBooking {
  const [{ userId }] = getUsers(db).all
  const newOrder = toNewOrder(getTraining(db, trainingId), items)
  return { order: createSeedOrder(db, { id, userId, ...newOrder, expiresAt: undefined }, daysAgo), items }
}

export function findBookings(
  db: Database,
  userId: number,
  trainingId: number,
  state: Order['state'],
): LodgingBooking[] {
  const ownBookings = getLodgingBookings(db).filter(
    ({ order }) => order.userId === userId && order.productId === trainingId,
  )
  closeExpiredOrders(db)
  return ownBookings.filter(({ order }) => order.state === state)
}

export const getLodgingFlags = (db: Database, userId: number, training: Training): Complete<LodgingFlags> => ({
  hasAccMealConfig: Boolean(getLodging(training)),
  hasAccMealOrder: findBookings(db, userId, training.id, 'paid').length > 0,
  hasPendingAccMealOrder: findBookings(db, userId, training.id, 'unpaid').length > 0,
})
