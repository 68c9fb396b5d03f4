import { isPaid, queryFor } from '@/services/payQuery'
import { wait } from '@/utils/wait'
import { payments, unconfirmed, type Payment } from './pending'
import type { Product } from './types'

/**
 * WeChat and Alipay tell the app "paid" some seconds before the server hears of it. Until it has, the order stands here:
 * no page calls it unpaid or sells the same again, and the server is asked.
 */

export const isSame = (one: Product, other: Product) => one.kind === other.kind && String(one.id) === String(other.id)

/** The order that waits for the server's word, if any does that `is` answers true for. Pages that ask are drawn anew once it has come. */
export const awaited = (is: (payment: Payment) => boolean) => unconfirmed.mine().find(is)
/** Whether one of these products was paid for, and the server doesn't know yet. */
export const isConfirming = (...products: Product[]) =>
  awaited(({ product }) => products.some((one) => isSame(one, product))) !== undefined
export const isOrderConfirming = (orderNo: number | string | undefined) =>
  awaited((payment) => payment.orderNo === String(orderNo)) !== undefined

/** Money that was paid so long ago is known to the server by now. */
export const LATEST_MS = 12_000
export const isOverdue = ({ paid, since }: Payment) => Date.now() - (paid ?? since) > LATEST_MS

function endWait(payment: Payment) {
  if (!isOrderConfirming(payment.orderNo)) return
  unconfirmed.remove(payment)
  payments.confirmed = payment
}

/** A page's record shows this as the member's own: the server knows of the money, whatever it says about the order. */
export const noteOwned = (product: Product) =>
  unconfirmed
    .mine()
    .filter((payment) => isSame(payment.product, product))
    .forEach(endWait)

/** Whether it was this order that the server has heard of last. */
export const isOrderConfirmed = (orderNo: number | string) => payments.confirmed?.orderNo === String(orderNo)

async function ask(payment: Payment): Promise<boolean> {
  const known = await isPaid(queryFor(payment), { ignoreToast: true }).catch(() => false)
  if (known) endWait(payment)
  return known
}

const FIRST_PAUSE_MS = 800
const LONGEST_PAUSE_MS = 60_000
const followed = new Set<string>()

/** Asks until the server knows, ever more seldom, for as long as its payer is logged in. */
async function follow(payment: Payment) {
  const { orderNo } = payment
  if (followed.has(orderNo)) return
  followed.add(orderNo)
  for (let pause = FIRST_PAUSE_MS; isOrderConfirming(orderNo); pause = Math.min(pause * 1.4, LONGEST_PAUSE_MS)) {
    await wait(pause)
    if (isOrderConfirming(orderNo)) await ask(payment)
  }
  followed.delete(orderNo)
}

/** The channel has said that it was unconfirmed. */
export function awaitServer(payment: Payment) {
  unconfirmed.add({ ...payment, paid: Date.now() })
  void follow(payment)
}
/** After a restart or a login. */
export const followAgain = () => unconfirmed.mine().forEach((payment) => void follow(payment))

const TRIES = 6
const PAUSE_MS = 1000

/** For a new purchase that the earlier one stands in the way of: a few seconds are mostly enough. */
export async function confirmedSoon(payment: Payment): Promise<boolean> {
  for (let tries = 0; tries < TRIES; tries++) {
    if (tries) await wait(PAUSE_MS)
    if (!isOrderConfirming(payment.orderNo) || (await ask(payment))) return true
  }
  return false
}
