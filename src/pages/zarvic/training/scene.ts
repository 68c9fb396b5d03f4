/**
 * A reframing exercise shows a scene from family life, and what a parent may think at first. The student then looks for
 * another explanation and for better words. The server calls the exercise a training.
 */

import type { ZarvicTrainingScene } from '@/apis/records/programme'
import { toTrimmedText } from '@/features/programme/values'
import { toList } from '@/utils/lists'

/** The questions about a scene. `exampleField` is the field of the scene that contains an example answer. */
export const QUESTIONS = [
  {
    key: 'otherPossibilities',
    exampleField: 'possibilityReference',
    title: '有没有别的可能',
    hint: '试着从对方、情境或需要的角度，多想一种解释。',
    placeholder: '我想到的另一种可能是……',
    exampleButtonLabel: '想不出来，看看参考',
  },
  {
    key: 'newExpression',
    exampleField: 'expressionReference',
    title: '能不能换句话说',
    hint: '写下一句既真实，又更容易让对方听见的话。',
    placeholder: '我愿意这样说……',
    exampleButtonLabel: '不知道怎么说，看看参考',
  },
] as const

type QuestionKey = (typeof QUESTIONS)[number]['key']
export type TrainingAnswers = Record<QuestionKey, string>

const createAnswers = (getAnswer: (key: QuestionKey) => string) =>
  Object.fromEntries(QUESTIONS.map(({ key }) => [key, getAnswer(key)])) as TrainingAnswers

export const createBlankAnswers = () => createAnswers(() => '')

export const trimAnswers = (answers: TrainingAnswers) => createAnswers((key) => answers[key].trim())

/** Reads the answers that the server has stored as JSON. Returns blank answers if they can't be read. */
export function parseAnswers(answersJson?: string): TrainingAnswers {
  try {
    const savedAnswers = JSON.parse(answersJson || '{}')
    return createAnswers((key) => String(savedAnswers[key] || ''))
  } catch {
    return createBlankAnswers()
  }
}

/**
 * Returns the answers that aren't empty. When the student chooses between two drafts, the app shows the beginning of
 * each.
 */
export const getNonEmptyAnswers = (answers: TrainingAnswers) => QUESTIONS.map(({ key }) => answers[key]).filter(Boolean)

const SENTENCE_END = /[。！？!?]$/
const TRAILING_PUNCTUATION = /[，。！？!?]+$/

/**
 * Returns what a parent may think at first. Some scenes have a list of thoughts instead of a text. This joins them into
 * one sentence. A single thought keeps its own punctuation, such as a question mark.
 */
export function getFirstReaction({ firstReactionText = '', firstReactions }: ZarvicTrainingScene): string {
  if (toTrimmedText(firstReactionText)) return firstReactionText
  const thoughts = toList(firstReactions)
    .map((thought) => String(thought).trim())
    .filter(Boolean)
  if (!thoughts.length) return ''
  if (thoughts.length === 1) {
    const [thought] = thoughts
    return SENTENCE_END.test(thought) ? thought : `${thought}。`
  }
  const clauses = thoughts.map((thought) => thought.replace(TRAILING_PUNCTUATION, ''))
  return `${clauses.join('，')}。`
}
