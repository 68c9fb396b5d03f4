import { ref, watch } from 'vue'
import { useAction } from '@/composables'
import { replace, usePage } from '@/navigation'
import type { PaymentChoice, Purchase } from '@/services/purchase'
import { formatCentsShort } from '@/utils/prices'
import { EXAM_PAGE } from '../routes'
import { cancelExpiredOrder } from './cancelExpiredOrder'
import { useExamPurchase } from './useExamPurchase'
import { useOrderCreation } from './useOrderCreation'
import type { RegistrationForm } from './useRegistrationForm'

/**
 * Registers for an exam. When the form is complete, the user reads the agreement and then pays. The order is only
 * created when the user confirms the payment.
 */
export function useRegistrationPurchase(form: RegistrationForm) {
  const { certExamId } = usePage().query
  const createOrder = useOrderCreation(form)
  /**
   * Whether the user has accepted the agreement for the next order. This becomes false when the order is created, or
   * when the user closes the pay sheet. It stays true if the upload or the order fails, so that the user can try again
   * at once.
   */
  let hasAgreed = false
  let hasCreatedOrder = false

  async function createOrderToPay(payment: PaymentChoice) {
    const order = await createOrder(payment)
    // `null`: the server has created no order. `userInformed`: the user has to pay on the order's own page, which opens.
    const canPayHere = order !== null && order !== 'userInformed'
    if (canPayHere) {
      hasCreatedOrder = true
      hasAgreed = false
    }
    return order
  }
  const { purchase, openPaySheet } = useExamPurchase({
    getExamId: () => certExamId,
    getOrderToPay: createOrderToPay,
  })
  onPaySheetCanceled(purchase, () => {
    hasAgreed = false
  })

  const isAgreementOpen = ref(false)
  /** Opens what comes next: the agreement, the pay sheet, or the page of the order that this form has created. */
  const continueToPayment = useAction(async () => {
    if (!form.validate()) return
    if (hasCreatedOrder) {
      // The user has returned from the payment without paying. The server accepts no other order until this one is paid
      // or canceled, so later changes to the form don't count.
      // If it has expired, it is canceled here, and the form creates a new one.
      const { hasPayableOrder } = await cancelExpiredOrder()
      if (hasPayableOrder) {
        void replace(EXAM_PAGE.order)
        return
      }
    }
    if (!hasAgreed) {
      isAgreementOpen.value = true
      return
    }
    // Not awaited, because the purchase has its own lock and shows its own errors.
    void openPaySheet(formatCentsShort(form.items.prices.value.total))
  })

  function acceptAgreement() {
    isAgreementOpen.value = false
    hasAgreed = true
    void continueToPayment()
  }

  return { purchase, isAgreementOpen, continueToPayment, acceptAgreement }
}

/** Runs `callback` when the user closes the pay sheet without confirming the payment. */
function onPaySheetCanceled(purchase: Purchase, callback: () => void) {
  watch(
    () => purchase.sheetOffer,
    (sheetOffer) => {
      // The sheet also closes when the user confirms the payment, but then the purchase is locked at this moment.
      const wasCanceled = !sheetOffer && !purchase.isLocked
      if (wasCanceled) callback()
    },
    { flush: 'sync' }, // Later, `isLocked` may have changed again.
  )
}
