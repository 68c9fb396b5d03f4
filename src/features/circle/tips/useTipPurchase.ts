import { createGratitudeOrder, interactRewardView } from '@/apis/circle'
import { createSilentError, requireData, type Fields } from '@/apis/http'
import type { GratitudeRewardView } from '@/apis/records/tips'
import type { Params } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { onTipPaid, usePurchase, type Product } from '@/services/purchase'
import { toCents, type Amount } from '@/utils/prices'

/**
 * What the user tips for: a post, a comment or a chat lesson. With a tip, users thank the author. The server calls tips
 * `gratitude` or `reward`.
 */
export interface TipItem {
  product: Product
  /** Identify the item, both in the request for the offer and in the order. */
  fields: Fields
  /** Further fields of the order, such as the user who receives the tip. */
  orderFields: Fields
  /** Shown at the top of the popup. */
  picture?: string
  /** The page with the terms. */
  terms: { path: string; query: Params }
  /** How many tips the item has, if their number is limited. */
  tipCount?: number
  /** The server says that the user hasn't tipped for this item yet. */
  isFirstTip?: boolean
}

/** What the user has chosen in the popup. */
export interface TipSelection {
  item: TipItem
  offer: GratitudeRewardView
  amount: Amount
}

export interface TipPurchaseOptions {
  /** Returns the address of the page. It opens after the payment. */
  target(): string
  /** Finds out whether the user has tipped for this product, after the response to a first tip was lost. */
  checkTipped?(product: Product): Promise<boolean | 'unknown'>
  /** The tip is paid. `item` is missing if the page was opened anew since the user paid. */
  onTipped?(item?: TipItem): unknown
}

export type TipPurpose = 'postTip' | 'lessonTip'

/** Pays the tip that is selected in the popup. `getSelection` returns nothing if the popup hasn't been open yet. */
export function useTipPurchase(
  purpose: TipPurpose,
  getSelection: () => TipSelection | undefined,
  { target, checkTipped, onTipped }: TipPurchaseOptions,
) {
  /** The item of the latest order. By now, the popup may show another item. */
  let orderedItem: TipItem | undefined
  /** The response to this tip was lost, and the balance didn't show whether the coins were taken. */
  let unconfirmedProduct: Product | undefined

  const purchase = usePurchase(purpose, {
    getProduct: createProduct,
    getTarget: target,
    payWithCoins,
    refreshOwnership: checkCoinsTaken,
    async createOrder() {
      const order = await placeOrder()
      return order?.orderCode ? { orderId: order.orderId, orderNo: order.orderCode } : null
    },
  })

  function createProduct(): Product {
    const { item, offer, amount } = getSelection()!
    if (!purchase.usesCoins) return item.product
    const balanceAfterPurchase = toCents(offer.remainingSum) - toCents(amount)
    return { ...item.product, balanceAfterPurchase, isFirst: item.isFirstTip }
  }

  function placeOrder() {
    const { item, amount } = getSelection()!
    orderedItem = item
    return createGratitudeOrder({ ...item.fields, ...item.orderFields, reward: amount })
  }

  async function payWithCoins() {
    const { kind, id } = getSelection()!.item.product
    const isUnconfirmed = unconfirmedProduct?.kind === kind && unconfirmedProduct.id === id
    if (isUnconfirmed) {
      await confirmSecondTip()
      unconfirmedProduct = undefined
    }
    return requireData(await placeOrder())
  }

  /** `usePurchase` calls this after the response to a tip from the coin balance was lost. */
  async function checkCoinsTaken(product: Product): Promise<boolean | undefined> {
    const selection = getSelection()
    if (product.balanceAfterPurchase === undefined || !selection) return false

    // The post or comment itself shows the user's first tip. It doesn't show further ones.
    const hasTipped = product.isFirst && checkTipped ? await checkTipped(product) : 'unknown'
    if (hasTipped !== 'unknown') return hasTipped

    // If the balance is as low as expected, the coins were taken. Any other balance proves nothing, because the server
    // may update it late, and it may have changed for other reasons.
    const latestOffer = await interactRewardView(selection.item.fields).catch(() => undefined)
    if (!latestOffer) return undefined
    const areCoinsTaken = toCents(latestOffer.remainingSum) === product.balanceAfterPurchase
    unconfirmedProduct = areCoinsTaken ? undefined : product
    return areCoinsTaken
  }

  onTipPaid(purpose, () => onTipped?.(orderedItem))

  return purchase
}

/**
 * Asks the user whether to tip again, although the previous tip may have been paid. Throws if the user doesn't want to.
 */
async function confirmSecondTip() {
  const { confirmed } = await showDialog({
    title: '温馨提示',
    text: '上一次可能已经感恩成功，请先查看一下余额。要再感恩一次吗？',
    confirmText: '再次感恩',
    showCancel: true,
  })
  if (!confirmed) throw createSilentError()
}
