import { computed, reactive, ref, watch } from 'vue'
import { practiceCertExamGetPaper, practiceCertSubmitExamPaper, practiceCertUserExamResult } from '@/apis/certificate'
import { isRejection, requireData } from '@/apis/http'
import { EXAM_MODE, PAPER_STATE } from '@/apis/records/exams'
import { debounce, useSubmission, usePageTimeout, useRequest, useJustChanged } from '@/composables'
import { replace, usePage } from '@/navigation'
import { parsePaperMode } from '../entry'
import { EXAM_PAGE } from '../routes'
import {
  CHOICE_DELAY_MS,
  chooseLetter,
  getChosenOptions,
  getPaperButton,
  isMultipleChoice,
  parseQuestion,
} from './question'

/**
 * A mock or formal exam. The paper is loaded as a whole, answered question by question without a way back, and submitted as a
 * whole.
 */
export function usePaper() {
  const { type, backPage = 'mine', reStartExam = 0 } = usePage().query
  const isFormal = Number(type) === EXAM_MODE.FORMAL
  const isRetake = Boolean(Number(reStartExam))
  const runLater = usePageTimeout()

  const request = useRequest(async () => {
    const paper = requireData(await practiceCertExamGetPaper({ type: parsePaperMode(type), reStartExam }))
    const state = Number(paper.state ?? PAPER_STATE.NOT_OPEN)
    const serverQuestions = state === PAPER_STATE.ISSUED ? (paper.titleList ?? []) : []
    const questions = serverQuestions.map((question) => parseQuestion({ ...question, userAnswers: undefined }))
    return { state, questions: reactive(questions) }
  })
  const state = computed(() => request.data.value?.state)
  const isFinished = computed(() => state.value === PAPER_STATE.FINISHED)
  const isNotOpen = computed(() => isFormal && state.value === PAPER_STATE.NOT_OPEN)
  watch(isFinished, () => runLater(0, () => replace(EXAM_PAGE.result, { type, backPage })))

  const questions = computed(() => request.data.value?.questions ?? [])
  /** The number of the current question, counted from 1. */
  const position = ref(1)
  const question = computed(() => questions.value.at(position.value - 1))
  const isLast = computed(() => position.value === questions.value.length)
  /** The user has confirmed the last question, if that is a multiple choice. After a failed submission it starts over. */
  const isConfirmed = ref(false)
  /** The answer to the last question can't be changed any more, even if it has to be confirmed again. */
  const isAnswerFinal = ref(false)

  async function loadResult() {
    try {
      return await practiceCertUserExamResult({ type }, { ignoreToast: true })
    } catch (error) {
      if (isRejection(error)) return null // The server has no result yet.
      throw error
    }
  }

  /** After a retake, the server's result may still be that of the paper before. Then its wrong answers tell. */
  async function hasResultOfThisPaper(): Promise<boolean | 'unknown'> {
    const result = await loadResult()
    if (!result) return false
    // Nobody can retake a formal exam after passing it, so this can't be an earlier result.
    if (result.status && isFormal) return true
    const wrongQuestions = (result.userExamQuestionList ?? []).map(parseQuestion)
    if (!wrongQuestions.length) return isRetake ? 'unknown' : true
    const choices = new Map(questions.value.map(({ id, chosenLetters }) => [id, chosenLetters.join()]))
    return wrongQuestions.every(({ id, chosenLetters }) => choices.get(id) === chosenLetters.join())
  }

  const sendPaper = useSubmission({
    lockAfterSuccess: true,
    isUnique: true,
    send: (answers: string, signal) =>
      practiceCertSubmitExamPaper({ type: Number(type), userSubmitExamList: answers }, { signal }),
    receiptCheck: { wasReceived: hasResultOfThisPaper },
    onSuccess: () => runLater(50, () => replace(EXAM_PAGE.result, { type, backPage, fromPage: 'exam' })),
  })
  watch(sendPaper.isRunning, (isRunning) => {
    if (!isRunning) isConfirmed.value = false
  })
  async function submitPaper() {
    const answers = questions.value.map((answered) => ({
      questionTitleId: answered.id,
      userAnswers: getChosenOptions(answered),
    }))
    await sendPaper(JSON.stringify(answers))
  }

  const hasJustChanged = useJustChanged(() => [question.value, isConfirmed.value])
  const isLocked = computed(() => hasJustChanged.value || isAnswerFinal.value || sendPaper.isRunning.value)
  const button = computed(() => {
    if (!question.value) return undefined
    return getPaperButton(question.value, { isConfirmed: isConfirmed.value, isLast: isLast.value })
  })
  function openNextQuestion() {
    position.value++
  }
  const openNextQuestionSoon = debounce(openNextQuestion, CHOICE_DELAY_MS)

  function choose(letter: string) {
    if (!question.value || isLocked.value) return
    question.value.chosenLetters = chooseLetter(question.value, letter)
    if (!isMultipleChoice(question.value) && !isLast.value) openNextQuestionSoon()
  }

  /** For a tap on the button. */
  function proceed() {
    if (!button.value || hasJustChanged.value) return
    if (button.value.isFinal) {
      void submitPaper()
    } else if (isLast.value) {
      isConfirmed.value = true
      isAnswerFinal.value = true
    } else {
      openNextQuestion()
    }
  }

  return {
    request,
    isFinished,
    isNotOpen,
    position,
    question,
    hasJustChanged,
    isLocked,
    isSubmitting: sendPaper.isRunning,
    button,
    choose,
    proceed,
  }
}
