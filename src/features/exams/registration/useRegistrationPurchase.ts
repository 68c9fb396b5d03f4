import { ref, watch } from 'vue'
import { examRegistrationOrder } from '@/apis/certificate'
import type { CertExamOrder } from '@/apis/records/exams'
import { useAction, useLoadingOverlay, usePageTimeout, useCancelableTask } from '@/composables'
import { replace, usePage } from '@/navigation'
import { isPriceAccepted, type PaymentChoice, type Order } from '@/services/purchase'
import { formatCentsShort } from '@/utils/prices'
import { EXAM_PAGE } from '../routes'
import { hasPayableOrder } from './payableOrder'
import { useExamPurchase } from './useExamPurchase'
import type { RegistrationForm } from './useRegistrationForm'

/**
 * Registers for an exam. When the form is complete, the user reads the agreement and then pays. The order is only
 * created when the user confirms the payment.
 */
export function useRegistrationPurchase(form: RegistrationForm) {
  const { certExamId } = usePage().query
  const createOrder = useOrderCreation(form)
  /** If the upload or the order fails, the user needn't agree again. After closing the pay sheet they have to. */
  let hasAgreed = false
  let hasCreatedOrder = false

  const { purchase, openPaySheet } = useExamPurchase(
    () => certExamId,
    async (payment) => {
      const order = await createOrder(payment)
      const isCreated = order !== null && order !== 'userInformed'
      if (isCreated) {
        hasCreatedOrder = true
        hasAgreed = false
      }
      return order
    },
  )
  watch(
    () => purchase.sheetOffer,
    (sheetOffer) => {
      const wasCanceled = !sheetOffer && !purchase.isLocked
      if (wasCanceled) hasAgreed = false
    },
    // The sheet also closes when the user confirms the payment, but then the purchase is locked at this moment.
    { flush: 'sync' },
  )

  const isAgreementOpen = ref(false)
  const pay = useAction(async () => {
    if (!form.validate()) return
    // The user has returned from the payment without paying, so the form's order exists already.
    if (hasCreatedOrder && (await hasPayableOrder())) {
      void replace(EXAM_PAGE.order)
      return
    }
    if (hasAgreed) void openPaySheet(formatCentsShort(form.items.totals.value.total))
    else isAgreementOpen.value = true
  })

  function agree() {
    isAgreementOpen.value = false
    hasAgreed = true
    void pay()
  }

  return { purchase, isAgreementOpen, pay, agree }
}

/** Returns a function that creates an order from the form. */
function useOrderCreation(form: RegistrationForm) {
  const { promoteId, isShare } = usePage().query
  const sharerId = isShare === '1' ? promoteId : undefined
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const runUpload = useCancelableTask('上传')

  /**
   * Returns `'userInformed'` if the user has to pay on the order's own page, and `null` if the server has created no
   * order.
   */
  return async ({ amount }: PaymentChoice): Promise<Order | 'userInformed' | null> => {
    const fields = await runUpload(form.uploadAndSerialize)
    const sendOrder = () => examRegistrationOrder({ ...fields, promoteId: sharerId ?? '' })

    const hideOverlay = showOverlay('提交中...')
    let order = await sendOrder().finally(hideOverlay)
    if (isBlockedByUnpaidOrder(order)) {
      // `hasPayableOrder` cancels the unpaid order if it has expired.
      const isStillBlocked = await hasPayableOrder()
      if (!isStillBlocked) order = await sendOrder()
    }

    const hasHigherPrice = order?.orderCode && !isPriceAccepted(amount, order.totalPrice)
    if (hasHigherPrice || isBlockedByUnpaidOrder(order)) {
      // The order's own page shows the price, and lets the user pay.
      runLater(0, () => replace(EXAM_PAGE.order))
      return 'userInformed'
    }
    if (!order?.orderCode) return null
    return { orderNo: order.orderCode, orderId: order.orderId, amount: order.totalPrice }
  }
}

/** The `userOrder` of a response: the user has an unpaid order, so the server has created no new one. */
const HAS_UNPAID_ORDER = 1
const isBlockedByUnpaidOrder = (order?: CertExamOrder | null) => Number(order?.userOrder) === HAS_UNPAID_ORDER
