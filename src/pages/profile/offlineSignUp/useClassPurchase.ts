import { computed, watch } from 'vue'
import { createClassOrder, exchangeVoucherForTicket } from '@/apis/tickets'
import { CLASS_RESULT_ROUTE, storeTicketForResult } from '@/features/tickets/resultPage'
import { ExchangeRejection, useVoucherExchange } from '@/features/tickets/useVoucherExchange'
import { onReturnOrPaid, usePurchase, type PaymentChoice } from '@/services/purchase'
import { CLASS_ORDER_TYPE } from './signUpQuery'
import { useRejectionExplainers } from './useRejectionExplainers'
import type { AttendeeFields, SignUpForm } from './useSignUpForm'

export type ClassPurchase = ReturnType<typeof useClassPurchase>

/** The `signUpType` of payments with a bank card. */
const SIGN_UP_TYPE = { REGULAR: 0, RETRAIN: 1 }

/** Lets the user buy a ticket to a class, or exchange a voucher for one. */
export function useClassPurchase(signUpForm: SignUpForm) {
  const { signUpQuery, classRequest } = signUpForm
  const { strategyId, activityId, activityType, paymentKind } = signUpQuery
  const { queryType, orderType } = paymentKind
  const rejectionExplainers = useRejectionExplainers(signUpForm)
  const getClassInfo = () => classRequest.data.value!

  /**
   * Returns the function that tells the user why the server has rejected an order. Returns `undefined` if the server
   * has accepted it. The `type` of the response contains the reason.
   */
  const getRejectionExplainer = (order: { type?: number } | null) => rejectionExplainers[Number(order?.type)]

  const exchangeVoucher = useVoucherExchange({
    activityId,
    strategyId,
    activityType,
    async send(attendeeFields: AttendeeFields, signal) {
      const { typeId } = getClassInfo()
      const fields = { strategyId, activityId, activityType, typeId, ...attendeeFields }
      const order = await exchangeVoucherForTicket(fields, { signal })
      const explainRejection = getRejectionExplainer(order)
      if (explainRejection) throw new ExchangeRejection(explainRejection)
      return { ...order, orderNo: order?.orderCode }
    },
  })

  const sendOrder = ({ method }: PaymentChoice) =>
    createClassOrder({
      activityId: activityId || undefined,
      strategyId,
      activityType: signUpQuery.orderActivityType, // Unlike an exchange, an order has a separate type for presales.
      payType: getClassInfo().payType,
      price: getClassInfo().price,
      professorId: signUpQuery.promoterId, // The assistant whose link led here. The server calls assistants professors.
      paymentType: method,
      ...signUpForm.toRequestFields(),
    })

  const purchase = usePurchase('offlineClass', {
    // The deposit and the balance are two products, which differ in their `queryType`.
    getProduct: () => ({
      kind: 'practicalClass',
      id: `${strategyId}-${activityId}-${queryType}`,
      name: getClassInfo().title,
    }),
    getPageAfterPayment: () => CLASS_RESULT_ROUTE,
    async getOrderToPay(choice) {
      const order = await sendOrder(choice)
      if (!order) return null // `usePurchase` tells the user.
      const explainRejection = getRejectionExplainer(order)
      if (explainRejection) {
        explainRejection()
        return 'userInformed'
      }
      storeTicketForResult(order.ticketType, order.activityId) // For the page that opens after the payment.
      const needsPayment = order.isPay !== false
      const signUpType = orderType === CLASS_ORDER_TYPE.RETRAIN ? SIGN_UP_TYPE.RETRAIN : SIGN_UP_TYPE.REGULAR
      return {
        orderNo: order.orderCode ?? '',
        orderId: order.orderId,
        amount: needsPayment ? getClassInfo().price : 0,
        payFields: { type: orderType },
        cardFields: { orderType, strategyId, signUpType },
      }
    },
  })

  onReturnOrPaid(purchase, () => {
    // `isLocked` stays true after an exchange. The server would then reject this request, since the user has a ticket.
    if (!exchangeVoucher.isLocked.value) void classRequest.reload()
  })
  // When the price changes, the pay sheet closes, because it would still show the old price.
  watch(
    () => classRequest.data.value?.price,
    () => purchase.closeSheet(),
  )

  return {
    purchase,
    exchangeVoucher,
    isBusy: computed(() => purchase.isLocked || exchangeVoucher.isLocked.value),
  }
}
