/** The answers to a questionnaire, which the server stores as one list, in the order of the questions. */

import type { QuestionnaireQuestion } from '@/apis/records/practice'
import { ZarvicError } from '@/features/programme/errors'
import { isIntegerBetween } from '@/features/programme/values'
import { parseJson } from '@/utils/json'
import { keepLettersAndDigits } from '@/utils/text'

/**
 * The answer to one question. Its type depends on the type of the question: the index of the selected option as a
 * string, a list of such indexes, a score, or a text. An empty string or list means that there is no answer yet.
 */
export type Answer = string | number | string[]

export const INVALID_ANSWERS = 'INVALID_QUESTIONNAIRE_ANSWERS'
export const MAX_TEXT_LENGTH = 500
const MIN_SCORE = 1
export const MAX_SCORE = 10

export const isRequired = (question: QuestionnaireQuestion) => Number(question.required) === 1

export function getOptionLabels({ value: options }: QuestionnaireQuestion): string[] {
  if (!Array.isArray(options)) return []
  return options.map((option) => {
    if (option === null) return ''
    if (typeof option === 'string') return option
    return option.title || option.label || option.value || ''
  })
}

/** Returns an empty answer for each question. */
export const createEmptyAnswers = (questions: QuestionnaireQuestion[]) =>
  questions.map((question) => normalizeAnswer(question, undefined))

/** Reads saved answers from a list or from JSON. An answer that doesn't fit its question becomes empty. */
export function parseStoredAnswers(questions: QuestionnaireQuestion[], content: unknown): Answer[] {
  const savedAnswers = typeof content === 'string' ? parseJson(content) : content
  if (!Array.isArray(savedAnswers)) throw new ZarvicError(INVALID_ANSWERS)
  return questions.map((question, index) => normalizeAnswer(question, savedAnswers[index]))
}

/** Returns the answer in the type that belongs to the question, or an empty answer if it doesn't fit. */
function normalizeAnswer(question: QuestionnaireQuestion, answer: unknown): Answer {
  const isOptionIndex = (text: string) => /^\d+$/.test(text) && Number(text) < getOptionLabels(question).length
  switch (question.type) {
    case 'checkbox':
      return Array.isArray(answer) ? [...new Set(answer.map(String).filter(isOptionIndex))] : []
    case 'radio':
      return isOptionIndex(String(answer)) ? String(answer) : ''
    case 'score':
      return isIntegerBetween(Number(answer), MIN_SCORE, MAX_SCORE) ? Number(answer) : ''
    default:
      return typeof answer === 'string' ? answer.slice(0, MAX_TEXT_LENGTH) : ''
  }
}

export function hasAnswer(answer: Answer): boolean {
  if (Array.isArray(answer)) return answer.length > 0
  return String(answer).trim() !== ''
}

/** Returns the index of the first required question without an answer, or -1. */
export const findMissingRequiredQuestion = (questions: QuestionnaireQuestion[], answers: Answer[]) =>
  questions.findIndex((question, index) => isRequired(question) && !hasAnswer(answers[index]))

/**
 * Compares two lists of answers. The order in which options were selected makes no difference. In texts, only letters
 * and digits count, because the server may have removed emoji.
 */
export function areAnswersEqual(a: Answer[], b: Answer[]): boolean {
  const toComparable = (answer: Answer) =>
    Array.isArray(answer) ? [...answer].sort() : keepLettersAndDigits(String(answer))
  return JSON.stringify(a.map(toComparable)) === JSON.stringify(b.map(toComparable))
}

// The platform's names for these functions.
export {
  parseStoredAnswers as restoreQuestionnaireAnswers,
  createEmptyAnswers as createQuestionnaireAnswers,
  hasAnswer as isQuestionAnswered,
}
