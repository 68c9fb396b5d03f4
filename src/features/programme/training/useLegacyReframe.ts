import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getZarvicLearningOverview, saveHomework } from '@/apis/programme'
import { useDraft, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { currentStudentId } from '@/store/currentClass'
import { isLoggedIn } from '@/store/session'
import { getProgrammeErrorCode } from '../errors'
import { explainDeniedPeriod } from '../errorState'
import {
  findHomeworkRecord,
  getHomeworkFields,
  openSubmittedHomework,
  wasHomeworkReceived,
} from '../homework/ownHomework'
import type { ZarvicRouteScope } from '../lookup'
import { leaveProgrammePage, getRecordRoute, openLoginIfRequired } from '../routes'
import { parseId, parseIds } from '../values'
import { formatHomework, STEPS } from './steps'

const INVALID_LINK_MESSAGE = '训练入口无效，请返回后重新进入'
const LEAVE_DELAY_MS = 800

/**
 * The older form of the reframe exercise (转念训练), in which students write about a situation of their own: its draft and
 * its submission. The server stores it as homework, and accepts it only once.
 *
 * If the link to the page is invalid, the form is shown as well, but can't be submitted.
 */
export function useLegacyReframe(page: Page) {
  const ids = parseIds(page.query, 'activityId', 'contentId', 'resourceId', 'scheduleId')
  if (!ids) toast(INVALID_LINK_MESSAGE)
  const { isFormHidden } = useRedirectToSubmittedForm(page, ids)

  const getDraftKey = () => (ids ? `reframe:${ids.activityId}:${ids.contentId}` : undefined)
  const { content: answers, markSaved, isStorageFull } = useDraft(getDraftKey, () => STEPS.map(() => ''))
  const isSubmitted = ref(false)
  const runLater = usePageTimeout()

  const sendForm = useSubmission({
    isSafeToResend: true, // The server rejects a second submission.
    draft: {
      getKey: getDraftKey,
      // The form goes on showing the answers after the submission, so this doesn't clear it.
      removeSent: (sentAnswers: string[]) => markSaved(sentAnswers),
    },
    send: async (sentAnswers, signal) => sendAnswers(await loadScope(ids), sentAnswers, signal),
    lostResponseCheck: {
      wasReceived: async (sentAnswers) => wasHomeworkReceived(await loadScope(ids), formatHomework(sentAnswers)),
    },
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      const reason = explainDeniedPeriod(getProgrammeErrorCode(rejection))
      if (reason) {
        toast(reason)
        return
      }
      // The student may have submitted the form on another phone before. The user has already seen the server's
      // message, so nothing more is shown if the connection is lost now.
      const scope = await loadScope(ids).catch(() => undefined)
      if (scope) await openSubmittedHomework(scope, page)
    },
    onSuccess() {
      isSubmitted.value = true
      toast('训练结果已提交')
      runLater(LEAVE_DELAY_MS, leaveProgrammePage)
    },
  })

  async function submit() {
    const emptyIndex = answers.value.findIndex((answer) => !answer.trim())
    if (emptyIndex >= 0) return toast(`请完成“${STEPS[emptyIndex].title}”`)
    if (!ids) return toast(INVALID_LINK_MESSAGE)
    await sendForm([...answers.value])
  }

  return { answers, isSubmitted, isFormHidden, isStorageFull, isSubmitting: sendForm.isLocked, submit }
}

type QueryIds = Pick<ZarvicRouteScope, 'activityId' | 'contentId' | 'resourceId' | 'scheduleId'>

/**
 * Adds the student's id, which the query doesn't contain. The overview of the period has the right one. The id that the
 * phone has stored may belong to another period, so it is only used if the overview has none.
 *
 * The result isn't kept, because another user may log in before the next request.
 */
async function loadScope(ids: QueryIds | null): Promise<ZarvicRouteScope> {
  if (!ids) throw new RequestError(INVALID_LINK_MESSAGE)
  const overview = await getZarvicLearningOverview({ activityId: ids.activityId })
  const studentId = parseId(overview?.studentId) || parseId(currentStudentId.get())
  if (!studentId) throw new RequestError(INVALID_LINK_MESSAGE)
  return { ...ids, studentId, resourceType: 'REFRAME_TRAINING' }
}

/**
 * Replaces the page with the record of the student's submission, if they have already submitted the form. While another
 * page covers the form, the replacement waits. The form has to stay hidden until the student can fill it in. If the
 * request fails, the form is shown.
 */
function useRedirectToSubmittedForm(page: Page, ids: QueryIds | null) {
  const { data, isFetching } = useRequest(
    // `useRequest` treats a response without data as an error, so a missing record needs an object around it.
    async () => ({ record: await findHomeworkRecord(await loadScope(ids)) }),
    { immediate: ids !== null && isLoggedIn() },
  )
  const submittedRecord = computed(() => data.value?.record)
  watch([submittedRecord, topPage], ([record, pageOnTop]) => {
    if (record && pageOnTop === page) void replace(getRecordRoute(record))
  })
  return { isFormHidden: computed(() => isFetching.value || submittedRecord.value !== undefined) }
}

async function sendAnswers(scope: ZarvicRouteScope, answers: string[], signal: AbortSignal) {
  const response = await saveHomework(
    {
      ...getHomeworkFields(scope),
      activityId: scope.activityId,
      content: formatHomework(answers),
      postRight: 0, // Doesn't publish the homework in the learning circle.
    },
    { signal },
  )
  // The response has the code for success even if the server rejects the text because of sensitive words. Only then
  // does it have a `message`, which contains the reason.
  if (response?.message) {
    throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS })
  }
}
