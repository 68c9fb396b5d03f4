import { ref } from 'vue'
import { useAction, useHasUserLeft } from '@/composables'
import { replace, usePage } from '@/navigation'
import { formatCentsShort } from '@/utils/prices'
import { EXAM_PAGE } from '../routes'
import { cancelOrderIfExpired } from './cancelOrderIfExpired'
import { useExamPurchase } from './useExamPurchase'
import { useOrderCreation } from './useOrderCreation'
import type { RegistrationForm } from './useRegistrationForm'

/**
 * Registers for an exam. When the form is complete, the user reads the agreement and then pays. The order is only
 * created when the user confirms the payment.
 */
export function useRegistrationPurchase(form: RegistrationForm) {
  const hasUserLeft = useHasUserLeft()
  const { certExamId } = usePage().query
  /**
   * Whether the user has accepted the agreement. They have to do so for each order, and again after closing the pay
   * sheet. It stays accepted after a failed upload or order, so that the user can try again immediately.
   */
  let hasAgreed = false
  let hasCreatedOrder = false

  const createOrder = useOrderCreation(form, {
    onOrderCreated() {
      hasCreatedOrder = true
      hasAgreed = false
    },
  })
  const { purchase, openPaySheet } = useExamPurchase({
    getExamId: () => certExamId,
    getOrderToPay: createOrder,
    onSheetCanceled() {
      hasAgreed = false
    },
  })

  const isAgreementOpen = ref(false)
  /** Opens what comes next: the agreement, the pay sheet, or the page of the order that this form has created. */
  const continueToPayment = useAction(async () => {
    if (!form.validate()) return
    if (hasCreatedOrder) {
      // The user has returned from the payment without paying. The server accepts no other order until this one is paid
      // or canceled, so later changes to the form don't count. Only if it has expired, the form creates a new one.
      const { hasPayableOrder } = await cancelOrderIfExpired()
      if (hasUserLeft()) return
      if (hasPayableOrder) {
        void replace(EXAM_PAGE.order)
        return
      }
    }
    if (!hasAgreed) {
      isAgreementOpen.value = true
      return
    }
    const { total } = form.items.prices.value
    // Not awaited, because the purchase has its own lock and shows its own errors.
    void openPaySheet({ price: formatCentsShort(total) })
  })

  function acceptAgreement() {
    isAgreementOpen.value = false
    hasAgreed = true
    void continueToPayment()
  }

  return { purchase, isAgreementOpen, continueToPayment, acceptAgreement }
}
