import { computed } from 'vue'
import { getRegistrationForm } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { EXAM_MODE, type CertExamDetail } from '@/apis/records/exams'
import { useAction, useHasUserLeft, type RequestState } from '@/composables'
import { push, usePage } from '@/navigation'
import { CONFIRMING_DO_NOT_PAY_AGAIN, isProductAwaitingConfirmation } from '@/services/purchase'
import { requirePhone } from '@/store/gate'
import { EXAM_PAGE } from '../routes'
import { cancelOrderIfExpired } from './cancelOrderIfExpired'
import { getMainButton } from './examStatus'
import { createExamProduct } from './useExamPurchase'

/**
 * The main button on the detail page of an exam. It leads to the user's next step, from the registration to the
 * certificate.
 */
export function useMainButton(request: RequestState<CertExamDetail>) {
  const hasUserLeft = useHasUserLeft()
  const { id, promoteId, isShare = 0 } = usePage().query

  /** Opens the registration form, or the user's unpaid order if it can still be paid. */
  async function register({ activityType }: CertExamDetail) {
    if (!requirePhone()) return
    const { orderCode: unpaidOrderNo } = requireData(await getRegistrationForm({ certExamId: id }))
    let hasPayableOrder = false
    if (unpaidOrderNo) hasPayableOrder = (await cancelOrderIfExpired()).hasPayableOrder
    if (hasUserLeft()) return
    if (hasPayableOrder) await push(EXAM_PAGE.order)
    else await push(EXAM_PAGE.form, { certExamId: id, activityType, promoteId, isShare })
  }

  const actions = {
    register,
    openGuide: () => push(EXAM_PAGE.guide, { id }),
    openResult: () => push(EXAM_PAGE.result, { type: EXAM_MODE.FORMAL }),
    openCertificate: () => push(EXAM_PAGE.certificate),
  }
  const mainButton = computed(() => {
    const button = getMainButton(request.data.value ?? {})
    const isPaymentUnconfirmed = button.action === 'register' && isProductAwaitingConfirmation(createExamProduct(id))
    // Without an action, so that the user can't pay twice.
    return isPaymentUnconfirmed ? { text: CONFIRMING_DO_NOT_PAY_AGAIN } : button
  })
  const pressMainButton = useAction(async () => {
    const { action: tappedAction } = mainButton.value
    // The exam reloads when the user returns to the page. If that changes the button, the tap is ignored.
    const exam = await request.getLatestData()
    const isSameButton = mainButton.value.action === tappedAction
    if (tappedAction && isSameButton && !hasUserLeft()) await actions[tappedAction](exam)
  })

  return { mainButton, pressMainButton }
}
