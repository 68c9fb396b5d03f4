/** Converts the steps of a chat lesson to the lines that the chat shows. */

import {
  LINKED_CONTENT_TYPE,
  STEP_TYPE,
  type ChatAnswer,
  type ChatStep,
  type LinkedContent,
  type LinkedItem,
} from '@/apis/records/chatLessons'
import type { CodeOf } from '@/utils/codes'

/** What a step or an answer links to: lessons that can be played, or cards that open other pages. */
export interface LinkedContentLine {
  kind: 'linkedContent'
  type: CodeOf<typeof LINKED_CONTENT_TYPE>
  items: LinkedItem[]
  /** The ids of the items, if these are lessons that can be played. */
  lessonIds: number[]
}

export type ChatLine =
  | LinkedContentLine
  /** The number of the step that begins here. */
  | { kind: 'stepNumber'; stepNumber: number }
  | { kind: 'text'; text: string }
  | { kind: 'question'; text: string; answers: ChatAnswer[] }
  /** Something that the user can say with a tap. */
  | { kind: 'reply'; text: string }
  /** The friends who have helped the user to unlock the lesson. */
  | { kind: 'friends' }
  /** Buttons to share the lesson, to tip for it, and to leave. */
  | { kind: 'closing' }

/** The lines with which a step begins. The user continues with a tap on the last one. */
export function createStepLines(step: ChatStep, stepNumber: number): ChatLine[] {
  const { messageType, interactionContent: text = '', choiceList: answers = [] } = step
  const stepNumberLine: ChatLine = { kind: 'stepNumber', stepNumber }
  // A question without answers would leave nothing to tap.
  const isQuestion = messageType === STEP_TYPE.QUESTION && answers.length > 0
  if (isQuestion) return [stepNumberLine, { kind: 'question', text, answers }]
  return [stepNumberLine, ...createTextLines(text), createNextReply()]
}

/** What the lesson says after the user has tapped the last line of a step. */
export interface LinesAfterTap {
  lines: ChatLine[]
  /** Whether the user has to tap once more before the next step begins. If not, it begins immediately. */
  waitsForTap: boolean
}

const { SELF_CHECK, DIET, GOALS } = LINKED_CONTENT_TYPE

/** These types of linked content are shown even if the server sends no items for them. */
const SHOWN_WITHOUT_ITEMS: Record<'afterStatement' | 'afterAnswer', number[]> = {
  afterStatement: [SELF_CHECK, DIET, GOALS],
  afterAnswer: [SELF_CHECK, DIET],
}

/**
 * Returns what the lesson says after a step without a question. `respondToAnswer` has other rules for what is shown
 * without items, and for when the lesson waits for a tap. There is no known reason for that, but existing lessons may
 * rely on it.
 */
export function respondToStatement(step: ChatStep): LinesAfterTap {
  const content = toLinkedContentLine(step)
  const textLines = createTextLines(step.relevanceContent)
  const hasItems = content.items.length > 0
  const isContentShown = hasItems || SHOWN_WITHOUT_ITEMS.afterStatement.includes(content.type)
  return {
    lines: isContentShown ? [...textLines, content] : textLines,
    waitsForTap: hasItems || textLines.length > 0 || content.type === SELF_CHECK,
  }
}

/** Returns what the lesson says to the user's answer to a question. Its rules differ from `respondToStatement`. */
export function respondToAnswer(answer: ChatAnswer): LinesAfterTap {
  const content = toLinkedContentLine(answer)
  const textLines = createTextLines(answer.choiceContent)
  const hasItems = content.items.length > 0
  const isContentShown = hasItems || SHOWN_WITHOUT_ITEMS.afterAnswer.includes(content.type)
  return {
    lines: isContentShown ? [...textLines, content] : textLines,
    waitsForTap: isContentShown,
  }
}

function toLinkedContentLine(content: LinkedContent): LinkedContentLine {
  const { relevanceType: type = 0, relevanceList: items = [], resourceList: lessonIds = [] } = content
  return { kind: 'linkedContent', type, items, lessonIds }
}

export const createTextLines = (text: string | undefined): ChatLine[] => (text ? [{ kind: 'text', text }] : [])
export const createNextReply = (): ChatLine => ({ kind: 'reply', text: '下一步' })
