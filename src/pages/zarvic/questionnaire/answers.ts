import type { QuestionnaireTopic } from '@/apis/records/practice'
import { ZarvicError } from '@/features/programme/errors'
import { readJson } from '@/utils/json'

/** One element a topic: chosen positions as texts, a score as a number, or what was written. */
export type Answer = string | number | string[]

export const UNREADABLE = 'INVALID_QUESTIONNAIRE_ANSWERS'
export const LONGEST_ANSWER = 500
export const TOP_SCORE = 10

export const isRequired = (topic: QuestionnaireTopic) => Number(topic.required) === 1

export const optionsOf = ({ value }: QuestionnaireTopic): string[] =>
  (Array.isArray(value) ? value : []).map((option) =>
    typeof option === 'object' ? option?.title || option?.label || option?.value || '' : String(option ?? ''),
  )

function cleaned(topic: QuestionnaireTopic, saved: unknown): Answer {
  const isOption = (text: string) => /^\d+$/.test(text) && Number(text) < optionsOf(topic).length
  if (topic.type === 'checkbox') return Array.isArray(saved) ? [...new Set(saved.map(String).filter(isOption))] : []
  if (topic.type === 'radio') return isOption(String(saved)) ? String(saved) : ''
  if (topic.type !== 'score') return typeof saved === 'string' ? saved.slice(0, LONGEST_ANSWER) : ''
  const score = Number(saved)
  return Number.isInteger(score) && score >= 1 && score <= TOP_SCORE ? score : ''
}

export const createQuestionnaireAnswers = (topics: QuestionnaireTopic[]) =>
  topics.map((topic) => cleaned(topic, undefined))

/** From the JSON text of a list, or the list itself; what no longer fits its topic is dropped. */
export function restoreQuestionnaireAnswers(topics: QuestionnaireTopic[], content: unknown): Answer[] {
  const saved = typeof content === 'string' ? readJson(content) : content
  if (!Array.isArray(saved)) throw new ZarvicError(UNREADABLE)
  return topics.map((topic, at) => cleaned(topic, saved[at]))
}

export const isQuestionAnswered = (answer: Answer) => String(answer).trim() !== ''

export const findMissingRequiredQuestion = (topics: QuestionnaireTopic[], answers: Answer[]) =>
  topics.findIndex((topic, at) => isRequired(topic) && !isQuestionAnswered(answers[at]))

/** The order in which boxes were ticked says nothing. */
export function sameAnswers(a: Answer[], b: Answer[]): boolean {
  const plain = (answers: Answer[]) =>
    JSON.stringify(answers.map((one) => (Array.isArray(one) ? [...one].sort() : one)))
  return plain(a) === plain(b)
}
