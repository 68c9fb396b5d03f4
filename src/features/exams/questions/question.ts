/** A question with its options and the user's choice, as the app uses it in practice, in exams and in their review. */

import { RequestError } from '@/apis/http'
import { EXAM_QUESTION_TYPE, type CertExamQuestion, type ExamOption } from '@/apis/records/exams'
import type { CodeOf } from '@/utils/codes'
import { getOptionLetter } from '@/utils/text'

interface Option extends ExamOption {
  /** "A" for the first option, and so on. */
  letter: string
}

export interface Question {
  id?: number
  type: CodeOf<typeof EXAM_QUESTION_TYPE>
  text: string
  options: Option[]
  /** In the server's order, in which the page lists them. */
  rightLetters: string[]
  /** The user's choice, in alphabetical order. */
  chosenLetters: string[]
}

/**
 * How an option is marked once the answer is graded. `missed`: the user should have chosen it as well. `plain`: not
 * marked.
 */
export type Mark = 'right' | 'wrong' | 'missed' | 'plain'

/**
 * After a tap on an option of a single-answer question, the app waits this long before it submits the answer (in
 * practice) or opens the next question (in an exam). Until then, the user can tap another option.
 */
export const CHOICE_DELAY_MS = 300

export const TYPE_LABELS: Record<number, string | undefined> = {
  [EXAM_QUESTION_TYPE.SINGLE]: '单选题',
  [EXAM_QUESTION_TYPE.MULTIPLE]: '多选题',
  [EXAM_QUESTION_TYPE.TRUE_FALSE]: '判断题',
}

export const allowsMultipleAnswers = ({ type }: Question) => type === EXAM_QUESTION_TYPE.MULTIPLE

export const createInvalidQuestionError = () => new RequestError('题目内容有误，暂时无法显示')

/**
 * Converts a question of the server, where options and answers are JSON strings. Throws an error if they can't be
 * parsed.
 */
export function parseQuestion(serverQuestion: Partial<CertExamQuestion>): Question {
  const options = parseOptions(serverQuestion.options).map((option, index) => ({
    ...option,
    letter: getOptionLetter(index),
  }))
  if (!options.length) throw createInvalidQuestionError()

  // The server sends the same id sometimes as a number, and sometimes as a string.
  const findLetter = (id: ExamOption['id']) => options.find((option) => String(option.id) === String(id))?.letter
  function toLetters(answers: string | undefined): string[] {
    const letters = parseOptions(answers).map(({ id }) => findLetter(id))
    // An answer that isn't among the options has no letter.
    return letters.filter((letter) => letter !== undefined)
  }
  return {
    id: serverQuestion.id,
    type: Number(serverQuestion.type),
    text: serverQuestion.questionName ?? '',
    options,
    rightLetters: toLetters(serverQuestion.answers),
    chosenLetters: toLetters(serverQuestion.userAnswers).sort(),
  }
}

function parseOptions(json: string | undefined): ExamOption[] {
  try {
    const options: ExamOption[] = JSON.parse(json || '[]')
    // Inside `try`, because this fails if the JSON isn't a list of objects.
    return options.map(({ id, label }) => ({ id, label }))
  } catch {
    throw createInvalidQuestionError()
  }
}

/**
 * Returns the chosen letters after a tap on an option. If the question has a single answer, another tap on the chosen
 * option changes nothing.
 */
export function getChoiceAfterTap(question: Question, letter: string): string[] {
  const { chosenLetters } = question
  if (!allowsMultipleAnswers(question)) return [letter]
  if (chosenLetters.includes(letter)) return chosenLetters.filter((other) => other !== letter)
  return [...chosenLetters, letter].sort()
}

/** The user's choice in the form that the server expects. */
export const getChosenOptions = ({ options, chosenLetters }: Question): ExamOption[] =>
  options.filter(({ letter }) => chosenLetters.includes(letter)).map(({ id, label }) => ({ id, label }))

/** Whether the user's answer is right: it has to consist of all right options, and of no others. */
export const isAnswerRight = ({ rightLetters, chosenLetters }: Question) =>
  chosenLetters.join() === [...rightLetters].sort().join()

export function getMark(question: Question, letter: string): Mark {
  const { rightLetters, chosenLetters } = question
  const isRight = rightLetters.includes(letter)
  if (chosenLetters.includes(letter)) return isRight ? 'right' : 'wrong'
  if (!isRight) return 'plain'
  if (allowsMultipleAnswers(question)) return 'missed'
  // After a wrong answer, the user sees the only right option. An unanswered question doesn't give it away.
  const isAnswered = chosenLetters.length > 0
  return isAnswered ? 'right' : 'plain'
}
