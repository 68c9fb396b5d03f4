import { computed, reactive, ref, watch } from 'vue'
import { practiceCertQuestionDetail, practiceCertQuestionList, practiceCertUserAnswer } from '@/apis/certificate'
import { createSilentError, getUnshownMessage, RequestError, requireData } from '@/apis/http'
import type { PracticeEntry } from '@/apis/records/exams'
import { debounce, useRequest, useJustChanged } from '@/composables'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import {
  CHOICE_DELAY_MS,
  chooseLetter,
  createUnreadableError,
  getChosenOptions,
  getPracticeButton,
  isMultipleChoice,
  parseQuestion,
  type Question,
} from './question'

export const BANK_CHANGED_MESSAGE = '题库变更，请重新开始题库练习'

interface PracticeStep {
  /** The question's place in the bank, counted from 1. */
  position: number
  question: Question
  /** Missing until the server has judged the answer. */
  verdict?: 'right' | 'wrong'
}

/** Practice with the questions of a bank. The server judges each answer at once, and stores it. */
export function usePractice() {
  const bank = reactive({
    id: 0,
    questionCount: 0,
    /** How each question was answered, by position. */
    entries: [] as PracticeEntry[],
    rightCount: 0,
    wrongCount: 0,
  })
  const hasBankChanged = ref(false)
  /** The questions whose answers the server is judging, by position. The user may answer another question meanwhile. */
  const stepsInJudgement = reactive(new Map<number, PracticeStep>())
  /** The position of the question that is loaded next. */
  let requestedPosition = 1
  /** Until the first question is loaded, each attempt loads the bank as well. */
  let hasStarted = false

  const request = useRequest(async () => {
    if (!hasStarted) await loadBank()
    const loadedStep = await loadStep(requestedPosition)
    hasStarted = true
    return loadedStep
  })
  const step = request.data
  watch(request.error, (error) => {
    if (error && step.value) toast(getUnshownMessage(error))
  })

  async function loadBank() {
    const response = requireData(await practiceCertQuestionList())
    bank.id = response.questionBankId ?? 0
    bank.questionCount = Number(response.count ?? 0)
    bank.entries = response.userExamQuestionList ?? []
    bank.rightCount = Number(response.rightCount ?? 0)
    bank.wrongCount = Number(response.wrongCount ?? 0)
    requestedPosition = Number(response.userAnswerIndex) || 1
    stepsInJudgement.clear()
  }

  async function loadStep(position: number): Promise<PracticeStep> {
    const response = requireData(await practiceCertQuestionDetail({ index: position, questionBankId: bank.id }))
    if (response.questionBankChange) return restartWithNewBank()
    const isAfterEnd = response.last
    // After the last question, practice begins again with the first one.
    if (isAfterEnd && position > 1) return loadStep(1)
    if (isAfterEnd) throw bank.questionCount ? createUnreadableError() : new RequestError('题库暂无题目')

    const stepInJudgement = stepsInJudgement.get(position)
    if (stepInJudgement) return stepInJudgement
    const { userAnswer, isRight } = bank.entries[position - 1] ?? {}
    const question = parseQuestion({ ...response, userAnswers: userAnswer })
    const isAnswered = question.chosenLetters.length > 0
    const verdict = isRight ? 'right' : 'wrong'
    return reactive<PracticeStep>({ position, question, verdict: isAnswered ? verdict : undefined })
  }

  /** The server has replaced the question bank. A dialog says so, over the question with which the user can go on. */
  async function restartWithNewBank(): Promise<PracticeStep> {
    hasBankChanged.value = true
    const oldBankId = bank.id
    await loadBank()
    if (bank.id === oldBankId) throw createSilentError(BANK_CHANGED_MESSAGE)
    step.value = undefined // The question belongs to the old bank.
    return loadStep(requestedPosition)
  }

  async function submitAnswer(answeredStep: PracticeStep) {
    const { position, question } = answeredStep
    if (stepsInJudgement.has(position)) return
    stepsInJudgement.set(position, answeredStep)
    /** False once the bank has changed. */
    const isStillValid = () => stepsInJudgement.get(position) === answeredStep
    const userAnswer = JSON.stringify(getChosenOptions(question))
    try {
      const { isRight } = requireData(await practiceCertUserAnswer({ questionId: question.id, userAnswer }))
      if (!isStillValid()) return
      answeredStep.verdict = isRight ? 'right' : 'wrong'
      updateEntry(position, { status: 1, isRight, userAnswer })
    } catch (error) {
      toast(getUnshownMessage(error))
    } finally {
      if (isStillValid()) stepsInJudgement.delete(position)
    }
  }
  const submitAnswerSoon = debounce(submitAnswer, CHOICE_DELAY_MS)

  /** Replaces the entry of a question, and corrects the numbers of right and wrong answers. */
  function updateEntry(position: number, newEntry: PracticeEntry) {
    changeCount(bank.entries[position - 1] ?? {}, -1)
    changeCount(newEntry, 1)
    bank.entries[position - 1] = newEntry
  }
  function changeCount({ status: isAnswered, isRight }: PracticeEntry, difference: number) {
    if (!isAnswered) return
    if (isRight) bank.rightCount += difference
    else bank.wrongCount += difference
  }

  // In a single choice, the button appears only with the verdict, so a tap on it is always meant.
  const hasJustChanged = useJustChanged(() => {
    const question = step.value?.question
    return [question, question && isMultipleChoice(question) && step.value?.verdict]
  })
  const isLocked = computed(() => {
    if (hasJustChanged.value || !step.value) return true
    return Boolean(step.value.verdict) || stepsInJudgement.has(step.value.position)
  })
  const button = computed(() => {
    if (!step.value) return undefined
    const { question, verdict, position } = step.value
    return getPracticeButton(question, { isJudged: Boolean(verdict), isLast: position >= bank.questionCount })
  })

  function choose(letter: string) {
    if (!step.value || isLocked.value) return
    const { question } = step.value
    question.chosenLetters = chooseLetter(question, letter)
    // After a failed request, a tap on the same option sends the answer again.
    if (!isMultipleChoice(question)) submitAnswerSoon(step.value)
  }

  /** For a tap on the button. */
  function proceed() {
    const currentStep = step.value
    if (!currentStep || hasJustChanged.value) return
    if (!currentStep.verdict) void submitAnswer(currentStep)
    else if (currentStep.position < bank.questionCount) openQuestion(currentStep.position + 1)
    else void goBackOrHome()
  }

  function openQuestion(position: number) {
    if (position > bank.questionCount) return
    requestedPosition = position
    void request.reload()
  }

  /** Lets the user answer again after a wrong answer. The server keeps the wrong one until it receives the new one. */
  function reselect() {
    const currentStep = step.value
    if (currentStep?.verdict !== 'wrong') return
    // A new object, so that `hasJustChanged` notices the change.
    currentStep.question = { ...currentStep.question, chosenLetters: [] }
    currentStep.verdict = undefined
    updateEntry(currentStep.position, { status: 0, userAnswer: '[]' })
  }

  return {
    request,
    bank,
    hasBankChanged,
    hasJustChanged,
    isLocked,
    button,
    choose,
    proceed,
    openQuestion,
    reselect,
  }
}
