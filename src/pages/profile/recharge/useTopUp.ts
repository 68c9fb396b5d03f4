import { isUnanswered } from '@/apis/http'
import { CREDITED_BEFORE } from '@/apis/records/wallet'
import { asFailure, useAction, useCover, useLater } from '@/habits'
import { onLoad, onShow, relaunch, usePage } from '@/navigation'
import { appleProducts, payWithApple, restoreApple, type AppleTransaction } from '@/platform/applePay'
import { dialog, toast } from '@/platform/feedback'
import { passLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { myReceipts, type Receipts } from './receipts'
import { TIERS } from './tiers'

const MOST_PENDING = 3
/** Coming back from Apple's sheet is a show, so a restore may deliver what is being sent already. */
const onTheirWay = new Set<string>()

/** Buys coins from Apple, and takes in what Apple has charged for and nobody has finished. Answers the purchase. */
export function useTopUp(credited: () => unknown) {
  const page = usePage()
  const cover = useCover()
  const later = useLater()
  const tell = async (text: string) => {
    if (!page.view.gone) await dialog({ title: '提示', text, confirmText: '确定' })
  }
  let canPay = false

  async function completed(transaction: AppleTransaction, receipts: Receipts, restored = false) {
    const id = transaction.transactionIdentifier
    const isMine = receipts.keep(transaction)
    // In place of selling it again, the phone may hand over the one that it still keeps.
    if (!isMine && !restored) return tell('这笔充值由另一个账号付款，请登录那个账号查收')
    if (!isMine || !receipts.ownerIsHere() || onTheirWay.has(id)) return
    onTheirWay.add(id)
    try {
      await receipts.credit(transaction).catch((error) => {
        if (!isUnanswered(error) || !receipts.ownerIsHere()) throw error
        return receipts.settle(transaction)
      })
      credited()
      void tell('支付成功')
    } catch (error) {
      const { code, handled, words } = asFailure(error)
      if (restored && code === CREDITED_BEFORE) {
        // Its buyer knows, or sees it by the balance.
        receipts.drop(transaction)
        credited()
      } else if (!handled) toast(words)
    } finally {
      onTheirWay.delete(id)
    }
  }

  /** Whoever has paid for coins that haven't come yet may be after those alone. Answers whether they want more. */
  async function wantsMore(receipts: Receipts): Promise<boolean> {
    const earlier = receipts.pending()
    if (!earlier.length) return true
    await Promise.allSettled(earlier.map(receipts.settle)).finally(cover('加载中'))
    const left = receipts.pending().length
    if (left < earlier.length) credited()
    const { confirmed } = await dialog({
      title: '提示',
      text: left ? '您有一笔充值已付款，还没有确认到账。要再充值一次吗？' : '刚才的充值已经到账。要再充值一次吗？',
      confirmText: '再次充值',
      showCancel: true,
    })
    return confirmed
  }

  async function restore() {
    if (!isLoggedIn()) return
    const receipts = myReceipts()
    for (const transaction of await restoreApple().catch(() => [])) void completed(transaction, receipts, true)
  }

  async function pay(productID: string, receipts: Receipts) {
    // What the phone still holds goes to whoever was noted before.
    for (const transaction of await restoreApple().catch(() => [])) receipts.keep(transaction)
    receipts.noteBuyer(productID)
    return payWithApple(productID)
  }

  onLoad(async () => {
    try {
      await appleProducts(TIERS.map(({ productID }) => productID)).finally(cover('检测支付环境...'))
      canPay = true
    } catch {
      await tell('暂不支持苹果 iap 支付')
      later(0, () => relaunch('pages/mine/mine'))
    }
  })
  onShow(() => later(200, restore))

  return useAction(async (productID: string) => {
    if (!passLogin()) return
    if (!canPay) return tell('支付调起失败，请稍后重试')
    const receipts = myReceipts()
    if (receipts.pending().length >= MOST_PENDING) return tell('您有未到账的充值订单，请稍后再试')
    if (!(await wantsMore(receipts))) return undefined
    const transaction = await pay(productID, receipts)
      .finally(cover('加载中'))
      .catch(() => undefined)
    if (transaction) return completed(transaction, receipts)
    void tell('支付失败')
    void restore()
  })
}
