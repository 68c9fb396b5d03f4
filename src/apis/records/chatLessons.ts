/**
 * A chat lesson (互动学习, the server's "interactive learning") looks like a chat: the lesson sends messages and asks
 * questions, and the user taps prepared answers. It consists of numbered steps.
 *
 * Field names are the server's. Types that begin with `Interact` are about chat lessons, too.
 */

import type { CodeOf } from '@/utils/codes'
import type { Flag } from './common'

/** A lesson in the list of chat lessons. */
export interface ChatLessonRow {
  id: number
  title?: string
  describe?: string
  img?: string
  /** How many users have studied the lesson. */
  learnNum?: number | string
}

export interface ChatLessonIntro {
  title?: string
  /** The first message of the lesson. */
  introduce?: string
  /** The text for sharing the lesson. */
  describe?: string
  /** The picture for sharing the lesson. */
  img?: string
  /** Despite its name, the avatar beside the messages of the lesson. */
  shareImg?: string
  /** The avatar beside the messages of the user. */
  userImg?: string
  /** The number of steps. */
  processCount?: number
  /** 1 if the user can give a tip for the lesson. */
  gratitudeStatus?: number | string
  /** 1 if the page shows the contact details of an assistant. */
  businessCardStatus?: number | string
  /** Despite its name, the assistant's name. */
  parentName?: string
  /** Despite its name, the assistant's phone number. */
  parentTelphone?: string
  /** Despite its name, the assistant's QR code. */
  parentQRcode?: string
  /** Whether the user may open the main self-check form (id 1), to which steps can link. */
  auth?: Flag
}

/**
 * Whether a lesson is locked, and how far the user has come with unlocking it. For this, the user shares a link to the
 * lesson, and enough friends have to open the lesson through the link. The lesson is locked while `unlockState` is set
 * and `lockState` isn't.
 */
export interface ChatLessonLock {
  /** Despite its name, whether the lesson is one that users have to unlock. It stays set after they have done so. */
  unlockState?: Flag
  /** Despite its name, whether the user has unlocked the lesson. */
  lockState?: Flag
  /** How many friends have to open the lesson. */
  unlockNum?: number
  /** How many more friends have to open the lesson. */
  needToShareNum?: number
  /** The friends who have opened the lesson. */
  alreadyShareInfoList?: Array<{ headImg?: string }>
}

/** What a step or an answer links to. */
export const LINKED_CONTENT_TYPE = {
  AUDIO: 1,
  COURSE: 2,
  SELF_CHECK: 3,
  /** A practical class. */
  CLASS: 4,
  LINK: 5,
  GOODS: 6,
  /** The food diary. */
  DIET: 7,
  /** The user's goals (小目标). */
  GOALS: 8,
} as const

export interface LinkedItem {
  /** The id of the content. For audio lessons and courses, use `resourceList` instead. */
  resourceId?: number
  relevanceTitle?: string
  /** The length in seconds, for audio lessons and courses. */
  relevanceDate?: number
  /** The address of a link, or the picture of goods. */
  relevanceLink?: string
}

/** What a step or an answer links to. The server's word for it is "relevance". */
export interface LinkedContent {
  relevanceType?: CodeOf<typeof LINKED_CONTENT_TYPE>
  relevanceList?: LinkedItem[]
  /** The ids of the audio lessons or courses in `relevanceList`, in the same order. */
  resourceList?: number[]
}

/** A prepared answer to a question. */
export interface ChatAnswer extends LinkedContent {
  optionTitle?: string
  /** What the lesson says after the user has chosen this answer. */
  choiceContent?: string
}

/** The values of `messageType` in a step. */
export const STEP_TYPE = { STATEMENT: 0, QUESTION: 1 } as const

export interface ChatStep extends LinkedContent {
  /** Whether the lesson has a step with the requested number. */
  dataCode?: Flag
  messageType?: CodeOf<typeof STEP_TYPE>
  /** The statement or the question. */
  interactionContent?: string
  /** A second message, which is shown above the linked content. */
  relevanceContent?: string
  choiceList?: ChatAnswer[]
}

// The platform's names for these types.
export type {
  ChatLessonLock as InteractUnlockState,
  ChatStep as InteractStep,
  ChatLessonIntro as InteractIntro,
  ChatAnswer as InteractOption,
}
