/*
 * Keeps the orders for bed and meals during a training, each stored with the lines that make up
 * its price. Lines are built from a training's lodging, `wareOf` turns them into what an order
 * needs, and `stays` holds the results for each world. Lookups go through `staysOf`, which brings
 * order states up to date first.
 */
import type { LodgingFlags } from '../../src/apis/records/training'
import type { Said } from '../core/family'
import { members } from '../core/members'
import { sumOf } from '../core/rows'
import { slice, type World } from '../core/world'
import { orders, seedsOrders, type Order } from '../world/payment/orders'
import { seedOrder } from '../world/training/tickets'
import { lodgingOf, trainingOf, type Lodging, type Training } from '../world/training/trainings'

/** Bed and meals for a training. The order has the kind 'lodging', and the training as its subject. */
export interface Stay {
  order: Order
  lines: Line[]
}
interface Line {
  type: 'accommodation' | 'meal' | 'custom'
  name: string
  price: number
}

/**
 * The room is always included. Meals follow the order of the lodging's own list, so unknown ids
 * are ignored and a repeated id adds its meal once.
 */
export const linesFor = ({ room, price, meals }: Lodging, mealIds: number[]): Line[] => [
  { type: 'accommodation', name: room, price },
  ...meals.filter(({ id }) => mealIds.includes(id)).map(({ name, price }): Line => ({ type: 'meal', name, price })),
]

/**
 * The price is the sum of the lines: 5850 and 24000 give 29850.
 */
export const wareOf = ({ id, title }: Training, lines: Line[]) => ({
  kind: 'lodging',
  subject: id,
  title: `${title} 住宿及餐费`,
  price: sumOf(lines, ({ price }) => price),
})

export const stays = slice((world): Stay[] => {
  const [{ userId }] = members(world).all
  // The trainings passed here must offer lodging, or building the seeds fails.
  const booked = (trainingId: number, mealIds: number[]) => linesFor(lodgingOf(trainingOf(world, trainingId))!, mealIds)
  const stay = (id: number, trainingId: number, lines: Line[], daysAgo?: number) => ({
    order: seedOrder(
      world,
      { id, userId, ...wareOf(trainingOf(world, trainingId), lines), closes: undefined },
      daysAgo,
    ),
    lines,
  })
  const addedByStaff: Line[] = [
    { type: 'meal', name: '第二天晚餐', price: 5850 },
    { type: 'custom', name: '单间补差', price: 24_000 },
  ]
  return [
    stay(82_010, 82, booked(82, [1, 2]), 8),
    stay(82_020, 82, addedByStaff),
    stay(82_030, 96, booked(96, [1, 2, 3]), 2),
  ]
})
seedsOrders(stays)

export function staysOf(world: World, userId: number, trainingId: number, state: Order['state']) {
  // The state is tested only after `orders` has run; filtered earlier, an overdue order would
  // still be returned as unpaid.
  const own = stays(world).filter(({ order }) => order.userId === userId && order.subject === trainingId)
  orders(world) // closes what is overdue
  return own.filter(({ order }) => order.state === state)
}

export const lodgingFlags = (world: World, userId: number, training: Training): Said<LodgingFlags> => ({
  hasAccMealConfig: Boolean(lodgingOf(training)),
  hasAccMealOrder: staysOf(world, userId, training.id, 'paid').length > 0,
  hasPendingAccMealOrder: staysOf(world, userId, training.id, 'unpaid').length > 0,
})
