import { computed, shallowRef, watch } from 'vue'
import { actualCombatClassCreateOrder, actualCombatClassFreeConvertibility } from '@/apis/practice'
import { ORDER_ERROR } from '@/apis/records/tickets'
import { scrollToFirstError } from '@/components/form/scrollToFirstError'
import { useAction, usePageTimeout } from '@/composables'
import { IDENTITY_MISMATCH } from '@/features/tickets/identity'
import { storeTicketForResult, CLASS_RESULT_ROUTE } from '@/features/tickets/resultPage'
import { useVoucherExchange } from '@/features/tickets/useVoucherExchange'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { onReturnUnlessPaying, usePurchase, type PaymentChoice } from '@/services/purchase'
import { CLASS_ORDER } from './payTypes'
import type { SignUpForm } from './useSignUpForm'

/**
 * Gets the user a ticket for a class. To buy one, the user has to accept the agreement, confirm, and pay. A voucher is
 * exchanged at once.
 */
export function useClassPurchase(signUpForm: SignUpForm) {
  const { signUpQuery, request, member, child } = signUpForm
  const { strategyId, activityId, queryType, orderType, activityType } = signUpQuery
  const page = usePage()
  const runLater = usePageTimeout()
  const getForm = () => request.data.value!

  /** Tell the user why the server has rejected an order. The form stays filled in, unless the class is closed. */
  const rejectionHandlers: Partial<Record<number, () => unknown>> = {
    [ORDER_ERROR.PRICE_CHANGED]() {
      toast('门票价格变动，请刷新重试')
      void request.reload()
    },
    [ORDER_ERROR.CLOSED]() {
      toast('活动已关闭')
      runLater(1500, goHome)
    },
    [ORDER_ERROR.IDENTITY_MISMATCH]() {
      member.fields.identity.error = IDENTITY_MISMATCH
    },
    [ORDER_ERROR.IDENTITY_USED]: () => toast('该身份证号已被使用'),
    [ORDER_ERROR.CHILD_IDENTITY_MISMATCH]() {
      child.person.fields.identity.error = IDENTITY_MISMATCH
    },
  }

  const exchangeVoucher = useVoucherExchange({
    activityId,
    strategyId,
    activityType,
    async send(people: ReturnType<typeof signUpForm.toRequestFields>, signal) {
      const { typeId } = getForm()
      const fields = { strategyId, activityId, activityType, typeId, ...people }
      const order = await actualCombatClassFreeConvertibility(fields, { signal })
      return rejectionHandlers[Number(order?.type)] ?? { ...order, orderNo: order?.orderCode }
    },
  })

  const purchase = usePurchase('offlineClass', {
    // The deposit and the balance are two products.
    product: () => ({ kind: 'practicalClass', id: `${strategyId}-${activityId}-${queryType}`, name: getForm().title }),
    target: () => CLASS_RESULT_ROUTE,
    async createOrder(choice) {
      const order = await sendOrder(choice)
      if (!order) return null
      const handleRejection = rejectionHandlers[Number(order.type)]
      if (handleRejection) {
        handleRejection()
        return 'explained'
      }
      storeTicketForResult(order.ticketType, order.activityId)
      const isFree = order.isPay === false
      return {
        orderNo: order.orderCode ?? '',
        orderId: order.orderId,
        amount: isFree ? 0 : getForm().price,
        payFields: { type: orderType },
        cardFields: { orderType, strategyId, signUpType: Number(orderType === CLASS_ORDER.RETRAIN) },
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
      professorId: signUpQuery.promoteId,
      paymentType: method,
      ...signUpForm.toRequestFields(),
    })

  const isBusy = computed(() => purchase.isLocked || exchangeVoucher.isRunning.value)
  onReturnUnlessPaying(purchase, () => exchangeVoucher.isRunning.value || request.reload())
  // The pay sheet would still show the old price.
  watch(() => request.data.value?.price, purchase.closeSheet)

  const isAgreementOpen = shallowRef(false)
  /** Counts until the pay sheet closes: for another attempt, the user has to accept the agreement again. */
  let hasAgreed = false
  watch(
    () => purchase.sheetOffer,
    (offer) => {
      if (!offer) hasAgreed = false
    },
  )

  const signUp = useAction(async () => {
    if (!signUpForm.isComplete.value) return
    if (signUpForm.hasErrors()) {
      await scrollToFirstError(page)
      return
    }
    if (getForm().isFree) {
      await exchangeVoucher(signUpForm.toRequestFields())
      return
    }
    if (!hasAgreed) {
      isAgreementOpen.value = true
      return
    }
    const isConfirmed = await showModal({
      title: '温馨提示',
      texts: '训练营课程名额有限，请您确认是否参加本次学习，报名成功概不退换',
      cancelText: '我再想想',
      confirmText: '同意',
    })
    if (!isConfirmed) return
    const { price } = getForm()
    await purchase.start({ variant: 'plain', queryType, businessId: strategyId, priceInfo: { price } })
  })

  function acceptAgreement() {
    hasAgreed = true
    isAgreementOpen.value = false
    void signUp()
  }

  return { purchase, isBusy, isAgreementOpen, signUp, acceptAgreement }
}
