import { ref } from 'vue'
import { examRegistrationDetail } from '@/apis/certificate'
import type { CertExamDetail } from '@/apis/records/exams'
import { useRequest } from '@/composables'
import { onShow, usePage } from '@/navigation'
import { markPaymentConfirmed, onPaid, takePaidFlag } from '@/services/purchase'
import { requireLoginOrThrow } from '@/store/gate'
import { canJoinChatGroup, isOnlineExam, isRegistered } from './examStatus'
import { createExamProduct } from './useExamPurchase'
import { useExtraFieldsDraft } from './useExtraFieldsDraft'
import { useMainButton } from './useMainButton'

/** The detail page of an exam. After a payment, the QR code of the exam's chat group opens. */
export function useExamDetail() {
  const page = usePage()
  const { id } = page.query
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
    if (exam) completeRegistration(exam)
  }
  onShow(reload)
  onPaid(reload)

  /** Does what follows a payment, once the server has registered the user. */
  function completeRegistration(exam: CertExamDetail) {
    const hasRegistered = isRegistered(exam)
    if (hasRegistered) markPaymentConfirmed(createExamProduct(id))
    // After a payment for the online exam, the server may take a while to register the user. `takePaidFlag` removes the
    // flag that tells of the payment, so it has to wait until then. Other exams can't wait: they stay open until the
    // user has bought all of their items.
    if (isOnlineExam(exam) && !hasRegistered) return

    const wasJustPaid = takePaidFlag('exam', page)
    if (wasJustPaid && canJoinChatGroup(exam)) isGroupQrCodeOpen.value = true
    if (wasJustPaid || hasRegistered) formDraft.clear() // The user has submitted the form.
  }

  return { id, request, isGroupQrCodeOpen, ...useMainButton(request) }
}
