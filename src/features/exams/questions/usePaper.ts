import { computed, reactive, ref, watch } from 'vue'
import { practiceCertExamGetPaper, practiceCertSubmitExamPaper, practiceCertUserExamResult } from '@/apis/certificate'
import { isRefusal, required } from '@/apis/http'
import { EXAM_MODE, PAPER_STATE } from '@/apis/records/exams'
import { debounce, useHandIn, useLater, useRecord, useTakingIn } from '@/habits'
import { replace, usePage } from '@/navigation'
import { paperMode } from '../entry'
import { EXAM_PAGE } from '../places'
import { answerOf, CHOICE_DELAY, choiceAfter, isMultiple, paperLabel, readQuestion } from './question'

/** A mock or formal paper: fetched whole, answered forwards only, handed in whole. */
export function usePaper() {
  const { type, backPage = 'mine', reStartExam = 0 } = usePage().query
  const later = useLater()

  const record = useRecord(async () => {
    const paper = required(await practiceCertExamGetPaper({ type: paperMode(type), reStartExam }))
    const state = Number(paper.state ?? PAPER_STATE.NOT_OPEN)
    const sent = state === PAPER_STATE.ISSUED ? (paper.titleList ?? []) : []
    return { state, questions: reactive(sent.map((one) => readQuestion({ ...one, userAnswers: undefined }))) }
  })
  const state = computed(() => record.data.value?.state)
  const finished = computed(() => state.value === PAPER_STATE.FINISHED)
  const notOpen = computed(() => Number(type) === EXAM_MODE.FORMAL && state.value === PAPER_STATE.NOT_OPEN)
  watch(finished, () => later(0, () => replace(EXAM_PAGE.result, { type, backPage })))

  const questions = computed(() => record.data.value?.questions ?? [])
  const position = ref(1)
  const question = computed(() => questions.value.at(position.value - 1))
  const last = computed(() => position.value === questions.value.length)
  /** The last multiple choice: once confirmed it stays as it is, also when it has to be confirmed again. */
  const confirmed = ref(false)
  const sealed = ref(false)

  /** Whether the result that the server has is this paper's: a paper that is sat again leaves the one before in place. */
  async function isScored(): Promise<boolean | undefined> {
    const result = await practiceCertUserExamResult({ type }, { ignoreToast: true }).catch((error) => {
      if (isRefusal(error)) return null // there is none
      throw error
    })
    if (!result) return false
    if (result.status && Number(type) === EXAM_MODE.FORMAL) return true // nobody sits it again who has passed
    const wrong = (result.userExamQuestionList ?? []).map(readQuestion)
    if (!wrong.length) return Number(reStartExam) ? undefined : true
    const answers = new Map(questions.value.map(({ id, chosen }) => [id, chosen.join()]))
    return wrong.every(({ id, chosen }) => answers.get(id) === chosen.join())
  }

  // Its doubt ends with the page, as the paper does.
  const handIn = useHandIn({
    untilGone: true,
    single: true,
    send: (answers: string, signal) =>
      practiceCertSubmitExamPaper({ type: Number(type), userSubmitExamList: answers }, { signal }),
    arrived: isScored,
    done: () => later(50, () => replace(EXAM_PAGE.result, { type, backPage, fromPage: 'exam' })),
  })
  // One that failed is confirmed anew.
  watch(handIn.running, (running) => {
    if (!running) confirmed.value = false
  })
  const submit = () =>
    handIn(JSON.stringify(questions.value.map((one) => ({ questionTitleId: one.id, userAnswers: answerOf(one) }))))

  const takingIn = useTakingIn(() => [question.value, confirmed.value])
  const locked = computed(() => takingIn.value || sealed.value || handIn.running.value)
  const label = computed(
    () => question.value && paperLabel(question.value, { confirmed: confirmed.value, last: last.value }),
  )
  const moveSoon = debounce(() => position.value++, CHOICE_DELAY)

  function choose(letter: string) {
    if (!question.value || locked.value) return
    question.value.chosen = choiceAfter(question.value, letter)
    if (!isMultiple(question.value) && !last.value) moveSoon()
  }

  function next() {
    if (!label.value || takingIn.value) return
    if (!last.value) position.value++
    else if (label.value === '提交') void submit()
    else confirmed.value = sealed.value = true
  }

  return {
    record,
    finished,
    notOpen,
    position,
    question,
    takingIn,
    locked,
    label,
    submitting: handIn.running,
    choose,
    next,
  }
}
