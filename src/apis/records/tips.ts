// Tips, which the screen calls 感恩 and the server "gratitude"

/** The values of `resourceType`: what a tip is for. `HELP` is an answer to somebody who asks for help. */
export const TIP_RESOURCE = { POST: 1, COMMENT: 2, HELP: 3 } as const

/** The `gratitudeType` in the request for a user's tips. */
export const TIP_DIRECTION = { GIVEN: 1, RECEIVED: 2 } as const

/** What the user sees before tipping. */
export interface GratitudeRewardView {
  /** The amounts to choose from. */
  gratitudeAmount?: (number | string)[] | null
  /** The user's coin balance. */
  remainingSum?: number | string
  /** How many users have tipped, and the pictures of some. */
  gratitudeNum?: number
  gratitudeImage?: string[] | null
  /** The terms, as HTML. */
  gratitudeAgreement?: string
}

/** A post or comment for which the user has given or received a tip. */
export interface GratitudeRecord {
  postId: number
  content?: string
  forumName?: string
  /** One of `TIP_RESOURCE`. */
  resourceType?: number
  /** How many tips the post or comment has received from all users. */
  gratitudeNum?: number
}
