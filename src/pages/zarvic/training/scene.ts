/**
 * A reframing exercise shows a scene from family life, and what a parent may think at first. The student then looks for
 * another explanation and for better words.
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

export interface TrainingAnswers {
  otherPossibilities: string
  newExpression: string
}

export const createBlankAnswers = (): TrainingAnswers => ({ otherPossibilities: '', newExpression: '' })

export const getNonEmptyAnswers = (answers: TrainingAnswers) => QUESTIONS.map(({ key }) => answers[key]).filter(Boolean)

export const trimAnswers = (answers: TrainingAnswers): TrainingAnswers => ({
  otherPossibilities: answers.otherPossibilities.trim(),
  newExpression: answers.newExpression.trim(),
})

/** Reads the answers that the server has stored. Returns blank answers if they can't be read. */
export function parseAnswers({ answersJson }: Partial<ZarvicTrainingScene>): TrainingAnswers {
  try {
    const { otherPossibilities, newExpression } = JSON.parse(answersJson || '{}')
    return { otherPossibilities: String(otherPossibilities || ''), newExpression: String(newExpression || '') }
  } catch {
    return createBlankAnswers()
  }
}

const SENTENCE_END = /[。！？!?]$/
const TRAILING_PUNCTUATION = /[，。！？!?]+$/

/**
 * Returns what a parent may think at first. Some scenes have a list of thoughts, which this joins into one sentence.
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
