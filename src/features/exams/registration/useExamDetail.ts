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
import { assertLoggedIn, requirePhone } from '@/store/gate'
import { EXAM_PAGE } from '../routes'
import { getMainButton, hasChatGroup, isOnlineExam, isRegistered, toExamProduct } from './examStatus'
import { hasPayableOrder } from './payableOrder'
import { useExtraFieldsDraft } from './useExtraFieldsDraft'

/**
 * The detail page of an exam. Its main button leads to the user's next step, from the registration to the certificate.
 */
export function useExamDetail() {
  const page = usePage()
  const { id, promoteId, isShare = 0 } = page.query
  const request = useRequest(
    async () => {
      assertLoggedIn()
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
    // After a payment, the server may take a while to register the user. Until then, the flag of the payment must stay.
    const isPaymentUnprocessed = !hasRegistered && isOnlineExam(exam)
    if (isPaymentUnprocessed) return
    const wasJustPaid = takePaidFlag('exam', page)
    if (wasJustPaid && hasChatGroup(exam)) isGroupQrCodeOpen.value = true
    if (wasJustPaid || hasRegistered) formDraft.clear()
  }
  onShow(reload)
  onPaid(reload)

  async function register({ activityType }: CertExamDetail) {
    if (!requirePhone()) return
    const { orderCode } = requireData(await examRegistrationPreCheck({ certExamId: id }))
    const mustPayFirst = Boolean(orderCode) && (await hasPayableOrder())
    const hasLeftPage = topPage.value !== page
    if (hasLeftPage) return
    if (mustPayFirst) await push(EXAM_PAGE.order)
    else await push(EXAM_PAGE.form, { certExamId: id, activityType, promoteId, isShare })
  }

  const ACTIONS = {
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
  /** Handles a tap on the main button. */
  const pressMainButton = useAction(async () => {
    const { action } = mainButton.value
    const exam = await request.getLatestData()
    // After a return to the page, the button may have changed since the tap.
    if (action && mainButton.value.action === action) await ACTIONS[action](exam)
  })

  return { id, request, isGroupQrCodeOpen, mainButton, pressMainButton }
}
