import { getZarvicExamStatus } from '@/apis/programme'
import type { ZarvicExamResult } from '@/apis/records/achievements'
import { useDraft, useLeaveGuard } from '@/composables'
import { PERIOD_ACCESS_DENIED, AUTH_REQUIRED } from '@/features/programme/errors'
import { leaveProgrammePage, getTabRoute } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseIds } from '@/features/programme/values'
import type { Query } from '@/navigation'
import { canContinueDraft, createExamDraft, hasAnswers } from './draft'
import { EXAM_ERROR_MESSAGES, OUTDATED_PAPER_TITLES } from './examErrors'
import { addResult, loadExam, type ZarvicExamView } from './paper'

/** The final exam: loads the paper and the latest result, and keeps the student's answers. */
export function useExam(query: Query) {
  const scope = parseIds(query, 'activityId', 'studentId')
  const leaveExam = () => leaveProgrammePage(getTabRoute('mine', scope?.activityId))
  /**
   * Runs when the student taps a back button. Like the phone's back key, this first asks whether the student wants to
   * lose the answers.
   */
  const goBack = useBackNavigation(leaveExam)
  const draft = useDraft(() => (scope ? `exam:${scope.activityId}` : undefined), createExamDraft)
  const examDraft = draft.content

  /** Whether the student retakes the exam, so that the page shows the paper instead of the latest result. */
  let isRetaking = false
  /** The exam as it was last loaded. Unlike `exam`, it is still there while the page loads again or shows an error. */
  let loadedExam: ZarvicExamView | undefined
  /** Returns the loaded exam if the student has answered questions of its paper, but hasn't finished it yet. */
  function getStartedExam(): ZarvicExamView | undefined {
    if (loadedExam?.phase !== 'paper') return undefined
    const isStarted = hasAnswers(examDraft.value) && canContinueDraft(examDraft.value, loadedExam)
    return isStarted ? loadedExam : undefined
  }

  const page = useProgrammePage({
    scope,
    async load(ids) {
      // The server may draw new questions for each request. So a started paper is kept when the page loads again, for
      // example after a login.
      loadedExam = getStartedExam() ?? (await loadExam(ids, isRetaking))
      clearOutdatedDraft(loadedExam)
      return loadedExam
    },
    invalidEntry: { title: '考试入口无效', description: '请从当前期次重新进入考试' },
    describeError(code) {
      if (code === AUTH_REQUIRED) return undefined // The page shows its usual request to log in.
      return {
        state: code === PERIOD_ACCESS_DENIED ? 'forbidden' : 'error',
        title: OUTDATED_PAPER_TITLES[code] ?? '暂时无法加载考试',
        description: EXAM_ERROR_MESSAGES[code],
      }
    },
    leavePage: leaveExam,
  })
  const { data: exam, pageState, runStateAction } = page

  /**
   * Removes a draft that belongs to another paper. If there is no paper at the moment, the draft stays, because its
   * paper may be available again later.
   */
  function clearOutdatedDraft(newExam: ZarvicExamView) {
    const hasPaper = newExam.canAttempt
    if (hasPaper && !canContinueDraft(examDraft.value, newExam)) draft.clear()
  }

  useLeaveGuard({
    title: '退出本次答题？',
    confirmText: '退出答题',
    getLossWarning: () => (getStartedExam() ? '本次尚未提交的答案不会保存。' : undefined),
    leavePage() {
      draft.clear() // As the warning says. The draft only stays if the app closes without this question.
      return leaveExam()
    },
  })

  function retake() {
    isRetaking = true
    void page.reload({ clear: true })
  }

  /** Removes the answers. The next `load` then asks the server for the latest result, and for a new paper. */
  function closePaper() {
    isRetaking = false
    draft.clear()
  }

  /**
   * Removes the answers, and shows the result. Call this when the server has accepted the paper. The result is missing
   * if the response was lost.
   */
  async function finishPaper(result?: ZarvicExamResult) {
    closePaper()
    if (!result || !exam.value) {
      await page.reload({ clear: true })
      return
    }
    exam.value = addResult(exam.value, result)
    void refreshPassedStatus()
  }

  /** Asks the server whether the student has passed the exam, which may have happened on another phone. */
  async function refreshPassedStatus() {
    if (!scope) return
    const status = await getZarvicExamStatus(scope).catch(() => null)
    if (status?.everPassed === true && exam.value) exam.value = { ...exam.value, everPassed: true }
  }

  /**
   * Removes the answers, and shows the error. Call this when the server doesn't accept answers to the paper any more.
   */
  function discardPaper(error: unknown) {
    closePaper()
    page.showError(error)
  }

  return { scope, exam, pageState, runStateAction, draft, retake, finishPaper, discardPaper, goBack }
}
export type ExamState = ReturnType<typeof useExam>
