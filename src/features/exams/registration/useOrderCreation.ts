import { registerForExam } from '@/apis/certificate'
import type { Fields } from '@/apis/http'
import { ORDER_OUTCOME, type CertExamOrder } from '@/apis/records/exams'
import { useCancelableTask, useLoadingOverlay, useRunWhenOnTop } from '@/composables'
import { replace, usePage } from '@/navigation'
import { isPriceAccepted, type CreatedOrder, type PaymentChoice } from '@/services/purchase'
import { EXAM_PAGE } from '../routes'
import { cancelOrderIfExpired } from './cancelOrderIfExpired'
import type { RegistrationForm } from './useRegistrationForm'

/**
 * Returns a function that uploads the photos of the registration form, and creates an order from the form. If the user
 * can't pay for it in the form's pay sheet, the page of the unpaid order opens.
 */
export function useOrderCreation(form: RegistrationForm, { onOrderCreated }: { onOrderCreated(): void }) {
  const { promoteId = '', isShare } = usePage().query
  /** The user whose shared link has led to the exam. Empty without such a link. */
  const sharerId = isShare === '1' ? promoteId : ''
  const showOverlay = useLoadingOverlay()
  const runWhenPageIsOnTop = useRunWhenOnTop()
  const runUpload = useCancelableTask('上传')

  const openOrderPage = () => runWhenPageIsOnTop(() => replace(EXAM_PAGE.order))

  async function createOrder({ amount: acceptedPrice }: PaymentChoice): Promise<CreatedOrder> {
    const fields = await runUpload(form.uploadAndSerialize)
    const hideOverlay = showOverlay('提交中...')
    const order = await sendOrder({ ...fields, promoteId: sharerId }).finally(hideOverlay)

    if (isBlockedByUnpaidOrder(order)) {
      openOrderPage()
      return 'userInformed'
    }
    if (!order?.orderCode) return null
    onOrderCreated()
    if (!isPriceAccepted(acceptedPrice, order.totalPrice)) {
      openOrderPage() // There the user sees the higher price before paying.
      return 'userInformed'
    }
    return { orderNo: order.orderCode, orderId: order.orderId, amount: order.totalPrice }
  }
  return createOrder
}

const isBlockedByUnpaidOrder = (response: CertExamOrder | null) =>
  Number(response?.userOrder) === ORDER_OUTCOME.HAS_UNPAID_ORDER

/** Creates the order. If an expired order is in the way, cancels that one first and tries again. */
async function sendOrder(fields: Fields): Promise<CertExamOrder | null> {
  const response = await registerForExam(fields)
  if (!isBlockedByUnpaidOrder(response)) return response
  const { hasPayableOrder } = await cancelOrderIfExpired()
  if (hasPayableOrder) return response // It says that there is an unpaid order.
  return registerForExam(fields)
}
