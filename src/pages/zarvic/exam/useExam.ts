import { computed, ref } from 'vue'
import { requireData, type RequestError } from '@/apis/http'
import { getZarvicExamStatus, submitZarvicExam } from '@/apis/practice'
import { ACCESS_DENIED, AUTH_REQUIRED, getErrorCode, STORAGE_FULL_MESSAGE } from '@/features/programme/errors'
import { getZarvicLicense } from '@/features/programme/license'
import { backFromZarvic, openLoginIfRequired, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseIds } from '@/features/programme/values'
import { useDraft, useSubmission, useLeaveGuard, useRequest } from '@/composables'
import { onReturn, type Query } from '@/navigation'
import {
  addResult,
  createExamDraft,
  createSubmissionId,
  EXAM_ERROR_MESSAGES,
  isDraftOfPaper,
  loadExam,
  type ExamSubmission,
  type ZarvicExamView,
} from './paper'

/** With these codes the server accepts no more answers to the paper. The values are titles for the page. */
const OUTDATED_PAPER_TITLES: Record<string, string> = {
  ZV_EXAM_PAPER_SUBMITTED: '本次考试已提交',
  ZV_EXAM_PAPER_CHANGED: '试卷已更新',
}
const INCOMPLETE = 'ZV_EXAM_INCOMPLETE'

/** The final exam: its introduction, its questions and its result. */
export function useExam(query: Query) {
  const scope = parseIds(query, 'activityId', 'studentId')
  const leavePage = () => backFromZarvic(resolveZarvicTabRoute('mine', scope?.activityId))
  const goBack = useBackNavigation(leavePage)
  const draft = useDraft(() => (scope ? `exam:${scope.activityId}` : undefined), createExamDraft)
  const answers = draft.value

  const submitError = ref('')
  /** The student retakes the exam, so the page shows the paper instead of the latest result. */
  let isRetaking = false
  let loadedExam: ZarvicExamView | undefined
  /** The paper, if the student has started to answer it on this page. */
  function getStartedExam() {
    if (loadedExam?.phase !== 'intro' || !isDraftOfPaper(answers.value, loadedExam)) return undefined
    const hasAnswers = Object.values(answers.value.chosen).some((optionIds) => optionIds.length)
    return hasAnswers ? loadedExam : undefined
  }

  const licenseRequest = useRequest(() => getZarvicLicense(scope!.activityId), { immediate: false })
  const license = computed(() => {
    const { data, error } = licenseRequest
    const isOwnLicense = data.value?.studentId === scope?.studentId
    return !error.value && isOwnLicense ? data.value : undefined
  })

  const page = useProgrammePage({
    scope,
    async load(ids) {
      // The server may draw new questions for each request, so a started paper isn't loaded again, for example after a
      // login.
      loadedExam = getStartedExam() ?? (await loadExam(ids, isRetaking))
      const isDraftOutdated = loadedExam.canAttempt && !isDraftOfPaper(answers.value, loadedExam)
      if (isDraftOutdated) draft.clear()
      submitError.value = ''
      licenseRequest.reset()
      if (loadedExam.phase === 'result') void licenseRequest.reload()
      return loadedExam
    },
    invalidEntry: { title: '考试入口无效', description: '请从当前期次重新进入考试' },
    describeError(code) {
      if (code === AUTH_REQUIRED) return undefined
      return {
        state: code === ACCESS_DENIED ? 'forbidden' : 'error',
        title: OUTDATED_PAPER_TITLES[code] ?? '暂时无法加载考试',
        description: EXAM_ERROR_MESSAGES[code],
      }
    },
    leavePage,
  })
  const exam = page.data
  useLeaveGuard({
    title: '退出本次答题？',
    confirmText: '退出答题',
    getLossWarning: () => getStartedExam() && '本次尚未提交的答案不会保存。',
    leavePage() {
      draft.clear()
      return leavePage()
    },
  })
  onReturn(() => {
    if (exam.value?.phase === 'result') void licenseRequest.reload()
  })

  const sendSubmission = async (submission: ExamSubmission, signal?: AbortSignal) =>
    requireData(await submitZarvicExam({ ...scope, ...submission }, { signal }))
  const submission = useSubmission({
    isUnique: true,
    send: sendSubmission,
    // The server counts the same submission only once, so it can be sent again. The latest result may be from another
    // phone.
    receiptCheck: { wasReceived: async (content) => Boolean(await sendSubmission(content)) },
    onRejected: handleRejection,
    onSuccess(_, result) {
      isRetaking = false
      draft.clear()
      if (!result || !exam.value) return page.reload({ clear: true })
      exam.value = addResult(exam.value, result)
      void refreshPassedStatus()
      void licenseRequest.reload()
    },
  })

  function handleRejection(rejection: RequestError) {
    if (openLoginIfRequired(rejection)) return
    const code = getErrorCode(rejection)
    if (OUTDATED_PAPER_TITLES[code]) {
      isRetaking = false
      draft.clear()
      return page.showError(rejection)
    }
    // The student can change the answers again.
    if (code === INCOMPLETE) answers.value = { ...answers.value, submission: undefined }
    const isExplained = code === INCOMPLETE || code.startsWith('ZV_EXAM_REWARD_RULE_')
    const explanation = isExplained ? EXAM_ERROR_MESSAGES[code] : undefined
    submitError.value = explanation || '提交未能确认，已保留原作答。请重试原提交。'
  }

  /** The result doesn't say whether the student has passed before. */
  async function refreshPassedStatus() {
    const status = await getZarvicExamStatus(scope!).catch(() => null)
    if (status?.everPassed === true && exam.value) exam.value = { ...exam.value, everPassed: true }
  }

  async function submit(content: unknown[]) {
    submitError.value = ''
    const { paperVersion, submission: earlierSubmission } = answers.value
    // A retry has to send the same submission again.
    const examSubmission = earlierSubmission ?? {
      submissionId: createSubmissionId(),
      paperVersion,
      content: JSON.stringify(content),
    }
    answers.value = { ...answers.value, submission: examSubmission }
    await submission(examSubmission)
  }

  function retake() {
    isRetaking = true
    void page.reload({ clear: true })
  }

  return {
    scope,
    exam,
    pageState: page.pageState,
    runStateAction: page.runStateAction,
    license,
    answers,
    submit,
    isSubmitting: submission.isRunning,
    submitError: computed(() => submitError.value || (draft.isStorageFull.value ? STORAGE_FULL_MESSAGE : '')),
    retake,
    goBack,
  }
}
