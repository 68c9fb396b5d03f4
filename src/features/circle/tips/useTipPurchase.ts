import { createGratitudeOrder } from '@/apis/circle'
import { requireData, type Fields } from '@/apis/http'
import type { Params } from '@/navigation'
import { onTipPaid, usePurchase, type Product } from '@/services/purchase'
import { toCents, type Amount } from '@/utils/prices'
import { useLostTipCheck, type TipStatus } from './lostCoinTips'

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
  /** Whether this would be the user's first tip for the item, according to the server. */
  isFirstTip?: boolean
}

/** What the user has selected in the popup. */
export interface TipSelection {
  item: TipItem
  amount: Amount
  /** The user's coins when the popup was opened. */
  coinBalance: Amount
}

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
  const lostTipCheck = useLostTipCheck({ getIdFields: () => getSelection()?.item.idFields, loadTipStatus })

  // Apart from `refreshOwnership`, these functions only run once the user gives the selected tip.
  const purchase = usePurchase(purpose, {
    getProduct,
    getPageAfterPayment: getReturnUrl,
    async getOrderToPay() {
      const order = await sendOrder()
      // Without an order code, there is nothing to pay. For `null`, `usePurchase` tells the user so.
      if (!order?.orderCode) return null
      return { orderId: order.orderId, orderNo: order.orderCode }
    },
    async payWithCoins() {
      await lostTipCheck.confirmIfUncertain(requireSelection().item.product)
      return requireData(await sendOrder()) // The server takes the coins immediately.
    },
    refreshOwnership: lostTipCheck.wasPaid,
  })

  /** Returns the selected tip. Only for code that runs after the user has selected an amount. */
  function requireSelection(): TipSelection {
    const selection = getSelection()
    if (!selection) throw new Error('The user has not selected a tip')
    return selection
  }

  function getProduct(): Product {
    const { item, amount, coinBalance } = requireSelection()
    if (!purchase.usesCoins) return item.product
    // `usePurchase` stores the product with the payment. So if the response is lost, `lostTipCheck` still finds these
    // fields after a restart of the app.
    const balanceAfterPurchase = toCents(coinBalance) - toCents(amount)
    return { ...item.product, balanceAfterPurchase, isFirst: item.isFirstTip }
  }

  function sendOrder() {
    const { item, amount } = requireSelection()
    orderedItem = item // Set before the response, because that may get lost.
    return createGratitudeOrder({ ...item.idFields, ...item.extraOrderFields, reward: amount })
  }

  onTipPaid(purpose, () => onTipped?.(orderedItem))

  return purchase
}
