import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getZarvicLearningOverview, saveHomework } from '@/apis/practice'
import { useDraft, useSubmission, usePageTimeout, useRequest } from '@/composables'
import { replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { currentStudentId } from '@/store/currentClass'
import { isLoggedIn } from '@/store/session'
import { describePeriodError, getErrorCode } from '../errors'
import { findHomeworkRecord, homeworkParams, openSubmittedHomework, wasHomeworkReceived } from '../homework/ownHomework'
import { backFromZarvic, getRecordRoute, openLoginIfRequired } from '../routes'
import { parseId, parseIds } from '../values'
import { formatHomework, STEPS } from './steps'

const INVALID_ENTRY = '训练入口无效，请返回后重新进入'

/** The older reframe form: its draft, and its submission as a homework. */
export function useLegacyReframe(page: Page) {
  const ids = parseIds(page.query, 'activityId', 'contentId', 'resourceId', 'scheduleId')
  const getDraftKey = () => (ids ? `reframe:${ids.activityId}:${ids.contentId}` : undefined)
  const draft = useDraft(getDraftKey, () => STEPS.map(() => ''))
  const answers = draft.value
  const isSubmitted = ref(false)
  const runLater = usePageTimeout()
  if (!ids) toast(INVALID_ENTRY)

  /**
   * The query doesn't name the student, and the stored id may be that of another period, so the server is asked first.
   */
  async function loadScope() {
    const overview = await getZarvicLearningOverview({ activityId: ids!.activityId })
    const studentId = parseId(overview?.studentId) || parseId(currentStudentId.get())
    if (!studentId) throw new RequestError(INVALID_ENTRY)
    return { ...ids!, studentId, resourceType: 'REFRAME_TRAINING' as const }
  }

  // If the form has been submitted before, its record opens in place of this page, but not while another page covers
  // this one.
  const earlierRequest = useRequest(async () => ({ record: await findHomeworkRecord(await loadScope()) }), {
    immediate: Boolean(ids) && isLoggedIn(),
  })
  watch([earlierRequest.data, topPage], ([earlier, pageOnTop]) => {
    if (earlier?.record && pageOnTop === page) void replace(getRecordRoute(earlier.record))
  })
  /** If the request fails, the user can fill in the form all the same. */
  const isLoading = computed(() => Boolean(earlierRequest.isFetching.value || earlierRequest.data.value?.record))

  const submission = useSubmission({
    isUnique: true,
    draft: { getKey: getDraftKey, removeSent: (sentAnswers: string[]) => draft.markSaved(sentAnswers) },
    async send(sentAnswers, signal) {
      const scope = await loadScope()
      const fields = {
        ...homeworkParams(scope),
        activityId: scope.activityId,
        content: formatHomework(sentAnswers),
        postRight: 0,
      }
      const response = await saveHomework(fields, { signal })
      // The server accepts the request, but puts the reason why it rejects the text into `message`.
      if (response?.message)
        throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS })
    },
    receiptCheck: {
      wasReceived: async (sentAnswers) => wasHomeworkReceived(await loadScope(), formatHomework(sentAnswers)),
    },
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      const periodError = describePeriodError(getErrorCode(rejection), '')
      if (!periodError) return openSubmittedHomework(await loadScope())
      rejection.isSilent = true
      toast(periodError.description)
    },
    onSuccess() {
      isSubmitted.value = true
      toast('训练结果已提交')
      runLater(800, backFromZarvic)
    },
  })

  async function submit() {
    const emptyIndex = answers.value.findIndex((answer) => !answer.trim())
    if (emptyIndex >= 0) return toast(`请完成“${STEPS[emptyIndex].title}”`)
    if (!ids) return toast(INVALID_ENTRY)
    await submission([...answers.value])
  }

  return {
    answers,
    isSubmitted,
    isLoading,
    isStorageFull: draft.isStorageFull,
    isSubmitting: submission.isRunning,
    submit,
  }
}
