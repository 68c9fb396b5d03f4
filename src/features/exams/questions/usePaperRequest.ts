import { computed, reactive, watch } from 'vue'
import { practiceCertExamGetPaper } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { EXAM_MODE, PAPER_STATE } from '@/apis/records/exams'
import { usePageTimeout, useRequest } from '@/composables'
import { replace, usePage } from '@/navigation'
import { parsePaperMode } from '../entry'
import { EXAM_PAGE } from '../routes'
import { parseQuestion } from './question'

/** Why there are no questions to answer. */
type PaperObstacle = 'finished' | 'notOpen' | 'noQuestions'

/**
 * Loads the paper of the exam that the page's query names. If the user has already finished the exam, the result opens.
 */
export function usePaperRequest() {
  const { type, backPage = 'mine', reStartExam = 0 } = usePage().query
  const runLater = usePageTimeout()

  const request = useRequest(async () => {
    const paper = requireData(await practiceCertExamGetPaper({ type: parsePaperMode(type), reStartExam }))
    const state = Number(paper.state ?? PAPER_STATE.NOT_OPEN)
    const serverQuestions = state === PAPER_STATE.ISSUED ? (paper.titleList ?? []) : []
    const questions = serverQuestions.map((question) => parseQuestion({ ...question, userAnswers: undefined }))
    return { state, questions: reactive(questions) }
  })
  const questions = computed(() => request.data.value?.questions ?? [])

  const obstacle = computed((): PaperObstacle | undefined => {
    const paper = request.data.value
    if (!paper || paper.questions.length) return undefined
    if (paper.state === PAPER_STATE.FINISHED) return 'finished'
    const isNotOpen = paper.state === PAPER_STATE.NOT_OPEN && Number(type) === EXAM_MODE.FORMAL
    return isNotOpen ? 'notOpen' : 'noQuestions'
  })
  watch(obstacle, () => {
    if (obstacle.value === 'finished') runLater(0, () => replace(EXAM_PAGE.result, { type, backPage }))
  })

  return { request, questions, obstacle }
}
