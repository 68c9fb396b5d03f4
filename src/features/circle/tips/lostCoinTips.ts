/**
 * Tips that are paid with coins have no order that the app could look up. If the response to such a tip is lost, this
 * finds out whether the server has taken the coins. While that is uncertain, the user has to confirm another tip.
 */

import { loadPopupContent } from '@/apis/circle'
import { createSilentError, requireData, type Fields } from '@/apis/http'
import { useHasUserLeft } from '@/composables'
import { showDialog } from '@/platform/feedback'
import type { Product } from '@/services/purchase'
import { toCents } from '@/utils/prices'

/** `unknown`: the server hasn't said whether the user has tipped. */
export type TipStatus = 'tipped' | 'notTipped' | 'unknown'

interface LostTipOptions {
  /** Returns the request fields of the selected item, or `undefined` if the user hasn't opened the popup yet. */
  getIdFields(): Fields | undefined
  /** See `TipPurchaseOptions`. */
  loadTipStatus?(product: Product): Promise<TipStatus>
}

export function useLostTipCheck({ getIdFields, loadTipStatus }: LostTipOptions) {
  const hasUserLeft = useHasUserLeft()
  /** Products whose last tip may have been paid, although the coin balance doesn't show it. */
  const uncertainProducts = new Set<string>()

  /**
   * Finds out whether a tip was paid. For the option `refreshOwnership` of `usePurchase`. Resolves with
   * - true if the tip was paid
   * - false if it may not have been paid. The user can then tip again
   * - `undefined` if the server can't be asked. The user then has to wait
   */
  async function wasPaid(product: Product): Promise<boolean | undefined> {
    const { balanceAfterPurchase } = product
    const wasPaidWithMoney = balanceAfterPurchase === undefined
    if (wasPaidWithMoney) return false // `usePurchase` then learns the result from the payment channel or the server.
    const idFields = getIdFields()
    if (!idFields) return false // `usePurchase` asks again before the next tip, for which the popup has to be open.

    // The server only says whether the user has tipped for the item, and not how often. So this helps with a first tip.
    if (product.isFirst && loadTipStatus) {
      const tipStatus = await loadTipStatus(product)
      if (tipStatus !== 'unknown') return tipStatus === 'tipped'
    }

    const coinBalance = await loadCoinBalance(idFields)
    if (coinBalance === undefined) return undefined
    if (coinBalance === balanceAfterPurchase) {
      uncertainProducts.delete(getProductKey(product))
      return true
    }
    // Another balance proves nothing: the server may update it late, and it may have changed for other reasons.
    uncertainProducts.add(getProductKey(product))
    return false
  }

  /**
   * Call this before a tip is paid. Asks the user if the last tip for the product may have been paid. Throws if the user
   * cancels, or has left the page and can't be asked.
   */
  async function confirmIfUncertain(product: Product) {
    if (!uncertainProducts.has(getProductKey(product))) return
    if (hasUserLeft()) throw createSilentError()
    await confirmRepeatedTip()
    uncertainProducts.delete(getProductKey(product))
  }

  return { wasPaid, confirmIfUncertain }
}

const getProductKey = ({ kind, id }: Product) => `${kind}:${id}`

/** Returns the user's coins in cents, or `undefined` if they can't be loaded. The server sends them for any item. */
async function loadCoinBalance(idFields: Fields): Promise<number | undefined> {
  try {
    const { remainingSum } = requireData(await loadPopupContent(idFields))
    return toCents(remainingSum)
  } catch {
    return undefined
  }
}

/** Asks whether the user wants to tip again. Throws if they cancel. */
async function confirmRepeatedTip() {
  const { confirmed } = await showDialog({
    title: '温馨提示',
    text: '上一次可能已经感恩成功，请先查看一下余额。要再感恩一次吗？',
    confirmText: '再次感恩',
    showCancel: true,
  })
  if (!confirmed) throw createSilentError()
}
