import { RequestError } from '@/apis/http'
import { routeText, type Page } from '@/navigation'
import { cover, dialog, toast } from '@/platform/feedback'
import { findOut, findOutInTime, payers, setAside, settle } from './clearUp'
import { givesWay, nameOf } from './endings'
import { payments, type Payment } from './payments'
import { happen, IN_DOUBT, isOpen, isOver, isSame, life, recordOf, wasPaid } from './life'
import { isReplaced, type Bought } from './trades'
import type { Product, PurchaseOptions, Purpose } from './types'

/** Whether the money for the one could be lost, or spent twice, by an order for the next while the server doesn't know of it. */
const isTouched = (one: Payment, next: Bought) => isSame(one.product, next.product) || isReplaced(one, next)

/** Before a page sells, it clears up what was paid for before: that may have been the same thing. */
export function earlierPayments(page: Page, purpose: Purpose, owned: PurchaseOptions['owned']) {
  const standsInTheWay = (one: Payment, product: Product) =>
    givesWay(one.purpose) && isTouched(one, { purpose, product })

  /** Whether the record of this page shows what became of it. */
  const isShownHere = (one: Payment, product: Product) =>
    one.page === routeText(page) || (one.state === 'sent' && isSame(one.product, product))

  /** Of several orders in a list, only the one that was begun last may have been paid when the member was last away. */
  const isSoldAgain = (one: Payment, product: Product) =>
    isSame(one.product, product) && (purpose !== 'goods' || one.state !== 'aside')

  async function findEnd(one: Payment, product: Product) {
    const uncover = cover(IN_DOUBT, page.key)
    const ask: typeof findOutInTime = isTouched(one, { purpose, product }) ? findOutInTime : findOut
    try {
      return await ask(one, isShownHere(one, product) ? owned : undefined, isSoldAgain(one, product))
    } catch (error) {
      // A server that can't say holds up only what the old purchase touches, and only while that may still be taken.
      const isBroken = error instanceof RequestError && !error.handled && error.status !== undefined
      if (isBroken && isOver(one)) return 'closed'
      if (isBroken && !isTouched(one, { purpose, product })) return 'unheard'
      throw error
    } finally {
      uncover()
    }
  }

  /** Answers whether `product` is still to be sold, now that it is known how an earlier payment ended. */
  async function letsPass(one: Payment, product: Product): Promise<boolean> {
    const found = await findEnd(one, product)
    const isTheSame = isSame(one.product, product)
    if (found !== 'paid' && found !== 'confirmed') {
      if (found === 'closed') await settle(one, found)
      else if (isTheSame && life[one.state].holdsProduct)
        throw new RequestError(`${nameOf(one)}${IN_DOUBT}，请稍后再试`)
      return true
    }
    if (isTheSame) {
      // The member has what this page was about to sell: it ends here like any purchase.
      if (wasPaid(one)) toast(`${nameOf(one)}支付成功`)
      else if (!wasPaid(recordOf(one) ?? one)) payers.set(one.since, page)
      await settle(one, found)
      return false
    }
    await settle(one, found, page)
    // A column brings its courses along; what leaves its page open can be bought again and again.
    const needed = !givesWay(purpose) || !(await owned?.(product))
    if (wasPaid(one)) return needed
    const { confirmed } = await dialog({
      title: '支付成功',
      text: `上一笔订单${nameOf(one)}已经付款成功`,
      confirmText: needed ? '继续购买' : '知道了',
      showCancel: needed,
    })
    return needed && confirmed
  }

  return {
    /** Answers whether `product` may be sold now. Fails while that can't be known. */
    async allow(product: Product): Promise<boolean> {
      const passed = new Set<string>()
      const next = () =>
        payments().find(
          (one) =>
            (life[one.state].holdsProduct ? standsInTheWay(one, product) : isOpen(one)) &&
            !passed.has(one.state + one.since),
        )
      for (let one = next(); one; one = next()) {
        passed.add(one.state + one.since)
        if (!(await letsPass(one, product))) return false
      }
      return true
    },

    /** Nobody knows of any money for those that a new purchase takes the place of. The others go on beside it. */
    replace(next: Payment) {
      for (const one of payments().filter((one) => one.since !== next.since && isOpen(one))) {
        const givesPlace = one.state === 'sent' ? one.page === next.page : isTouched(one, next)
        if (givesPlace) happen(one, 'closed')
        else setAside(one)
      }
    },
  }
}
