import { RequestError } from '@/apis/http'
import { EXAM_QUESTION_TYPE, type CertExamQuestion, type ExamOption } from '@/apis/records/exams'
import { getOptionLetter } from '@/utils/text'

interface Option extends ExamOption {
  /** "A" for the first option, and so on. */
  letter: string
}

export interface Question {
  id?: number
  type: number
  name: string
  options: Option[]
  /** In the server's order. */
  rightLetters: string[]
  /** The user's choice, in alphabetical order. */
  chosenLetters: string[]
}

/** How an option is marked once the answer is judged. `missed`: the user should have chosen it as well. */
export type Mark = 'right' | 'wrong' | 'missed' | 'plain'

/** The button under a question. */
export interface QuestionButton {
  text: string
  /** The button ends the exam or the practice. */
  isFinal: boolean
}

/**
 * In a single choice, a tap on an option submits the answer after this time. Until then, the user can tap another
 * option.
 */
export const CHOICE_DELAY_MS = 300

export const TYPE_LABELS: Record<number, string | undefined> = {
  [EXAM_QUESTION_TYPE.SINGLE]: '单选题',
  [EXAM_QUESTION_TYPE.MULTIPLE]: '多选题',
  [EXAM_QUESTION_TYPE.TRUE_FALSE]: '判断题',
}

export const isMultipleChoice = ({ type }: Question) => type === EXAM_QUESTION_TYPE.MULTIPLE

export const createUnreadableError = () => new RequestError('题目内容有误，暂时无法显示')

/**
 * Converts a question of the server, where options and answers are JSON strings. Throws an error if they can't be
 * parsed.
 */
export function parseQuestion(serverQuestion: Partial<CertExamQuestion>): Question {
  const options = parseOptions(serverQuestion.options).map((option, index) => ({
    ...option,
    letter: getOptionLetter(index),
  }))
  if (!options.length) throw createUnreadableError()

  // The server sends the same id as a number or as a string.
  const findLetter = (id: ExamOption['id']) => options.find((option) => String(option.id) === String(id))?.letter
  function toLetters(answers: string | undefined): string[] {
    const letters = parseOptions(answers).map(({ id }) => findLetter(id))
    // An answer that isn't among the options has no letter.
    return letters.filter((letter) => letter !== undefined)
  }
  return {
    id: serverQuestion.id,
    type: Number(serverQuestion.type),
    name: serverQuestion.questionName ?? '',
    options,
    rightLetters: toLetters(serverQuestion.answers),
    chosenLetters: toLetters(serverQuestion.userAnswers).sort(),
  }
}

function parseOptions(json: string | undefined): ExamOption[] {
  try {
    const options: ExamOption[] = JSON.parse(json || '[]')
    return options.map(({ id, label }) => ({ id, label }))
  } catch {
    throw createUnreadableError()
  }
}

/**
 * Returns the chosen letters after a tap on an option. In a single choice, a second tap on the same option changes
 * nothing.
 */
export function chooseLetter(question: Question, letter: string): string[] {
  const { chosenLetters } = question
  if (!isMultipleChoice(question)) return [letter]
  if (chosenLetters.includes(letter)) return chosenLetters.filter((other) => other !== letter)
  return [...chosenLetters, letter].sort()
}

/** The user's choice in the form that the server expects. */
export const getChosenOptions = ({ options, chosenLetters }: Question): ExamOption[] =>
  options.filter(({ letter }) => chosenLetters.includes(letter)).map(({ id, label }) => ({ id, label }))

/**
 * Returns how an option is marked. In a single choice, the right option stands out once the user has chosen another
 * one.
 */
export function getMark(question: Question, letter: string): Mark {
  const { rightLetters, chosenLetters } = question
  const isRight = rightLetters.includes(letter)
  if (chosenLetters.includes(letter)) return isRight ? 'right' : 'wrong'
  if (!isRight) return 'plain'
  if (isMultipleChoice(question)) return 'missed'
  const isAnswered = chosenLetters.length >= rightLetters.length
  return isAnswered ? 'right' : 'plain'
}

/** Returns nothing while the user only has to tap an option. */
export function getPracticeButton(
  question: Question,
  { isJudged, isLast }: { isJudged: boolean; isLast: boolean },
): QuestionButton | undefined {
  if (isJudged) return isLast ? { text: '完成练习', isFinal: true } : { text: '下一题', isFinal: false }
  const needsConfirmation = isMultipleChoice(question) && question.chosenLetters.length > 0
  return needsConfirmation ? { text: '确定', isFinal: false } : undefined
}

/**
 * Returns nothing while the user only has to tap an option. If the last question is a multiple choice, the user has to
 * confirm the answer before the paper can be submitted.
 */
export function getPaperButton(
  question: Question,
  { isConfirmed, isLast }: { isConfirmed: boolean; isLast: boolean },
): QuestionButton | undefined {
  if (!question.chosenLetters.length) return undefined
  const needsConfirmation = isMultipleChoice(question) && !(isLast && isConfirmed)
  if (needsConfirmation) return { text: '确定', isFinal: false }
  return isLast ? { text: '提交', isFinal: true } : undefined
}
