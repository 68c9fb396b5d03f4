import { computed, reactive, watch } from 'vue'
import { practiceCertExamGetPaper } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { EXAM_MODE, PAPER_STATE } from '@/apis/records/exams'
import { useRunWhenOnTop, useRequest } from '@/composables'
import { replace, usePage } from '@/navigation'
import { parsePaperMode } from '../entry'
import { EXAM_PAGE } from '../routes'
import { parseQuestion } from './question'

type NoQuestionsReason =
  /** The user has already finished the exam. */
  | 'finished'
  /** The formal exam isn't open to the user yet. */
  | 'notOpen'
  /** The exam has no questions. The mock exam has no opening time, so there `NOT_OPEN` means the same. */
  | 'empty'

/**
 * Loads the exam paper for the current page, whose query says whether this is the mock exam or the formal exam. If the
 * user has already finished the exam, the result opens instead.
 */
export function usePaperRequest() {
  // `reStartExam` is 1 if the user takes the exam again.
  const { type, backPage = 'mine', reStartExam = 0 } = usePage().query
  const runWhenOnTop = useRunWhenOnTop()

  const request = useRequest(async () => {
    const mode = parsePaperMode(type)
    const paper = requireData(await practiceCertExamGetPaper({ type: mode, reStartExam }))
    // The server may leave out the state of an exam that isn't open.
    const state = Number(paper.state ?? PAPER_STATE.NOT_OPEN)
    const isIssued = state === PAPER_STATE.ISSUED
    const serverQuestions = (isIssued && paper.titleList) || []
    // Every exam starts without answers, even if the server still has those of an earlier attempt.
    const questions = serverQuestions.map((question) => parseQuestion({ ...question, userAnswers: undefined }))
    // Reactive, because `usePaper` stores the user's choice in the questions.
    return { mode, state, questions: reactive(questions) }
  })
  const questions = computed(() => request.data.value?.questions ?? [])

  const noQuestionsReason = computed((): NoQuestionsReason | undefined => {
    const paper = request.data.value
    if (!paper || paper.questions.length) return undefined
    if (paper.state === PAPER_STATE.FINISHED) return 'finished'
    const isFormalExamClosed = paper.mode === EXAM_MODE.FORMAL && paper.state === PAPER_STATE.NOT_OPEN
    return isFormalExamClosed ? 'notOpen' : 'empty'
  })
  watch(noQuestionsReason, (reason) => {
    if (reason !== 'finished') return
    runWhenOnTop(() => replace(EXAM_PAGE.result, { type, backPage }))
  })

  return { request, questions, noQuestionsReason }
}
