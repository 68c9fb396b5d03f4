import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import type { Page } from '@/navigation'
import { dialog } from '@/platform/feedback'
import { celebrate, nameOf } from './aftermath'
import { givesWay } from './endings'
import { awaitOutcome, payingPage } from './payer'
import { hasLapsed, isPending, payments, pendingPayment, type Payment } from './pending'
import { findOut, settle, settleAside } from './settle'
import type { Product, PurchaseOptions } from './types'

/** Before a page sells, it clears up the purchase before: one whose end nobody knew may have been for the same thing. */

const isSame = (one: Product, other: Product) => one.kind === other.kind && String(one.id) === String(other.id)

const wasPaid = (payment: Payment) =>
  findOut(payment).then(
    (found) => found === 'paid',
    (error: unknown) => {
      // A server that can't say holds a new purchase up only while the old one may still be taken.
      const answered = error instanceof RequestError && !error.handled && (error.told || error.status)
      if (answered && hasLapsed(payment.since)) return false
      throw error
    },
  )

export function useEarlierPurchase(page: Page, owned: PurchaseOptions['owned'], hold: (held: boolean) => void) {
  /** A purchase by coins or beans whose answer was lost. It has no order to ask about; only the page's record can tell. */
  let unanswered: Payment | undefined

  async function findPaid(): Promise<Payment | undefined> {
    const open = pendingPayment()
    const own = unanswered ?? (open && payingPage(open) === page ? open : undefined)
    if (own && owned) {
      const has = await owned(own.product)
      if (has === undefined) throw new RequestError('暂时无法确认上一笔订单，请稍后再试')
      if (has) return own
    }
    return open && (await wasPaid(open)) ? open : undefined
  }

  /** The member has what this page was about to sell: it ends here like any purchase. */
  function finish(payment: Payment) {
    if (payment === unanswered) {
      unanswered = undefined
      hold(givesWay(payment.purpose))
      return celebrate(payment, page, 'free')
    }
    if (isPending(payment)) awaitOutcome({ orderNo: payment.orderNo, page, hold })
    return settle(payment, 'paid')
  }

  /** Tells of the other purchase; answers whether the member still needs this one, and wants it. */
  async function passOver(payment: Payment, product: Product) {
    unanswered = undefined
    await settleAside(payment, page)
    const needed = !(await owned?.(product)) // a column brings its courses along
    const { confirmed } = await dialog({
      title: '支付成功',
      text: `上一笔订单${nameOf(payment)}已经付款成功`,
      confirmText: needed ? '继续购买' : '知道了',
      showCancel: needed,
    })
    return needed && confirmed
  }

  // What the page shows may be out of date once there was news of its payment.
  watch(
    () => payments.dismissed,
    async (news) => {
      if (!news || payingPage(news.payment) !== page) return
      if (await owned?.(news.payment.product)) await settle(news.payment, 'paid')
    },
  )

  return {
    /** Answers whether `product` may be sold now. Fails while that can't be known. */
    async allows(product: Product): Promise<boolean> {
      const paid = await findPaid()
      if (!paid) return true
      if (!isSame(paid.product, product)) return passOver(paid, product)
      await finish(paid)
      return false
    },

    /** Answers whether it was bought all the same. If not, the record is asked again before the next sale. */
    async lostAnswer(payment: Payment): Promise<boolean> {
      unanswered = payment
      if (!(await owned?.(payment.product))) return false
      await finish(payment)
      return true
    },

    /** A new purchase has taken the place of the one before. */
    forget() {
      unanswered = undefined
    },
  }
}
