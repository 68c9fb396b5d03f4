import { computed } from 'vue'
import { RequestError, requireData } from '@/apis/http'
import { getTrainingTicketDetail } from '@/apis/training'
import { useRunWhenOnTop } from '@/composables'
import { replace } from '@/navigation'
import { trainingPaymentToFinish, type TrainingPayment } from '@/services/handovers/payment'
import { isPriceAccepted, showPriceChange, usePurchase, type Order, type PaymentChoice } from '@/services/purchase'
import { formatCents, toCents } from '@/utils/prices'
import { storeOrderedOption } from '../orderedOptions'
import { createTicketProduct } from '../products'
import { TICKET_PAID_ROUTE, getUnpaidOrderRoute } from '../routes'
import type { Project } from '../useProject'
import { findQueryType } from './findQueryType'
import type { SignUp } from './useSignUp'
import { useSignUpOrder } from './useSignUpOrder'

/** Orders the ticket for the people in the sign-up form, and pays for it. */
export function useTicketPurchase({ ticketId, pages }: Project, signUp: SignUp) {
  const { form, choice, examForm } = signUp
  const { needsQuote, quote, amountToPay } = signUp.price
  const runWhenOnTop = useRunWhenOnTop()
  const { sendOrder } = useSignUpOrder(ticketId, signUp)

  const purchase = usePurchase('ticket', {
    getProduct() {
      const examIds = examForm.selectedExams.value.map(({ id }) => id).join()
      return createTicketProduct(ticketId, {
        isForCompanion: choice.isAddingCompanion,
        variant: choice.upgrade?.orderId || examIds,
      })
    },
    getTarget: () => TICKET_PAID_ROUTE,
    createOrder,
  })
  const isDisabled = computed(() => amountToPay.value === undefined || quote.isPending.value || purchase.isLocked)

  /** Call this once the form is valid. A free ticket is ordered at once. Otherwise the pay sheet opens. */
  function pay() {
    const price = formatCents(amountToPay.value!)
    if (amountToPay.value === 0) void purchase.pay({ amount: price })
    else void purchase.start({ queryType: findQueryType(form.value), priceInfo: { price } })
  }

  async function createOrder(paymentChoice: PaymentChoice): Promise<Order | 'userInformed' | null> {
    if (needsQuote.value) {
      // Only for AI courses, the app has no default for this code.
      if (!findQueryType(form.value)) throw new RequestError('AI短视频支付业务配置缺失')
      const isPriceUnchanged = await quote.confirmPrice(toCents(paymentChoice.amount))
      if (!isPriceUnchanged) return 'userInformed'
    }
    const order = await sendOrder()
    if (order === 'userInformed') return 'userInformed'
    if (!order?.orderCode) return null

    const { orderCode, orderId, totalPrice } = order
    storeWhatWasOrdered(orderCode)
    if (!isPriceAccepted(paymentChoice.amount, totalPrice)) {
      await showPriceChange(totalPrice)
      // If the user has opened another page meanwhile, this waits until they are back.
      runWhenOnTop(() => replace(...getUnpaidOrderRoute(ticketId)))
      return 'userInformed'
    }
    const isFree = toCents(totalPrice) === 0
    const lodgingTarget = await prepareLodging(orderCode, isFree)
    return { orderNo: orderCode, orderId, amount: totalPrice, target: lodgingTarget }
  }

  /** The page of the order shows what was ordered, which the server's order doesn't contain. */
  function storeWhatWasOrdered(orderNo: string) {
    const { option } = form.value
    const examNames = examForm.selectedExams.value.map(({ itemName }) => itemName).join('、')
    const name = option?.name ?? examNames
    if (name) storeOrderedOption({ orderNo, id: option?.id, name })
  }

  /**
   * With some tickets, users can also order lodging. The form for that opens once the server has confirmed the payment
   * for the ticket. Returns the payment to confirm, or `undefined` if there is no lodging: then `TICKET_PAID_ROUTE`
   * opens. Also stores the payment for the result page, where the user may wait for the confirmation.
   */
  async function prepareLodging(orderCode: string, isFree: boolean): Promise<TrainingPayment | undefined> {
    const payment = {
      ticketId,
      orderCode,
      paymentBusinessType: findQueryType(form.value),
      nextUrl: `${pages.lodging}?ticketId=${ticketId}`,
    }
    if (form.value.hasAccMealConfig) trainingPaymentToFinish.set(payment)
    // Unless the ticket is free, the server is asked again, because the form may be outdated.
    const hasLodging = isFree ? form.value.hasAccMealConfig : await loadHasLodging()
    return hasLodging ? { ...payment, free: isFree } : undefined
  }

  async function loadHasLodging(): Promise<boolean | undefined> {
    const { promoterId } = signUp
    const ticket = requireData(await getTrainingTicketDetail({ trainingTicketId: ticketId, recommendId: promoterId }))
    return ticket.hasAccMealConfig
  }

  return { purchase, isDisabled, pay }
}
