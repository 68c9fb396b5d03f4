import { ref, watch } from 'vue'
import { examRegistrationOrder } from '@/apis/certificate'
import type { CertExamOrder } from '@/apis/records/exams'
import { useAction, useLoadingOverlay, usePageTimeout, useCancelableTask } from '@/composables'
import { replace, usePage } from '@/navigation'
import { isPriceAccepted, type PaymentChoice, type Order } from '@/services/purchase'
import { EXAM_PAGE } from '../routes'
import { hasPayableOrder } from './payableOrder'
import { useExamPurchase } from './useExamPurchase'
import type { RegistrationForm } from './useRegistrationForm'

/** The `userOrder` of a response: the user has an unpaid order, so the server has created no new one. */
const HAS_UNPAID_ORDER = 1

/** Registers for an exam: after the form is complete, the user reads the agreement, and then pays. */
export function useRegistrationPurchase(form: RegistrationForm) {
  const { certExamId, promoteId, isShare } = usePage().query
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const runUpload = useCancelableTask('上传')

  const isAgreementOpen = ref(false)
  /** If the upload or the order fails, the user needn't agree again. After closing the pay sheet they have to. */
  let hasAgreed = false
  let hasCreatedOrder = false

  async function createOrder({ amount }: PaymentChoice): Promise<Order | 'explained' | null> {
    const fields = await runUpload(form.uploadAndSerialize)
    const sharerId = isShare === '1' ? promoteId : undefined
    const sendOrder = () => examRegistrationOrder({ ...fields, promoteId: sharerId ?? '' })

    const hideOverlay = showOverlay('提交中...')
    let order = await sendOrder().finally(hideOverlay)
    if (isBlockedByUnpaidOrder(order)) {
      const isStillBlocked = await hasPayableOrder()
      if (!isStillBlocked) order = await sendOrder()
    }

    const hasHigherPrice = order?.orderCode && !isPriceAccepted(amount, order.totalPrice)
    if (hasHigherPrice || isBlockedByUnpaidOrder(order)) {
      // The order's own page shows the price, and lets the user pay.
      runLater(0, () => replace(EXAM_PAGE.order))
      return 'explained'
    }
    if (!order?.orderCode) return null
    hasCreatedOrder = true
    hasAgreed = false
    return { orderNo: order.orderCode, orderId: order.orderId, amount: order.totalPrice }
  }

  const { purchase, startPayment } = useExamPurchase(() => certExamId, createOrder)
  watch(
    () => purchase.sheetOffer,
    (sheetOffer) => {
      const wasCanceled = !sheetOffer && !purchase.isLocked
      if (wasCanceled) hasAgreed = false
    },
    { flush: 'sync' },
  )

  const pay = useAction(async () => {
    if (!form.validate()) return
    // The user has returned from the payment without paying, so the form's order exists already.
    if (hasCreatedOrder && (await hasPayableOrder())) {
      void replace(EXAM_PAGE.order)
      return
    }
    if (hasAgreed) void startPayment(form.total.value)
    else isAgreementOpen.value = true
  })

  function agree() {
    isAgreementOpen.value = false
    hasAgreed = true
    void pay()
  }

  return { purchase, isAgreementOpen, pay, agree }
}

const isBlockedByUnpaidOrder = (order?: CertExamOrder | null) => Number(order?.userOrder) === HAS_UNPAID_ORDER
