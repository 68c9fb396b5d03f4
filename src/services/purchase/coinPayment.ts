import { isResponseLost } from '@/apis/http'
import { showLoadingOverlay, showModal, toast } from '@/platform/feedback'
import { formatCents, formatPrice } from '@/utils/prices'
import { getDiscount, splitPrice } from './amounts'
import { COIN_NAME, handleCoinError } from './coins'
import { ALREADY_FINISHED, finishFreePayment, sendTracked } from './freePayment'
import { createPayment, type PurchaseContext } from './seller'
import type { Offer, PaymentChoice } from './types'

/** For pages that show a price in yuan: asks the user before coins are taken. */
export async function confirmAndPayWithCoins(seller: PurchaseContext, offer: Offer) {
  const usesBeans = false
  const choice = splitPrice(offer, usesBeans)
  const { name } = seller.options.getProduct()
  const discount = getDiscount(offer)
  const lines = [`将从余额支付 ${formatPrice(choice.amount)} ${COIN_NAME}`]
  if (name) lines.unshift(`购买「${name}」`)
  if (discount) lines.push(`已优惠 ${formatPrice(formatCents(discount))} ${COIN_NAME}`)

  const isConfirmed = await showModal({ title: '确认购买', texts: lines.join('\n'), confirmText: '确认支付' })
  if (!isConfirmed) return
  await payWithCoins(seller, choice).finally(showLoadingOverlay('正在支付', seller.page.key))
}

export async function payWithCoins(seller: PurchaseContext, choice: PaymentChoice) {
  const payment = { ...createPayment(seller, choice), isFree: true }
  try {
    const result = await sendTracked(seller, payment, () => seller.options.payWithCoins!(choice))
    if (result !== ALREADY_FINISHED) await finishFreePayment(seller, payment)
  } catch (error) {
    if (isResponseLost(error)) toast('网络异常，还没有确认购买结果')
    else await handleCoinError(error)
  }
}
