/** What the mock server does when a user upgrades a ticket for a training, or gets a refund. */

import { beforeEach, describe, expect, test } from 'vitest'
import { ORDER_STATUS, PERSON_STATUS } from '@/apis/records/trainingOrders'
import { Database } from '../../server/core/database'
import { getUserTickets, refundTrainingTicket } from '../../server/database/training/tickets'
import { OPTION_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createTicketBuyer, getIdentity, toCompanionFields } from './ticketBuyer'

const { ON_SALE, SUMMIT } = TRAINING_ID

let db: Database
let buyer: ReturnType<typeof createTicketBuyer>
// Each test gets an empty slate: orders, payments and refunds of one test can't change the prices
// or the ticket counts of the next. The database must come first, because the buyer is tied to it.
beforeEach(() => {
  db = new Database()
  buyer = createTicketBuyer(db)
})

/**
 * Refunds those valid tickets of the buyer for this training whose role is listed. It changes the
 * database directly instead of sending a request. If no ticket has a listed role, it does nothing
 * and throws no error, so a test must check the result itself.
 */
function refundTickets(trainingId: number, ...roles: string[]) {
  const tickets = getUserTickets(db, buyer.userId, trainingId, 'valid')
  // `filter` finishes its list before the first refund, so a ticket that stops being valid during
  // the loop can't make it skip another.
  for (const ticket of tickets.filter(({ role }) => roles.includes(role))) refundTrainingTicket(db, ticket)
}

describe('upgrades', () => {
  // In yuan.
  const ORDINARY_PRICE = 680
  const FRONT_ROW_PRICE = 1280

  // Leaves the user with a paid ticket, and returns the id of its order, which an upgrade must
  // name as the order that it replaces.
  async function buyOrdinarySeat() {
    const { orderId } = await buyer.placeOrder(SUMMIT, { ticketItemIds: OPTION_ID.ORDINARY })
    buyer.payOrder(orderId)
    return orderId
  }
  const orderFrontRowSeat = (upgradeFromOrderId: number | undefined) =>
    buyer.placeOrder(SUMMIT, { ticketItemIds: OPTION_ID.FRONT_ROW, upgradeFromOrderId })

  test('an upgrade costs the difference, and replaces the old ticket once it is paid', async () => {
    const oldOrderId = await buyOrdinarySeat()
    const newOrder = await orderFrontRowSeat(oldOrderId)
    // 1280 − 680 = 600 yuan.
    expect(newOrder.totalPrice).toBe(FRONT_ROW_PRICE - ORDINARY_PRICE)
    // Placing the order for the upgrade isn't enough: until it is paid, the old order stays the
    // current one.
    expect(await buyer.getStatus(SUMMIT)).toMatchObject({ currentOrderId: oldOrderId })

    buyer.payOrder(newOrder.orderId)
    // The current price is the full 1280 yuan, not the 600 that the second payment came to.
    // `toMatchObject` also compares the length of arrays, so VIP must be the only upgrade left.
    expect(await buyer.getStatus(SUMMIT)).toMatchObject({
      currentOrderPrice: FRONT_ROW_PRICE,
      upgradeableItems: [{ id: OPTION_ID.VIP }],
    })
    // The old order can still be loaded by its id, but its ticket is now marked as upgraded.
    const { trainingOrderInfoList } = await buyer.getPaidOrder(SUMMIT, oldOrderId)
    expect(trainingOrderInfoList).toMatchObject([{ orderStatus: PERSON_STATUS.UPGRADED }])
  })

  test('an upgrade is refunded together with what the user has paid for the old ticket', async () => {
    const { orderId } = await orderFrontRowSeat(await buyOrdinarySeat())
    buyer.payOrder(orderId)
    refundTickets(SUMMIT, 'buyer')
    const { trainingOrderInfoList } = await buyer.getPaidOrder(SUMMIT, orderId)
    // The user paid 680 yuan and then 600. The record of the new order shows the sum, 1280, so
    // nobody has to add up the refunds of two orders.
    expect(trainingOrderInfoList).toMatchObject([{ refundPrice: FRONT_ROW_PRICE }])
  })
})

describe('refunds for an order with two tickets', () => {
  /** The price for one person, in yuan. */
  const PRICE = 1980
  let ticketsLeftBefore: number
  // This runs after the outer `beforeEach`, so the buyer is new here too. The tickets must be
  // counted before the order is placed, because the last test compares the count after the refunds
  // with this one.
  beforeEach(async () => {
    ticketsLeftBefore = await buyer.countTicketsLeft(ON_SALE)
    const { orderId } = await buyer.placeOrder(ON_SALE, toCompanionFields(getIdentity(db, 'teamLeader')))
    buyer.payOrder(orderId)
  })

  test("the refund is shown for the companion if only the companion's ticket was refunded", async () => {
    refundTickets(ON_SALE, 'companion')
    const { orderStatus, trainingOrderInfoList } = await buyer.getPaidOrder(ON_SALE)
    expect(orderStatus).toBe(ORDER_STATUS.PARTLY_REFUNDED)
    // The records come in a fixed order, with the buyer first and the companion second.
    const [buyerRecord, companionRecord] = trainingOrderInfoList!
    // Without a refund, the field is absent rather than 0.
    expect(buyerRecord.refundPrice).toBeUndefined()
    expect(companionRecord.refundPrice).toBe(PRICE)
  })

  test('the refund is shown for the buyer, as one amount, if both tickets were refunded', async () => {
    refundTickets(ON_SALE, 'buyer', 'companion')
    const { orderStatus, trainingOrderInfoList } = await buyer.getPaidOrder(ON_SALE)
    expect(orderStatus).toBe(ORDER_STATUS.REFUNDED)
    // Both refunds, 2 × 1980 = 3960 yuan, are on the buyer's record.
    expect(trainingOrderInfoList![0].refundPrice).toBe(2 * PRICE)
  })

  test('the refunded tickets are available again', async () => {
    refundTickets(ON_SALE, 'buyer', 'companion')
    expect(await buyer.countTicketsLeft(ON_SALE)).toBe(ticketsLeftBefore)
  })
})
