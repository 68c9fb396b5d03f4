import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import { routeText, type Page } from '@/navigation'
import { onAppState } from '@/platform/appState'
import { cover, dialog, toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { celebrate, nameOf } from './aftermath'
import { awaited, awaitServer, confirmedSoon, isOverdue, isSame, LATEST_MS } from './confirming'
import { givesWay } from './endings'
import { keptPayments } from './kept'
import { awaitOutcome, payingPage } from './payer'
import { hasLapsed, isPending, payments, pendingPayment, type Payment } from './pending'
import { findOut, settle, settleAside } from './settle'
import { isReplaced } from './trades'
import type { Product, PurchaseOptions, Purpose } from './types'
import { CONFIRMING } from './words'

/** Before a page sells, it clears up the purchase before: one whose end nobody knew may have been for the same thing. */

/** Purchases by coins or beans that are on their way or lost their answer. They have no order to ask about; only the page's record can tell. */
const unanswered = keptPayments<Payment>('unanswered')

const PAUSE_MS = 1500
let cameBack = Date.now()
onAppState((shown) => {
  if (shown) cameBack = Date.now()
})

/** `patient`: without a word from its channel it counts as not paid only once the server has had the time to hear of it. */
async function wasPaid(payment: Payment, patient: boolean): Promise<'paid' | 'confirmed' | undefined> {
  const until = Math.max(cameBack, payment.since) + LATEST_MS
  try {
    let found = await findOut(payment)
    while (patient && found === 'unknown' && Date.now() < until) {
      await wait(PAUSE_MS)
      found = await findOut(payment)
    }
    return found === 'paid' || found === 'confirmed' ? found : undefined
  } catch (error) {
    // A server that can't say holds a new purchase up only while the old one may still be taken.
    const answered = error instanceof RequestError && !error.handled && (error.told || error.status)
    if (answered && hasLapsed(payment.since)) return undefined
    throw error
  }
}

interface Found {
  payment: Payment
  by: 'paid' | 'confirmed'
}

export function useEarlierPurchase(
  page: Page,
  purpose: Purpose,
  owned: PurchaseOptions['owned'],
  hold: (held: boolean) => void,
) {
  /** Whether the money for `paid` could be lost, or spent twice, by an order for `product` while the server doesn't know of it. */
  const standsInTheWay = (paid: Payment, product: Product) =>
    givesWay(paid.purpose) && (isSame(paid.product, product) || isReplaced(paid, { purpose, product }))

  const unansweredHere = () => unanswered.mine().filter((one) => one.page === routeText(page))

  async function findPaid(product: Product): Promise<Found | undefined> {
    const open = pendingPayment()
    const lost = unansweredHere()[0] ?? unanswered.mine().find((one) => isSame(one.product, product))
    const own = lost ?? (open && payingPage(open) === page ? open : undefined)
    if (own && owned) {
      const has = await owned(own.product)
      if (has === undefined) throw new RequestError('暂时无法确认上一笔订单，请稍后再试')
      if (has) return { payment: own, by: 'confirmed' }
    }
    if (!open) return undefined
    const uncover = cover(CONFIRMING, page.key)
    const by = await wasPaid(open, standsInTheWay(open, product)).finally(uncover)
    return by && { payment: open, by }
  }

  /** The member has what this page was about to sell: it ends here like any purchase. */
  function finish({ payment, by }: Found) {
    if (!payment.orderNo) {
      unanswered.remove(payment)
      hold(givesWay(payment.purpose))
      return celebrate(payment, page, 'free')
    }
    if (isPending(payment)) awaitOutcome({ orderNo: payment.orderNo, page, hold })
    return settle(payment, by)
  }

  /** Tells of the other purchase; answers whether the member still needs this one, and wants it. */
  async function passOver({ payment, by }: Found, product: Product) {
    if (by === 'paid') awaitServer(payment)
    unanswered.remove(payment)
    await settleAside(payment, page)
    const needed = !(await owned?.(product)) // a column brings its courses along
    const { confirmed } = await dialog({
      title: '支付成功',
      text: `上一笔订单${nameOf(payment)}已经付款成功`,
      confirmText: needed ? '继续购买' : '知道了',
      showCancel: needed,
    })
    return needed && confirmed && letServerCatchUp(product)
  }

  /**
   * Waits for the server's word on what is paid already; answers whether there is anything left to sell. A doubt holds
   * up its own product as long as it lasts, and any other only until the server would have heard.
   */
  async function letServerCatchUp(product: Product): Promise<boolean> {
    const holdsUp = (one: Payment) => standsInTheWay(one, product) && (isSame(one.product, product) || !isOverdue(one))
    let asked = false
    for (let paid = awaited(holdsUp); paid; paid = awaited(holdsUp)) {
      asked = true
      const known = await confirmedSoon(paid).finally(cover(CONFIRMING, page.key))
      if (!known && holdsUp(paid)) throw new RequestError(`${nameOf(paid)}${CONFIRMING}，请稍后再试`)
      if (!isSame(paid.product, product)) continue
      toast(`${nameOf(paid)}支付成功`)
      return false
    }
    return !asked || !(await owned?.(product))
  }

  // What the page shows may be out of date once there was news of its payment.
  watch(
    () => payments.dismissed,
    async (news) => {
      if (!news || payingPage(news.payment) !== page) return
      if (await owned?.(news.payment.product)) await settle(news.payment, 'confirmed')
    },
  )
  watch(
    () => payments.confirmed,
    (payment) => payment && owned?.(payment.product),
  )

  return {
    /** Answers whether `product` may be sold now. Fails while that can't be known. */
    async allows(product: Product): Promise<boolean> {
      if (!(await letServerCatchUp(product))) return false
      const paid = await findPaid(product)
      if (!paid) return true
      if (!isSame(paid.payment.product, product)) return passOver(paid, product)
      await finish(paid)
      return false
    },

    /** Sends what takes coins or beans at once. It is written down first: its answer may find neither page nor app. */
    async remember<T>(payment: Payment, send: () => Promise<T>): Promise<T> {
      unanswered.add(payment)
      let lost = false
      try {
        return await send()
      } catch (error) {
        lost = error instanceof RequestError && error.lost
        throw error
      } finally {
        if (!lost) unanswered.remove(payment)
      }
    },

    /** Answers whether it was bought all the same. If not, the record is asked again before the next sale. */
    async lostAnswer(payment: Payment): Promise<boolean> {
      if (!(await owned?.(payment.product))) return false
      await finish({ payment, by: 'confirmed' })
      return true
    },

    /** A new purchase has taken the place of the one before. */
    forget() {
      unansweredHere().forEach(unanswered.remove)
    },
  }
}
