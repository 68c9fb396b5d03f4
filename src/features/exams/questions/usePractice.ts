import { computed, reactive, ref, watch } from 'vue'
import { practiceCertQuestionDetail, practiceCertQuestionList, practiceCertUserAnswer } from '@/apis/certificate'
import { RequestError, required, untold } from '@/apis/http'
import type { PracticeEntry } from '@/apis/records/exams'
import { debounce, useRecord, useTakingIn } from '@/habits'
import { toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import {
  answerOf,
  CHOICE_DELAY,
  choiceAfter,
  isMultiple,
  practiceLabel,
  readQuestion,
  unreadable,
  type Question,
} from './question'

export const BANK_CHANGED = '题库变更，请重新开始题库练习'

/** A question with its place in the bank, counted from 1: the two only ever change together. */
interface Step {
  position: number
  question: Question
  verdict?: 'right' | 'wrong'
}

/** Practice in the question bank, where the server judges and keeps every answer. */
export function usePractice() {
  const bank = reactive({ id: 0, count: 0, entries: [] as PracticeEntry[], right: 0, wrong: 0 })
  const bankChanged = ref(false)
  /** The steps whose answers are with the server, by position. */
  const judging = reactive(new Map<number, Step>())
  let wanted = 1

  async function loadBank() {
    const list = required(await practiceCertQuestionList())
    bank.id = list.questionBankId ?? 0
    bank.count = Number(list.count ?? 0)
    bank.entries = list.userExamQuestionList ?? []
    bank.right = Number(list.rightCount ?? 0)
    bank.wrong = Number(list.wrongCount ?? 0)
    wanted = Number(list.userAnswerIndex) || 1
    judging.clear()
  }

  /** The notice lies over the new bank's question, where the member goes on. */
  async function startOver(): Promise<Step> {
    bankChanged.value = true
    const before = bank.id
    await loadBank()
    if (bank.id === before) throw new RequestError(BANK_CHANGED, { told: true })
    step.value = undefined // it went with its bank
    return loadStep(wanted)
  }

  async function loadStep(position: number): Promise<Step> {
    const sent = required(await practiceCertQuestionDetail({ index: position, questionBankId: bank.id }))
    if (sent.questionBankChange) return startOver()
    if (sent.last && position > 1) return loadStep(1)
    if (sent.last) throw bank.count ? unreadable() : new RequestError('题库暂无题目')

    const { userAnswer, isRight } = bank.entries[position - 1] ?? {}
    const question = readQuestion({ ...sent, userAnswers: userAnswer })
    const verdict = isRight ? 'right' : 'wrong'
    return (
      judging.get(position) ??
      reactive<Step>({ position, question, verdict: question.chosen.length ? verdict : undefined })
    )
  }

  let started = false
  const record = useRecord(async () => {
    if (!started) await loadBank()
    const found = await loadStep(wanted)
    started = true
    return found
  })
  const step = record.data
  watch(record.failure, (failure) => failure && step.value && toast(untold(failure)))

  // A single choice has no button before its verdict, so its "下一题" can be meant at once.
  const takingIn = useTakingIn(() => {
    const question = step.value?.question
    return [question, question && isMultiple(question) && step.value?.verdict]
  })
  const locked = computed(
    () => takingIn.value || !step.value || Boolean(step.value.verdict) || judging.has(step.value.position),
  )
  const label = computed(() => {
    if (!step.value) return undefined
    const { question, verdict, position } = step.value
    return practiceLabel(question, { judged: Boolean(verdict), last: position >= bank.count })
  })

  /** Writes the sheet's entry, and moves the tallies with it. */
  function note(position: number, entry: PracticeEntry) {
    const count = ({ status, isRight }: PracticeEntry, by: number) => {
      if (status) bank[isRight ? 'right' : 'wrong'] += by
    }
    count(bank.entries[position - 1] ?? {}, -1)
    count(entry, 1)
    bank.entries[position - 1] = entry
  }

  // Not one action for all: after a jump another question may be answered while this one is still being judged.
  async function judge(asked: Step) {
    if (judging.has(asked.position)) return
    judging.set(asked.position, asked)
    const isOurs = () => judging.get(asked.position) === asked // no longer, once the bank has changed
    const userAnswer = JSON.stringify(answerOf(asked.question))
    try {
      const { isRight } = required(await practiceCertUserAnswer({ questionId: asked.question.id, userAnswer }))
      if (!isOurs()) return
      asked.verdict = isRight ? 'right' : 'wrong'
      note(asked.position, { status: 1, isRight, userAnswer })
    } catch (error) {
      toast(untold(error))
    } finally {
      if (isOurs()) judging.delete(asked.position)
    }
  }
  const judgeSoon = debounce(judge, CHOICE_DELAY)

  function choose(letter: string) {
    if (!step.value || locked.value) return
    const { question } = step.value
    question.chosen = choiceAfter(question, letter)
    // An answer that didn't get through goes out again with the next tap, also on the same option.
    if (!isMultiple(question)) judgeSoon(step.value)
  }

  function jump(position: number) {
    if (position > bank.count) return
    wanted = position
    void record.reload()
  }

  function next() {
    const current = step.value
    if (!current || takingIn.value) return
    if (!current.verdict) void judge(current)
    else if (current.position < bank.count) jump(current.position + 1)
    else void goOn()
  }

  /** The server hears of it only with the next answer. */
  function reselect() {
    const current = step.value
    if (current?.verdict !== 'wrong') return
    current.question = { ...current.question, chosen: [] } // offered anew
    current.verdict = undefined
    note(current.position, { status: 0, userAnswer: '[]' })
  }

  return { record, bank, bankChanged, takingIn, locked, label, choose, next, jump, reselect }
}
