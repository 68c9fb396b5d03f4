import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getZarvicLearningOverview, saveHomework } from '@/apis/programme'
import { useDraft, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { currentStudentId } from '@/store/currentClass'
import { isLoggedIn } from '@/store/session'
import { describePeriodError, getErrorCode } from '../errors'
import { findHomeworkRecord, homeworkParams, openSubmittedHomework, wasHomeworkReceived } from '../homework/ownHomework'
import type { ZarvicRouteScope } from '../lookup'
import { backFromZarvic, getRecordRoute, openLoginIfRequired } from '../routes'
import { parseId, parseIds } from '../values'
import { formatHomework, STEPS } from './steps'

const INVALID_ENTRY = '训练入口无效，请返回后重新进入'
const LEAVE_DELAY_MS = 800

/** The older reframe form: its draft and its submission. The server stores it as homework. */
export function useLegacyReframe(page: Page) {
  const ids = parseIds(page.query, 'activityId', 'contentId', 'resourceId', 'scheduleId')
  if (!ids) toast(INVALID_ENTRY)
  const isLoading = useEarlierSubmission(page, ids)

  const getDraftKey = () => (ids ? `reframe:${ids.activityId}:${ids.contentId}` : undefined)
  const draft = useDraft(getDraftKey, () => STEPS.map(() => ''))
  const answers = draft.content
  const isSubmitted = ref(false)
  const runLater = usePageTimeout()

  const submission = useSubmission({
    isIdempotent: true, // The server rejects a second submission.
    draft: {
      getKey: getDraftKey,
      // The form goes on showing the answers after the submission, so it isn't cleared.
      removeSent: (sentAnswers: string[]) => draft.markSaved(sentAnswers),
    },
    send: async (sentAnswers, signal) => sendAnswers(await loadScope(ids!), sentAnswers, signal),
    lostResponseCheck: {
      wasReceived: async (sentAnswers) => wasHomeworkReceived(await loadScope(ids!), formatHomework(sentAnswers)),
    },
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      const periodError = describePeriodError(getErrorCode(rejection), '')
      // The reason may be that the student has already submitted the form on another phone.
      if (!periodError) return openSubmittedHomework(await loadScope(ids!))
      rejection.isSilent = true
      toast(periodError.description)
    },
    onSuccess() {
      isSubmitted.value = true
      toast('训练结果已提交')
      runLater(LEAVE_DELAY_MS, backFromZarvic)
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

type QueryIds = Pick<ZarvicRouteScope, 'activityId' | 'contentId' | 'resourceId' | 'scheduleId'>

/**
 * Asks the server for the student's id. The query doesn't contain the id, and the phone may have stored that of another
 * period.
 */
async function loadScope(ids: QueryIds): Promise<ZarvicRouteScope> {
  const overview = await getZarvicLearningOverview({ activityId: ids.activityId })
  const studentId = parseId(overview?.studentId) || parseId(currentStudentId.get())
  if (!studentId) throw new RequestError(INVALID_ENTRY)
  return { ...ids, studentId, resourceType: 'REFRAME_TRAINING' }
}

/**
 * Opens the record in place of the form if the student has submitted the form before. While another page covers the
 * form, this waits. Returns whether the form has to stay hidden. If the request fails, the student can fill in the form
 * all the same.
 */
function useEarlierSubmission(page: Page, ids: QueryIds | null) {
  const request = useRequest(async () => ({ record: await findHomeworkRecord(await loadScope(ids!)) }), {
    immediate: ids !== null && isLoggedIn(),
  })
  watch([request.data, topPage], ([response, pageOnTop]) => {
    if (response?.record && pageOnTop === page) void replace(getRecordRoute(response.record))
  })
  return computed(() => request.isFetching.value || request.data.value?.record !== undefined)
}

async function sendAnswers(scope: ZarvicRouteScope, answers: string[], signal: AbortSignal) {
  const response = await saveHomework(
    {
      ...homeworkParams(scope),
      activityId: scope.activityId,
      content: formatHomework(answers),
      /** Doesn't publish the homework in the learning circle. */
      postRight: 0,
    },
    { signal },
  )
  // The response has the code for success even if the server rejects the text. Then `message` contains the reason.
  if (!response?.message) return
  throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS })
}
