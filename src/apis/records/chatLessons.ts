import type { Flag } from './common'

/**
 * A chat lesson (互动学习, the server's "interactive learning") looks like a chat: the lesson sends messages and asks questions,
 * and the user taps prepared answers. It consists of numbered steps. Field names are the server's.
 */

export interface ChatLessonRow {
  id: number
  title?: string
  describe?: string
  img?: string
  learnNum?: number | string
}

export interface InteractIntro {
  title?: string
  /** The first message of the lesson. */
  introduce?: string
  /** Text and picture for sharing the lesson. */
  describe?: string
  img?: string
  /** The avatar of the lesson in the chat, and that of the user. */
  shareImg?: string
  userImg?: string
  /** The number of steps. */
  processCount?: number
  /** 1: the user can tip for the lesson. */
  gratitudeStatus?: number | string
  /** 1: the page shows the contact details of an assistant. They are in the next three fields. */
  businessCardStatus?: number | string
  parentName?: string
  parentTelphone?: string
  parentQRcode?: string
  /** The user may open the first self-check form. */
  auth?: Flag
}

/** Some lessons are locked until enough friends have opened them by the user's link. */
export interface InteractUnlockState {
  /** The lesson is one of those. */
  unlockState?: Flag
  /** The user has unlocked the lesson. */
  lockState?: Flag
  /** How many friends are needed in all. */
  unlockNum?: number
  /** How many friends are still missing. */
  needToShareNum?: number
  /** The friends who have opened the lesson. */
  alreadyShareInfoList?: Array<{ headImg?: string }>
}

/** The values of `relevanceType`: what a step or an answer links to. */
export const RELEVANCE_TYPE = {
  AUDIO: 1,
  COURSE: 2,
  SELF_CHECK: 3,
  /** What the server calls a strategy is a class on the screen. */
  STRATEGY: 4,
  LINK: 5,
  GOODS: 6,
  DIET: 7,
  SMALL_TARGETS: 8,
} as const

export interface RelevanceEntry {
  resourceId?: number
  relevanceTitle?: string
  /** The length in seconds, for audio lessons and courses. */
  relevanceDate?: number
  /** The address of a link, or the picture of goods. */
  relevanceLink?: string
}

export interface Relevance {
  /** One of `RELEVANCE_TYPE`. */
  relevanceType?: number
  relevanceList?: RelevanceEntry[]
  /** The ids of the listed audio lessons or courses, in the same order. */
  resourceList?: number[]
}

/** A prepared answer to a question. */
export interface InteractOption extends Relevance {
  optionTitle?: string
  /** What the lesson says after the user has chosen this answer. */
  choiceContent?: string
}

/** The values of `messageType` in a step. */
export const STEP_TYPE = { STATEMENT: 0, QUESTION: 1 } as const

export interface InteractStep extends Relevance {
  /** Not set if the lesson has no step with this number. */
  dataCode?: Flag
  /** One of `STEP_TYPE`. */
  messageType?: number
  /** The statement or the question. */
  interactionContent?: string
  /** A further message, before what the step links to. */
  relevanceContent?: string
  choiceList?: InteractOption[]
}
