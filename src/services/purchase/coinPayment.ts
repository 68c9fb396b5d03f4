import { isResponseLost } from '@/apis/http'
import { showLoadingOverlay, showModal, toast } from '@/platform/feedback'
import { formatCents, formatPrice } from '@/utils/prices'
import { getDiscountCents, splitPrice } from './amounts'
import { COIN_NAME, offerTopUpOrRethrow } from './coins'
import { createPayment } from './createPayment'
import { finishPaymentWithoutMoney, sendDeduction } from './paymentWithoutMoney'
import type { Offer, PaymentChoice, PurchaseContext } from './types'

/** Asks the user in a dialog before coins are taken. */
export async function confirmAndBuyWithCoins(context: PurchaseContext, offer: Offer) {
  const usesBeans = false
  const choice = splitPrice(offer, usesBeans)
  const { name } = context.options.getProduct()
  const discount = getDiscountCents(offer)
  const lines = [`将从余额支付 ${formatPrice(choice.amount)} ${COIN_NAME}`]
  if (name) lines.unshift(`购买「${name}」`)
  if (discount) lines.push(`已优惠 ${formatPrice(formatCents(discount))} ${COIN_NAME}`)

  const isConfirmed = await showModal({ title: '确认购买', texts: lines.join('\n'), confirmText: '确认支付' })
  if (!isConfirmed) return
  const closeOverlay = showLoadingOverlay('正在支付', context.page.key)
  await buyWithCoins(context, choice).finally(closeOverlay)
}

/** Buys the product with the user's coins. Only for pages that have passed `payWithCoins` to `usePurchase`. */
export async function buyWithCoins(context: PurchaseContext, choice: PaymentChoice) {
  const payment = { ...createPayment(context, choice), needsNoMoney: true }
  try {
    const response = await sendDeduction(context, payment, () => context.options.payWithCoins!(choice))
    if (response !== 'alreadyPaid') await finishPaymentWithoutMoney(context, payment)
  } catch (error) {
    if (isResponseLost(error)) toast('网络异常，还没有确认购买结果')
    else await offerTopUpOrRethrow(error)
  }
}
