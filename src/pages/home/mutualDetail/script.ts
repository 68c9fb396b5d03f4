import {
  STEP_TYPE,
  RELEVANCE_TYPE,
  type InteractOption,
  type InteractStep,
  type InteractUnlockState,
  type Relevance,
  type RelevanceEntry,
} from '@/apis/records/chatLessons'

/** What the chat shows for a step, for its "下一步" and for an option. */

export interface Resources {
  kind: 'resources'
  type: number
  entries: RelevanceEntry[]
  ids: number[]
}
export type Line =
  | Resources
  | { kind: 'marker'; step: number }
  | { kind: 'text'; text: string }
  | { kind: 'question'; text: string; options: InteractOption[] }
  /** The member's prepared answer. */
  | { kind: 'reply'; text: string }
  | { kind: 'friends' }
  | { kind: 'closing' }

/** What is said, and whether the chat then waits for a "下一步" or moves straight on. */
export interface Sequel {
  lines: Line[]
  waits: boolean
}

const START = '开始互动，有惊喜'
export const nextReply = (): Line => ({ kind: 'reply', text: '下一步' })
export const said = (text?: string): Line[] => (text ? [{ kind: 'text', text }] : [])

const resourcesOf = ({ relevanceType = 0, relevanceList = [], resourceList = [] }: Relevance): Resources => ({
  kind: 'resources',
  type: relevanceType,
  entries: relevanceList,
  ids: resourceList,
})
const isOneOf = ({ type }: Resources, ...types: number[]) => types.includes(type)

export function openingOf(step: InteractStep, number: number): Line[] {
  const { messageType, interactionContent: text = '', choiceList: options = [] } = step
  // A question without options would leave nothing to tap.
  const body: Line[] =
    messageType === STEP_TYPE.QUESTION && options.length
      ? [{ kind: 'question', text, options }]
      : [...said(text), nextReply()]
  return [{ kind: 'marker', step: number }, ...body]
}

export function afterStatement(step: InteractStep): Sequel {
  const resources = resourcesOf(step)
  const listed = resources.entries.length > 0
  const shown =
    listed || isOneOf(resources, RELEVANCE_TYPE.SELF_CHECK, RELEVANCE_TYPE.DIET, RELEVANCE_TYPE.SMALL_TARGETS)
  return {
    lines: [...said(step.relevanceContent), ...(shown ? [resources] : [])],
    waits: Boolean(step.relevanceContent) || listed || isOneOf(resources, RELEVANCE_TYPE.SELF_CHECK),
  }
}

export function afterOption(option: InteractOption): Sequel {
  const resources = resourcesOf(option)
  const shown = resources.entries.length > 0 || isOneOf(resources, RELEVANCE_TYPE.SELF_CHECK, RELEVANCE_TYPE.DIET)
  return { lines: [...said(option.choiceContent), ...(shown ? [resources] : [])], waits: shown }
}

export const isLocked = ({ unlockState, lockState }: InteractUnlockState) => Boolean(unlockState && !lockState)

/** The member's first bubble. */
export function startText(lock: InteractUnlockState): string {
  const { unlockNum = 0, needToShareNum = 0, alreadyShareInfoList: friends = [] } = lock
  if (!isLocked(lock)) return START
  if (needToShareNum === unlockNum) return `帮助${unlockNum}个好友即可解锁`
  return unlockNum <= friends.length ? START : `再帮助${needToShareNum}个好友即可解锁`
}
