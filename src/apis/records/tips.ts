/**
 * Tips (感恩) that users give each other for posts and comments. Field names are the server's. The server calls tips
 * "gratitude".
 */

import type { CodeOf } from '@/utils/codes'

/** What a tip is for. `HELP` is a comment on a post whose author asks for help. */
export const TIP_RESOURCE = { POST: 1, COMMENT: 2, HELP: 3 } as const

/** The `gratitudeType` in the request for a user's tips. */
export const TIP_DIRECTION = { GIVEN: 1, RECEIVED: 2 } as const

/** What the user sees before tipping. */
export interface GratitudeRewardView {
  /** The amounts to choose from. */
  gratitudeAmount?: (number | string)[] | null
  /** The user's coin balance. */
  remainingSum?: number | string
  /** How many users have tipped. */
  gratitudeNum?: number
  /** The avatars of some of these users. */
  gratitudeImage?: string[] | null
  /** The terms, as HTML. */
  gratitudeAgreement?: string
}

/** A post or comment for which the user has given or received a tip. */
export interface GratitudeRecord {
  postId: number
  content?: string
  forumName?: string
  resourceType?: CodeOf<typeof TIP_RESOURCE>
  /** How many users have tipped for the post or comment. */
  gratitudeNum?: number
}
