import { computed, ref } from 'vue'
import { examRegistrationDetail, examRegistrationPreCheck } from '@/apis/certificate'
import { required } from '@/apis/http'
import { EXAM_MODE, type CertExamDetail } from '@/apis/records/exams'
import { useAction, useRecord } from '@/habits'
import { onShow, push, topPage, usePage } from '@/navigation'
import { CONFIRMING, isConfirming, noteOwned, onPaid, takeMark } from '@/services/purchase'
import { needLogin, passPhone } from '@/store/gate'
import { EXAM_PAGE, examProduct } from '../places'
import { hasOpenOrder } from './openOrder'
import { hasGroup, isOnline, isRegistered, mainButton } from './standing'
import { useExtras } from './useExtras'

/** One exam as it stands for the member, read anew on every show. */
export function useExamDetail() {
  const page = usePage()
  const { id, promoteId, isShare = 0 } = page.query
  const record = useRecord(
    async () => {
      needLogin()
      return examRegistrationDetail({ certExamId: id })
    },
    { now: false },
  )
  const groupShown = ref(false)
  const form = useExtras(id)

  async function load() {
    const exam = await record.reload()
    if (!exam) return
    if (isRegistered(exam)) noteOwned(examProduct(id))
    // The mark of a payment waits until the server knows of the registration too.
    else if (isOnline(exam)) return
    const paid = takeMark('practicalClassPaySuccess', page)
    if (paid && hasGroup(exam)) groupShown.value = true
    if (paid || isRegistered(exam)) form.clear()
  }

  onShow(load)
  onPaid(load)

  async function register({ activityType }: CertExamDetail) {
    if (!passPhone()) return
    const { orderCode } = required(await examRegistrationPreCheck({ certExamId: id }))
    const waits = Boolean(orderCode) && (await hasOpenOrder())
    if (topPage.value !== page) return // the member has moved on meanwhile
    if (waits) await push(EXAM_PAGE.order)
    else await push(EXAM_PAGE.form, { certExamId: id, activityType, promoteId, isShare })
  }

  const STEPS = {
    register,
    guide: () => push(EXAM_PAGE.guide, { id }),
    result: () => push(EXAM_PAGE.result, { type: EXAM_MODE.FORMAL }),
    certificate: () => push(EXAM_PAGE.certificate),
  }
  const button = computed(() => {
    const offered = mainButton(record.data.value ?? {})
    return offered.does === 'register' && isConfirming(examProduct(id)) ? { text: CONFIRMING } : offered
  })
  const tap = useAction(async () => {
    const { does } = button.value
    const exam = await record.current()
    // A return may have brought another button than the one that was tapped.
    if (does && button.value.does === does) await STEPS[does](exam)
  })

  return { id, record, groupShown, button, tap }
}
