import { RequestError } from '@/apis/http'
import { QUESTION_TYPE, type CertExamQuestion, type ExamOption } from '@/apis/records/exams'
import { letterOf } from '@/utils/text'

interface Option extends ExamOption {
  letter: string
}

export interface Question {
  id?: number
  type: number
  name: string
  options: Option[]
  /** Letters, in the server's order. */
  right: string[]
  /** Letters, in the alphabet's order. */
  chosen: string[]
}

/** `missed`: right, in a multiple choice, and not chosen. */
export type Mark = 'right' | 'wrong' | 'missed' | 'plain'

/** How long a single choice stands before it counts, in ms. */
export const CHOICE_DELAY = 300

export const TYPE_LABELS: Record<number, string | undefined> = {
  [QUESTION_TYPE.SINGLE]: '单选题',
  [QUESTION_TYPE.MULTIPLE]: '多选题',
  [QUESTION_TYPE.TRUE_FALSE]: '判断题',
}

export const unreadable = () => new RequestError('题目内容有误，暂时无法显示')

function optionsIn(text: string | undefined): ExamOption[] {
  try {
    return (JSON.parse(text || '[]') as ExamOption[]).map(({ id, label }) => ({ id, label }))
  } catch {
    throw unreadable()
  }
}

/** Letters the options, and names the answers by those letters. */
export function readQuestion(sent: Partial<CertExamQuestion>): Question {
  const options = optionsIn(sent.options).map((option, place) => ({
    ...option,
    letter: letterOf(place),
  }))
  if (!options.length) throw unreadable()
  const lettersOf = (text: string | undefined) =>
    optionsIn(text).flatMap(({ id }) => options.find((option) => String(option.id) === String(id))?.letter ?? [])
  return {
    id: sent.id,
    type: Number(sent.type),
    name: sent.questionName ?? '',
    options,
    right: lettersOf(sent.answers),
    chosen: lettersOf(sent.userAnswers).sort(),
  }
}

export const isMultiple = ({ type }: Question) => type === QUESTION_TYPE.MULTIPLE

/** The choice after a tap. Only a multiple choice can be taken back: a second tap on a single one means the same. */
export function choiceAfter(question: Question, letter: string): string[] {
  if (!isMultiple(question)) return [letter]
  if (question.chosen.includes(letter)) return question.chosen.filter((one) => one !== letter)
  return [...question.chosen, letter].sort()
}

/** The choice as the server takes it. */
export const answerOf = ({ options, chosen }: Question): ExamOption[] =>
  options.filter(({ letter }) => chosen.includes(letter)).map(({ id, label }) => ({ id, label }))

/** An option's mark once the answers are shown. */
export function markOf(question: Question, letter: string): Mark {
  const right = question.right.includes(letter)
  if (question.chosen.includes(letter)) return right ? 'right' : 'wrong'
  if (right && isMultiple(question)) return 'missed'
  return right && question.chosen.length >= question.right.length ? 'right' : 'plain'
}

/** The main button of practice; none while a tap on an option is all it takes. */
export function practiceLabel(question: Question, { judged, last }: { judged: boolean; last: boolean }) {
  if (judged) return last ? '完成练习' : '下一题'
  return isMultiple(question) && question.chosen.length ? '确定' : undefined
}

/** The same for a paper, whose last multiple choice is confirmed before it is handed in. */
export function paperLabel(question: Question, { confirmed, last }: { confirmed: boolean; last: boolean }) {
  if (!question.chosen.length) return undefined
  if (isMultiple(question)) return last && confirmed ? '提交' : '确定'
  return last ? '提交' : undefined
}
