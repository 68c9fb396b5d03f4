import { computed } from 'vue'
import { RequestError, requireData } from '@/apis/http'
import { getTrainingTicketDetail } from '@/apis/training'
import { useHasUserLeft, useRunWhenOnTop } from '@/composables'
import { replace } from '@/navigation'
import { trainingPaymentToFinish, type TrainingPayment } from '@/services/handovers/payment'
import {
  isPriceAccepted,
  showPriceChange,
  usePurchase,
  type CreatedOrder,
  type PaymentChoice,
} from '@/services/purchase'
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
  const { ticketInfo, choice, promoterId, examForm } = signUp
  const { needsQuote, quote, centsToPay } = signUp.price
  const hasUserLeft = useHasUserLeft()
  const runWhenOnTop = useRunWhenOnTop()
  const { sendOrder } = useSignUpOrder(ticketId, signUp)

  const purchase = usePurchase('ticket', {
    getProduct: () =>
      createTicketProduct(ticketId, {
        isForCompanion: choice.isAddingCompanion,
        variant: choice.upgrade ? choice.upgrade.orderId : examForm.getItemIds(),
      }),
    getPageAfterPayment: () => TICKET_PAID_ROUTE,
    getOrderToPay: createOrder,
  })
  const isDisabled = computed(() => centsToPay.value === undefined || quote.isPending.value || purchase.isLocked)

  /** Opens the pay sheet, or immediately orders a free ticket. Call this once the form is valid. */
  function pay() {
    const price = formatCents(centsToPay.value!)
    if (centsToPay.value === 0) void purchase.pay({ amount: price })
    else void purchase.start({ queryType: findQueryType(ticketInfo.value), priceInfo: { price } })
  }

  async function createOrder({ amount: shownPrice }: PaymentChoice): Promise<CreatedOrder> {
    // Only AI courses can lack this code.
    if (!findQueryType(ticketInfo.value)) throw new RequestError('AI短视频支付业务配置缺失')
    if (needsQuote.value) {
      const isPriceUnchanged = await quote.confirmPrice(toCents(shownPrice))
      if (!isPriceUnchanged) return 'userInformed'
    }
    const order = await sendOrder()
    if (order === 'userInformed') return 'userInformed'
    if (!order?.orderCode) return null

    const { orderCode: orderNo, orderId, totalPrice } = order
    storeWhatWasOrdered(orderNo)
    if (!isPriceAccepted(shownPrice, totalPrice)) {
      if (!hasUserLeft()) await showPriceChange(totalPrice)
      // If the user has opened another page meanwhile, this waits until they are back.
      runWhenOnTop(() => replace(...getUnpaidOrderRoute(ticketId)))
      return 'userInformed'
    }
    const hasLodging = await loadHasLodging()
    const isFree = toCents(totalPrice) === 0
    // Without a `target` of the order, `TICKET_PAID_ROUTE` opens after the payment.
    const target = hasLodging ? preparePaymentBeforeLodging(orderNo, isFree) : undefined
    return { orderNo, orderId, amount: totalPrice, target }
  }

  /** Stores what was ordered for the page of the order, because the server's order doesn't contain it. */
  function storeWhatWasOrdered(orderNo: string) {
    const { option } = ticketInfo.value
    const examNames = examForm.selectedExams.value.map(({ itemName }) => itemName).join('、')
    const name = option?.name ?? examNames
    if (name) storeOrderedOption({ orderNo, id: option?.id, name })
  }

  /** Whether the user can order lodging after the ticket. It is enough if either the form or the ticket says so. */
  async function loadHasLodging(): Promise<boolean | undefined> {
    if (ticketInfo.value.hasAccMealConfig) return true
    const ticketParams = { trainingTicketId: ticketId, recommendId: promoterId }
    try {
      const ticket = requireData(await getTrainingTicketDetail(ticketParams, { ignoreToast: true }))
      return ticket.hasAccMealConfig
    } catch {
      // The ticket is ordered already, so the user has to be able to pay for it even if this request fails.
      return false
    }
  }

  /**
   * Returns the payment that the server has to confirm before the form for the lodging opens. Also stores it for the
   * result page, where the user may wait for the confirmation.
   */
  function preparePaymentBeforeLodging(orderNo: string, isFree: boolean): TrainingPayment {
    const payment: TrainingPayment = {
      ticketId,
      orderCode: orderNo,
      paymentBusinessType: findQueryType(ticketInfo.value),
      nextUrl: `${pages.lodging}?ticketId=${ticketId}`,
    }
    trainingPaymentToFinish.set(payment)
    return { ...payment, free: isFree }
  }

  return { purchase, isDisabled, pay }
}
