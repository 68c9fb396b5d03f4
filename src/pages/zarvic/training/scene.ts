import type { ZarvicTrainingScene } from '@/apis/records/programme'
import { toTrimmedText } from '@/features/programme/values'
import { toList } from '@/utils/lists'

/**
 * A reframe training. It shows a scene from family life and how somebody might react at first. The student then looks
 * for another explanation, and for better words.
 */

/** The questions about a scene. `reference` is the scene's field that contains an example answer. */
export const QUESTIONS = [
  {
    key: 'otherPossibilities',
    reference: 'possibilityReference',
    title: '有没有别的可能',
    hint: '试着从对方、情境或需要的角度，多想一种解释。',
    placeholder: '我想到的另一种可能是……',
    showReferenceLabel: '想不出来，看看参考',
  },
  {
    key: 'newExpression',
    reference: 'expressionReference',
    title: '能不能换句话说',
    hint: '写下一句既真实，又更容易让对方听见的话。',
    placeholder: '我愿意这样说……',
    showReferenceLabel: '不知道怎么说，看看参考',
  },
] as const

export type TrainingAnswers = Record<(typeof QUESTIONS)[number]['key'], string>

export const createBlankAnswers = (): TrainingAnswers => ({ otherPossibilities: '', newExpression: '' })

export const getWrittenTexts = (answers: TrainingAnswers) => QUESTIONS.map(({ key }) => answers[key]).filter(Boolean)

/** Reads the answers that the server has stored. Returns blank answers if they can't be read. */
export function parseAnswers({ answersJson }: Partial<ZarvicTrainingScene>): TrainingAnswers {
  try {
    const { otherPossibilities, newExpression } = JSON.parse(answersJson || '{}')
    return { otherPossibilities: String(otherPossibilities || ''), newExpression: String(newExpression || '') }
  } catch {
    return createBlankAnswers()
  }
}

const ENDS_WITH_PUNCTUATION = /[。！？!?]$/
const TRAILING_PUNCTUATION = /[，。！？!?]+$/

/**
 * Returns what somebody might think at first. Some scenes have a list of thoughts, which this joins into one sentence.
 */
export function getFirstReaction({ firstReactionText = '', firstReactions }: ZarvicTrainingScene): string {
  if (toTrimmedText(firstReactionText)) return firstReactionText
  const thoughts = toList(firstReactions)
    .map((thought) => String(thought).trim())
    .filter(Boolean)
  if (!thoughts.length) return ''
  const isCompleteSentence = thoughts.length === 1 && ENDS_WITH_PUNCTUATION.test(thoughts[0])
  if (isCompleteSentence) return thoughts[0]
  if (thoughts.length === 1) return `${thoughts[0]}。`
  return `${thoughts.map((thought) => thought.replace(TRAILING_PUNCTUATION, '')).join('，')}。`
}
