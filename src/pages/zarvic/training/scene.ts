import type { ZarvicTrainingScene } from '@/apis/records/programme'
import { textOf } from '@/features/programme/values'
import { listOf } from '@/utils/lists'

export const QUESTIONS = [
  {
    key: 'otherPossibilities',
    reference: 'possibilityReference',
    title: '有没有别的可能',
    hint: '试着从对方、情境或需要的角度，多想一种解释。',
    placeholder: '我想到的另一种可能是……',
    help: '想不出来，看看参考',
  },
  {
    key: 'newExpression',
    reference: 'expressionReference',
    title: '能不能换句话说',
    hint: '写下一句既真实，又更容易让对方听见的话。',
    placeholder: '我愿意这样说……',
    help: '不知道怎么说，看看参考',
  },
] as const

/** The scene's own sentence, or its separate thoughts joined into one. */
export function firstReactionOf({ firstReactionText = '', firstReactions }: ZarvicTrainingScene): string {
  if (textOf(firstReactionText)) return firstReactionText
  const thoughts = listOf(firstReactions)
    .map((thought) => String(thought).trim())
    .filter(Boolean)
  if (thoughts.length > 1) return `${thoughts.map((thought) => thought.replace(/[，。！？!?]+$/, '')).join('，')}。`
  const [only = ''] = thoughts
  return !only || /[。！？!?]$/.test(only) ? only : `${only}。`
}

export type Answers = Record<(typeof QUESTIONS)[number]['key'], string>

export const writtenIn = (answers: Answers) => QUESTIONS.map(({ key }) => answers[key]).filter(Boolean)

/** What can't be read counts as not written. */
export function storedAnswersOf({ answersJson }: Partial<ZarvicTrainingScene>): Answers {
  try {
    const { otherPossibilities, newExpression } = JSON.parse(answersJson || '{}')
    return { otherPossibilities: String(otherPossibilities || ''), newExpression: String(newExpression || '') }
  } catch {
    return { otherPossibilities: '', newExpression: '' }
  }
}
