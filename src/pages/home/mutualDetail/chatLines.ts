import {
  LINKED_CONTENT_TYPE,
  STEP_TYPE,
  type InteractOption,
  type InteractStep,
  type InteractUnlockState,
  type LinkedContent,
  type LinkedItem,
} from '@/apis/records/chatLessons'

/** Converts the steps of a chat lesson to the lines that the chat shows. */

/** What the lesson links to: lessons that can be played, or cards that open other pages. */
export interface Resources {
  kind: 'resources'
  /** One of `LINKED_CONTENT_TYPE`. */
  type: number
  entries: LinkedItem[]
  /** The ids of lessons that can be played. */
  lessonIds: number[]
}

export type ChatLine =
  | Resources
  /** The number of the step that begins here. */
  | { kind: 'stepNumber'; step: number }
  | { kind: 'text'; text: string }
  | { kind: 'question'; text: string; answers: InteractOption[] }
  /** Something that the user can say with a tap. */
  | { kind: 'reply'; text: string }
  /** The friends who have helped the user to unlock the lesson. */
  | { kind: 'friends' }
  /** Buttons to share the lesson, to tip for it, and to leave. */
  | { kind: 'closing' }

export const createTextLines = (text: string | undefined): ChatLine[] => (text ? [{ kind: 'text', text }] : [])
export const createNextButton = (): ChatLine => ({ kind: 'reply', text: '下一步' })

/** The lines with which a step begins. The user continues with a tap on the last one. */
export function createStepLines(step: InteractStep, stepNumber: number): ChatLine[] {
  const { messageType, interactionContent: text = '', choiceList: answers = [] } = step
  const stepNumberLine: ChatLine = { kind: 'stepNumber', step: stepNumber }
  // A question without answers would leave nothing to tap.
  const isQuestion = messageType === STEP_TYPE.QUESTION && answers.length > 0
  if (isQuestion) return [stepNumberLine, { kind: 'question', text, answers }]
  return [stepNumberLine, ...createTextLines(text), createNextButton()]
}

const { SELF_CHECK, DIET, GOALS } = LINKED_CONTENT_TYPE

/** What the lesson says after a tap. Some types of resources are shown even if they have no entries. */
export interface LessonResponse {
  lines: ChatLine[]
  /** The user has to tap once more before the next step begins. Otherwise it begins at once. */
  waitsForTap: boolean
}

export function respondToStatement(step: InteractStep): LessonResponse {
  const resources = toResources(step)
  const hasEntries = resources.entries.length > 0
  const isShown = hasEntries || isOneOf(resources, SELF_CHECK, DIET, GOALS)
  return {
    lines: [...createTextLines(step.relevanceContent), ...(isShown ? [resources] : [])],
    waitsForTap: Boolean(step.relevanceContent) || hasEntries || isOneOf(resources, SELF_CHECK),
  }
}

export function respondToAnswer(answer: InteractOption): LessonResponse {
  const resources = toResources(answer)
  const isShown = resources.entries.length > 0 || isOneOf(resources, SELF_CHECK, DIET)
  return {
    lines: [...createTextLines(answer.choiceContent), ...(isShown ? [resources] : [])],
    waitsForTap: isShown,
  }
}

const isOneOf = ({ type }: Resources, ...types: number[]) => types.includes(type)

const toResources = ({ relevanceType = 0, relevanceList = [], resourceList = [] }: LinkedContent): Resources => ({
  kind: 'resources',
  type: relevanceType,
  entries: relevanceList,
  lessonIds: resourceList,
})

/** `unlockState` says that users have to unlock the lesson, and `lockState` that the current user has done so. */
export const isLocked = ({ unlockState, lockState }: InteractUnlockState) => Boolean(unlockState && !lockState)

const START_TEXT = '开始互动，有惊喜'

/**
 * The text of the button that starts the lesson. If the lesson is locked, the text says how many friends are missing.
 */
export function getStartText(lock: InteractUnlockState): string {
  if (!isLocked(lock)) return START_TEXT
  const { unlockNum = 0, needToShareNum = 0, alreadyShareInfoList: friends = [] } = lock
  if (needToShareNum === unlockNum) return `帮助${unlockNum}个好友即可解锁`
  return friends.length < unlockNum ? `再帮助${needToShareNum}个好友即可解锁` : START_TEXT
}
