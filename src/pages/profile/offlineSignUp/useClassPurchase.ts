import { computed, watch } from 'vue'
import { actualCombatClassCreateOrder, actualCombatClassFreeConvertibility } from '@/apis/tickets'
import { CLASS_RESULT_ROUTE, storeTicketForResult } from '@/features/tickets/resultPage'
import { ExchangeRejection, useVoucherExchange } from '@/features/tickets/useVoucherExchange'
import { onReturnOrPaid, usePurchase, type PaymentChoice } from '@/services/purchase'
import { CLASS_ORDER } from './payTypes'
import { useRejectionHandlers } from './useRejectionHandlers'
import type { SignUpForm } from './useSignUpForm'

export type ClassPurchase = ReturnType<typeof useClassPurchase>

/** Gets the user a ticket to a class, either for money or for a voucher. */
export function useClassPurchase(signUpForm: SignUpForm) {
  const { signUpQuery, request } = signUpForm
  const { strategyId, activityId, queryType, orderType, activityType } = signUpQuery
  const rejectionHandlers = useRejectionHandlers(signUpForm)
  const getForm = () => request.data.value!

  const exchangeVoucher = useVoucherExchange({
    activityId,
    strategyId,
    activityType,
    async send(people: ReturnType<typeof signUpForm.toRequestFields>, signal) {
      const { typeId } = getForm()
      const fields = { strategyId, activityId, activityType, typeId, ...people }
      const order = await actualCombatClassFreeConvertibility(fields, { signal })
      const explainRejection = rejectionHandlers[Number(order?.type)]
      if (explainRejection) throw new ExchangeRejection(explainRejection)
      return { ...order, orderNo: order?.orderCode }
    },
  })

  const purchase = usePurchase('offlineClass', {
    // The deposit and the balance are two products, which differ in their `queryType`.
    getProduct: () => ({
      kind: 'practicalClass',
      id: `${strategyId}-${activityId}-${queryType}`,
      name: getForm().title,
    }),
    getTarget: () => CLASS_RESULT_ROUTE,
    async createOrder(choice) {
      const order = await sendOrder(choice)
      if (!order) return null
      const explainRejection = rejectionHandlers[Number(order.type)]
      if (explainRejection) {
        explainRejection()
        return 'userInformed'
      }
      storeTicketForResult(order.ticketType, order.activityId)
      const isFree = order.isPay === false
      const isRetraining = orderType === CLASS_ORDER.RETRAIN
      return {
        orderNo: order.orderCode ?? '',
        orderId: order.orderId,
        amount: isFree ? 0 : getForm().price,
        payFields: { type: orderType },
        cardFields: { orderType, strategyId, signUpType: isRetraining ? 1 : 0 },
      }
    },
  })

  const sendOrder = ({ method }: PaymentChoice) =>
    actualCombatClassCreateOrder({
      activityId: activityId || undefined,
      strategyId,
      activityType: signUpQuery.orderActivityType,
      payType: getForm().payType,
      price: getForm().price,
      professorId: signUpQuery.promoteId, // The assistant whose link led here. The server calls assistants professors.
      paymentType: method,
      ...signUpForm.toRequestFields(),
    })

  onReturnOrPaid(purchase, () => {
    if (!exchangeVoucher.isRunning.value) void request.reload()
  })
  // The pay sheet would still show the old price.
  watch(() => request.data.value?.price, purchase.closeSheet)

  return {
    purchase,
    exchangeVoucher,
    isBusy: computed(() => purchase.isLocked || exchangeVoucher.isRunning.value),
  }
}
