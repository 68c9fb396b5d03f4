import { computed, ref } from 'vue'
import { examRegistrationDetail, examRegistrationPreCheck } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { EXAM_MODE, type CertExamDetail } from '@/apis/records/exams'
import { useAction, useRequest } from '@/composables'
import { onShow, push, topPage, usePage } from '@/navigation'
import {
  CONFIRMING_DO_NOT_PAY_AGAIN,
  isProductAwaitingConfirmation,
  markPaymentConfirmed,
  onPaid,
  takePaidFlag,
} from '@/services/purchase'
import { requireLoginOrThrow, requirePhone } from '@/store/gate'
import { EXAM_PAGE } from '../routes'
import { cancelExpiredOrder } from './cancelExpiredOrder'
import { canJoinChatGroup, getMainButton, isOnlineExam, isRegistered } from './examStatus'
import { toExamProduct } from './useExamPurchase'
import { useExtraFieldsDraft } from './useExtraFieldsDraft'

/**
 * The detail page of an exam. Its main button leads to the user's next step, from the registration to the certificate.
 */
export function useExamDetail() {
  const page = usePage()
  const { id, promoteId, isShare = 0 } = page.query
  const request = useRequest(
    async () => {
      requireLoginOrThrow()
      return examRegistrationDetail({ certExamId: id })
    },
    { immediate: false }, // `onShow` loads the exam.
  )
  const isGroupQrCodeOpen = ref(false)
  const formDraft = useExtraFieldsDraft(id)

  async function reload() {
    const exam = await request.reload()
    if (!exam) return
    const hasRegistered = isRegistered(exam)
    if (hasRegistered) markPaymentConfirmed(toExamProduct(id))
    // After a payment for the online exam, the server may take a while to register the user. Until then, the paid flag
    // has to stay for the next reload. Other exams may stay open after a payment, because their items are sold one by
    // one.
    if (isOnlineExam(exam) && !hasRegistered) return

    const wasJustPaid = takePaidFlag('exam', page) // Removes the flag, so the QR code opens only once.
    if (wasJustPaid && canJoinChatGroup(exam)) isGroupQrCodeOpen.value = true
    if (wasJustPaid || hasRegistered) formDraft.clear() // The registration is complete.
  }
  onShow(reload)
  onPaid(reload)

  async function register({ activityType }: CertExamDetail) {
    if (!requirePhone()) return
    const { orderCode: unpaidOrderNo } = requireData(await examRegistrationPreCheck({ certExamId: id }))
    const { hasPayableOrder } = unpaidOrderNo ? await cancelExpiredOrder() : { hasPayableOrder: false }
    const hasLeftPage = topPage.value !== page
    if (hasLeftPage) return
    if (hasPayableOrder) await push(EXAM_PAGE.order)
    else await push(EXAM_PAGE.form, { certExamId: id, activityType, promoteId, isShare })
  }

  const mainButtonActions = {
    register,
    openGuide: () => push(EXAM_PAGE.guide, { id }),
    openResult: () => push(EXAM_PAGE.result, { type: EXAM_MODE.FORMAL }),
    openCertificate: () => push(EXAM_PAGE.certificate),
  }
  const mainButton = computed(() => {
    const button = getMainButton(request.data.value ?? {})
    const isPaymentUnconfirmed = button.action === 'register' && isProductAwaitingConfirmation(toExamProduct(id))
    return isPaymentUnconfirmed ? { text: CONFIRMING_DO_NOT_PAY_AGAIN } : button
  })
  const pressMainButton = useAction(async () => {
    const { action: tappedAction } = mainButton.value
    const exam = await request.getLatestData()
    // The exam reloads when the user returns to the page. If that changes the button, the tap is ignored.
    const isSameButton = mainButton.value.action === tappedAction
    if (tappedAction && isSameButton) await mainButtonActions[tappedAction](exam)
  })

  return { id, request, isGroupQrCodeOpen, mainButton, pressMainButton }
}
