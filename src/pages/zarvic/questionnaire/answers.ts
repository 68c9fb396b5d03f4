import type { QuestionnaireQuestion } from '@/apis/records/practice'
import { ZarvicError } from '@/features/programme/errors'
import { isIntegerBetween } from '@/features/programme/values'
import { parseJson } from '@/utils/json'

/**
 * The answer to one topic. Its type depends on the type of the topic: the index of the selected option as a string, a
 * list of such indexes, a score, or a text. The server stores all answers as one list, in the order of the topics.
 */
export type Answer = string | number | string[]

export const INVALID_ANSWERS = 'INVALID_QUESTIONNAIRE_ANSWERS'
export const MAX_TEXT_LENGTH = 500
export const MAX_SCORE = 10

export const isRequired = (topic: QuestionnaireQuestion) => Number(topic.required) === 1

/** Returns the labels of the options. */
export function getOptions({ value: options }: QuestionnaireQuestion): string[] {
  if (!Array.isArray(options)) return []
  return options.map((option) => {
    if (typeof option !== 'object') return String(option ?? '')
    return option?.title || option?.label || option?.value || ''
  })
}

export const createQuestionnaireAnswers = (topics: QuestionnaireQuestion[]) =>
  topics.map((topic) => normalizeAnswer(topic, undefined))

/**
 * Reads saved answers from a list or from JSON. If an answer doesn't fit its topic, returns an empty answer for this
 * topic.
 */
export function restoreQuestionnaireAnswers(topics: QuestionnaireQuestion[], content: unknown): Answer[] {
  const savedAnswers = typeof content === 'string' ? parseJson(content) : content
  if (!Array.isArray(savedAnswers)) throw new ZarvicError(INVALID_ANSWERS)
  return topics.map((topic, index) => normalizeAnswer(topic, savedAnswers[index]))
}

function normalizeAnswer(topic: QuestionnaireQuestion, answer: unknown): Answer {
  const isOptionIndex = (text: string) => /^\d+$/.test(text) && Number(text) < getOptions(topic).length
  switch (topic.type) {
    case 'checkbox':
      return Array.isArray(answer) ? [...new Set(answer.map(String).filter(isOptionIndex))] : []
    case 'radio':
      return isOptionIndex(String(answer)) ? String(answer) : ''
    case 'score':
      return isIntegerBetween(Number(answer), 1, MAX_SCORE) ? Number(answer) : ''
    default:
      return typeof answer === 'string' ? answer.slice(0, MAX_TEXT_LENGTH) : ''
  }
}

export const isQuestionAnswered = (answer: Answer) => String(answer).trim() !== ''

/** Returns the index of the first required topic without an answer, or -1. */
export const findMissingRequiredQuestion = (topics: QuestionnaireQuestion[], answers: Answer[]) =>
  topics.findIndex((topic, index) => isRequired(topic) && !isQuestionAnswered(answers[index]))

/** Ignores the order in which the options of a topic were selected. */
export function areSameAnswers(a: Answer[], b: Answer[]): boolean {
  const serialize = (answers: Answer[]) =>
    JSON.stringify(answers.map((answer) => (Array.isArray(answer) ? [...answer].sort() : answer)))
  return serialize(a) === serialize(b)
}
