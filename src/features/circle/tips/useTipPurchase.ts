import { createGratitudeOrder, interactRewardView as loadPopupContent } from '@/apis/circle'
import { createSilentError, requireData, type Fields } from '@/apis/http'
import type { Params } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { onTipPaid, usePurchase, type Product } from '@/services/purchase'
import { toCents, type Amount } from '@/utils/prices'

/** A post, comment or chat lesson that the user can tip for. The server calls tips "gratitude" or "reward". */
export interface TipItem {
  product: Product
  /** The request fields that identify the item. */
  idFields: Fields
  /** Request fields that only the order needs, such as the user who receives the tip. */
  extraOrderFields: Fields
  /** Shown at the top of the popup. */
  picture?: string
  /** The page with the terms. */
  terms: { path: string; query: Params }
  /** How many tips the item has, if their number is limited. */
  tipCount?: number
  /** The server says that the user hasn't tipped for this item yet. */
  isFirstTip?: boolean
}

/** What the user has selected in the popup. */
export interface TipSelection {
  item: TipItem
  amount: Amount
  /** The user's coins when the popup was opened. */
  coinBalance: Amount
}

/** `unknown`: the server hasn't said whether the user has tipped. */
export type TipStatus = 'tipped' | 'notTipped' | 'unknown'

export interface TipPurchaseOptions {
  /** Returns the address of the page that opens after the payment. */
  getReturnUrl(): string
  /** Asks the server whether the user has tipped for this product. Runs if the response to a first tip was lost. */
  loadTipStatus?(product: Product): Promise<TipStatus>
  /** Runs after a tip was paid. `item` is missing if the page was opened again since the user paid. */
  onTipped?(item?: TipItem): void
}

export type TipPurpose = 'postTip' | 'lessonTip'

/** Pays the selected tip. `getSelection` returns `undefined` until the user has opened the popup. */
export function useTipPurchase(
  purpose: TipPurpose,
  getSelection: () => TipSelection | undefined,
  { getReturnUrl, loadTipStatus, onTipped }: TipPurchaseOptions,
) {
  /** The item of the latest order. By the time the tip is paid, the popup may show another item. */
  let orderedItem: TipItem | undefined
  /**
   * The products whose last tip may have been paid: its response was lost, and the coin balance didn't show whether the
   * coins were taken. The user has to confirm another tip for them.
   */
  const unconfirmedTips = new Set<string>()

  const purchase = usePurchase(purpose, {
    getProduct: createProduct,
    getTarget: getReturnUrl,
    payWithCoins,
    refreshOwnership: wasPaidWithCoins,
    async createOrder() {
      const order = await placeOrder()
      // Without an order code, there is nothing to pay. For `null`, `usePurchase` tells the user so.
      if (!order?.orderCode) return null
      return { orderId: order.orderId, orderNo: order.orderCode }
    },
  })

  /** For everything that happens only after the user has selected an amount. */
  function requireSelection(): TipSelection {
    const selection = getSelection()
    if (!selection) throw new Error('The user has not selected a tip')
    return selection
  }

  function createProduct(): Product {
    const { item, amount, coinBalance } = requireSelection()
    if (!purchase.usesCoins) return item.product
    // These fields are for `wasPaidWithCoins`.
    const balanceAfterPurchase = toCents(coinBalance) - toCents(amount)
    return { ...item.product, balanceAfterPurchase, isFirst: item.isFirstTip }
  }

  function placeOrder() {
    const { item, amount } = requireSelection()
    orderedItem = item // Set before the response, because that may get lost.
    return createGratitudeOrder({ ...item.idFields, ...item.extraOrderFields, reward: amount })
  }

  async function payWithCoins() {
    const productKey = getProductKey(requireSelection().item.product)
    if (unconfirmedTips.has(productKey)) {
      await confirmRepeatedTip()
      unconfirmedTips.delete(productKey)
    }
    return requireData(await placeOrder())
  }

  /**
   * Finds out whether a tip was paid from the coin balance, after its response was lost. Resolves with
   * - true if it was paid
   * - false if it may not have been paid. The user can then tip again
   * - `undefined` if the server can't be asked. The user then has to wait
   */
  async function wasPaidWithCoins(product: Product): Promise<boolean | undefined> {
    const { balanceAfterPurchase } = product
    const wasCoinPayment = balanceAfterPurchase !== undefined
    const selection = getSelection()
    if (!wasCoinPayment || !selection) return false

    // The server only says whether the user has tipped for the item, and not how often. So this helps with a first tip.
    if (product.isFirst && loadTipStatus) {
      const tipStatus = await loadTipStatus(product)
      if (tipStatus !== 'unknown') return tipStatus === 'tipped'
    }

    const coinBalance = await loadCoinBalance(selection.item)
    if (coinBalance === undefined) return undefined
    const productKey = getProductKey(product)
    if (coinBalance === balanceAfterPurchase) {
      unconfirmedTips.delete(productKey)
      return true
    }
    // Another balance proves nothing: the server may update it late, and it may have changed for other reasons.
    unconfirmedTips.add(productKey)
    return false
  }

  onTipPaid(purpose, () => onTipped?.(orderedItem))

  return purchase
}

const getProductKey = ({ kind, id }: Product) => `${kind}:${id}`

/** Returns the user's coins in cents, or `undefined` if they can't be loaded. The server sends them for any item. */
async function loadCoinBalance({ idFields }: TipItem): Promise<number | undefined> {
  try {
    const { remainingSum } = requireData(await loadPopupContent(idFields))
    return toCents(remainingSum)
  } catch {
    return undefined
  }
}

/** Asks the user whether to tip again, although the last tip may have been paid. Throws if the user cancels. */
async function confirmRepeatedTip() {
  const { confirmed } = await showDialog({
    title: '温馨提示',
    text: '上一次可能已经感恩成功，请先查看一下余额。要再感恩一次吗？',
    confirmText: '再次感恩',
    showCancel: true,
  })
  if (!confirmed) throw createSilentError()
}
