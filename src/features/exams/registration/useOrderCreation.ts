import { examRegistrationOrder } from '@/apis/certificate'
import type { Fields } from '@/apis/http'
import type { CertExamOrder } from '@/apis/records/exams'
import { useCancelableTask, useLoadingOverlay, useRunWhenOnTop } from '@/composables'
import { replace, usePage } from '@/navigation'
import { isPriceAccepted, type Order, type PaymentChoice } from '@/services/purchase'
import { EXAM_PAGE } from '../routes'
import { cancelExpiredOrder } from './cancelExpiredOrder'
import type { RegistrationForm } from './useRegistrationForm'

/** The `userOrder` of a response if the user already has an unpaid order, so that the server has created no new one. */
const HAS_UNPAID_ORDER = 1
const isBlockedByUnpaidOrder = (response: CertExamOrder | null) => Number(response?.userOrder) === HAS_UNPAID_ORDER

/** Returns a function that uploads the photos of the registration form, and creates an order from the form. */
export function useOrderCreation(form: RegistrationForm) {
  const { promoteId = '', isShare } = usePage().query
  /** The user whose shared link has led to the exam. Empty without such a link. */
  const sharerId = isShare === '1' ? promoteId : ''
  const showOverlay = useLoadingOverlay()
  const runWhenOnTop = useRunWhenOnTop()
  const runUpload = useCancelableTask('上传')

  /** The order's own page shows its price, and lets the user pay. */
  function openOrderPage() {
    runWhenOnTop(() => replace(EXAM_PAGE.order))
    return 'userInformed' as const
  }

  /** Resolves with `null` if the server has created no order, and with `'userInformed'` if the order's page opens. */
  return async ({ amount }: PaymentChoice): Promise<Order | 'userInformed' | null> => {
    const fields = await runUpload(form.uploadAndSerialize)
    const hideOverlay = showOverlay('提交中...')
    const order = await sendOrder({ ...fields, promoteId: sharerId }).finally(hideOverlay)

    if (isBlockedByUnpaidOrder(order)) return openOrderPage()
    if (!order?.orderCode) return null
    if (!isPriceAccepted(amount, order.totalPrice)) return openOrderPage()
    return { orderNo: order.orderCode, orderId: order.orderId, amount: order.totalPrice }
  }
}

/** Creates the order. If an expired order prevents that, cancels the expired one and tries again. */
async function sendOrder(fields: Fields): Promise<CertExamOrder | null> {
  const response = await examRegistrationOrder(fields)
  if (!isBlockedByUnpaidOrder(response)) return response
  const { hasPayableOrder } = await cancelExpiredOrder()
  return hasPayableOrder ? response : examRegistrationOrder(fields)
}
