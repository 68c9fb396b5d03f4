import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getZarvicLearningOverview, saveHomework } from '@/apis/programme'
import { useDraft, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { currentStudentId } from '@/store/currentClass'
import { isLoggedIn } from '@/store/session'
import { getProgrammeErrorCode } from '../errors'
import { describePeriodError } from '../errorState'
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
  const isFormHidden = useEarlierSubmission(page, ids)

  const getDraftKey = () => (ids ? `reframe:${ids.activityId}:${ids.contentId}` : undefined)
  const { content: answers, markSaved, isStorageFull } = useDraft(getDraftKey, () => STEPS.map(() => ''))
  const isSubmitted = ref(false)
  const runLater = usePageTimeout()

  const sendForm = useSubmission({
    isIdempotent: true, // The server rejects a second submission.
    draft: {
      getKey: getDraftKey,
      // The form goes on showing the answers after the submission, so it isn't cleared.
      removeSent: (sentAnswers: string[]) => markSaved(sentAnswers),
    },
    send: async (sentAnswers, signal) => sendAnswers(await loadScope(ids), sentAnswers, signal),
    lostResponseCheck: {
      wasReceived: async (sentAnswers) => wasHomeworkReceived(await loadScope(ids), formatHomework(sentAnswers)),
    },
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      const periodError = describePeriodError(getProgrammeErrorCode(rejection), '')
      if (periodError) {
        toast(periodError.description)
        return
      }
      // The reason may be that the student has already submitted the form on another phone. If the connection is lost
      // now, the message about the rejection stays on screen.
      const scope = await loadScope(ids).catch(() => undefined)
      if (scope) await openSubmittedHomework(scope)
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
    await sendForm([...answers.value])
  }

  return { answers, isSubmitted, isFormHidden, isStorageFull, isSubmitting: sendForm.isRunning, submit }
}

type QueryIds = Pick<ZarvicRouteScope, 'activityId' | 'contentId' | 'resourceId' | 'scheduleId'>

/**
 * Adds the student's id, which the query doesn't contain. The overview of the period has the right one. The id that the
 * phone has stored may belong to another period, so it is only used if the overview has none.
 */
async function loadScope(ids: QueryIds | null): Promise<ZarvicRouteScope> {
  if (!ids) throw new RequestError(INVALID_ENTRY)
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
  const request = useRequest(
    // `useRequest` treats a response without data as an error, so a missing record needs an object around it.
    async () => ({ record: await findHomeworkRecord(await loadScope(ids)) }),
    { immediate: ids !== null && isLoggedIn() },
  )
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
      postRight: 0, // Doesn't publish the homework in the learning circle.
    },
    { signal },
  )
  // The response has the code for success even if the server rejects the text. Then `message` contains the reason.
  if (!response?.message) return
  throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS })
}
