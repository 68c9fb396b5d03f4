import type { LodgingFlags } from '../../src/apis/records/training'
import { defineTable, type Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { users } from '../core/users'
import { orders, registerOrderSeeds, type Order } from '../database/payment/orders'
import { createSeedOrder } from '../database/training/tickets'
import { getLodging, getTraining, type Lodging, type Training } from '../database/training/trainings'

/** The lodging and the meals that a user has ordered for a training. */
export interface Stay {
  /** Has the kind `lodging`, and the id of the training as its subject. */
  order: Order
  items: LodgingItem[]
}
interface LodgingItem {
  type: 'accommodation' | 'meal' | 'custom'
  name: string
  /** In cents. */
  price: number
}

export const createItems = ({ room, price, meals }: Lodging, mealIds: number[]): LodgingItem[] => [
  { type: 'accommodation', name: room, price },
  ...meals
    .filter(({ id }) => mealIds.includes(id))
    .map((meal): LodgingItem => ({ type: 'meal', name: meal.name, price: meal.price })),
]

/** What `placeOrder` needs to know of a new order. */
export const toWare = ({ id, title }: Training, items: LodgingItem[]) => ({
  kind: 'lodging',
  subject: id,
  title: `${title} 住宿及餐费`,
  price: sumBy(items, ({ price }) => price),
})

export const stays = defineTable((db): Stay[] => {
  const [{ userId }] = users(db).all

  const createLodgingItems = (trainingId: number, mealIds: number[]) =>
    createItems(getLodging(getTraining(db, trainingId))!, mealIds)

  /** Without `daysAgo`, the order is unpaid. */
  function createStay(id: number, trainingId: number, items: LodgingItem[], daysAgo?: number): Stay {
    const ware = toWare(getTraining(db, trainingId), items)
    return { order: createSeedOrder(db, { id, userId, ...ware, expiresAt: undefined }, daysAgo), items }
  }

  const itemsAddedByStaff: LodgingItem[] = [
    { type: 'meal', name: '第二天晚餐', price: 5850 },
    { type: 'custom', name: '单间补差', price: 24_000 },
  ]
  return [
    createStay(82_010, 82, createLodgingItems(82, [1, 2]), 8),
    createStay(82_020, 82, itemsAddedByStaff),
    createStay(82_030, 96, createLodgingItems(96, [1, 2, 3]), 2),
  ]
})
registerOrderSeeds(stays)

export function findStays(db: Database, userId: number, trainingId: number, state: Order['state']): Stay[] {
  const ownStays = stays(db).filter(({ order }) => order.userId === userId && order.subject === trainingId)
  orders(db) // Closes orders that have expired.
  return ownStays.filter(({ order }) => order.state === state)
}

export const getLodgingFlags = (db: Database, userId: number, training: Training): Complete<LodgingFlags> => ({
  hasAccMealConfig: Boolean(getLodging(training)),
  hasAccMealOrder: findStays(db, userId, training.id, 'paid').length > 0,
  hasPendingAccMealOrder: findStays(db, userId, training.id, 'unpaid').length > 0,
})
