import type { Flag } from './common'

export interface ChatLessonRow {
  id: number
  title?: string
  describe?: string
  img?: string
  learnNum?: number | string
}

export interface InteractIntro {
  title?: string
  /** What the lesson says first. */
  introduce?: string
  /** Words and picture of a share. */
  describe?: string
  img?: string
  /** The two faces of the chat. */
  shareImg?: string
  userImg?: string
  processCount?: number
  /** 1 offers the tip. */
  gratitudeStatus?: number | string
  /** 1 offers the business card. */
  businessCardStatus?: number | string
  parentName?: string
  parentTelphone?: string
  parentQRcode?: string
  /** The member may open the first self-check form. */
  auth?: Flag
}

export interface InteractUnlockState {
  /** The lesson has to be unlocked by sharing. */
  unlockState?: Flag
  /** The member has done so. */
  lockState?: Flag
  unlockNum?: number
  needToShareNum?: number
  alreadyShareInfoList?: Array<{ headImg?: string }>
}

/** What a step or an option links to. */
export const RELEVANCE = {
  AUDIO: 1,
  COURSE: 2,
  SELF_CHECK: 3,
  STRATEGY: 4,
  LINK: 5,
  GOODS: 6,
  DIET: 7,
  TARGETS: 8,
} as const

export interface RelevanceEntry {
  resourceId?: number
  relevanceTitle?: string
  /** Seconds. */
  relevanceDate?: number
  /** A link's address; of goods their picture. */
  relevanceLink?: string
}

export interface Relevance {
  /** One of `RELEVANCE`. */
  relevanceType?: number
  relevanceList?: RelevanceEntry[]
  /** The ids of a list that can be played. */
  resourceList?: number[]
}

export interface InteractOption extends Relevance {
  optionTitle?: string
  /** What the lesson answers. */
  choiceContent?: string
}

export const MESSAGE = { STATEMENT: 0, QUESTION: 1 } as const

export interface InteractStep extends Relevance {
  /** Not set past the last step. */
  dataCode?: Flag
  messageType?: number
  interactionContent?: string
  /** Said before the resources. */
  relevanceContent?: string
  choiceList?: InteractOption[]
}
