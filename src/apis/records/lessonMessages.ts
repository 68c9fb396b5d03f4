/**
 * Messages that users write about a course of a team or of a gift package. Messages about other lessons are posts of
 * the learning circle (see `circle.ts`). Field names are the server's, which calls these messages "homework".
 */

export interface LessonMessage {
  homeworkId: number
  messageUserId: number
  headImgUrl?: string
  nickName?: string
  /** In milliseconds. */
  writeTime?: number
  homeworkContent?: string
  /** Whether moderators have featured the message. */
  isRecommend?: boolean
  /** Whether moderators have hidden the message from everybody. */
  shield?: boolean
  /** Whether a moderator has replied to the message. `teacherContent` is the text. The name is a misspelled "reply". */
  teacherReplay?: boolean
  teacherContent?: string
  /** Whether the current user has liked the message. */
  messageUserIfBePraised?: boolean | number
  messageUserBePraisedCount?: number
  /** Whether the current user is a moderator. */
  homeworkAdmin?: boolean
}

/** The `source` of a message in requests about it. The server keeps the messages about the class programme apart. */
export const MESSAGE_SOURCE = { LESSON: 1, PROGRAMME: 2 } as const

/** What moderators can do with a message: the `type` in requests of `getTeamHomeworkFunction`. */
export const MODERATION_TYPE = { COMMENT: 1, FEATURE: 2, UNFEATURE: 3, HIDE: 4 } as const

/** The user's draft of a message about a lesson. The server keeps it. */
export interface LessonMessageDraft {
  homeworkContent?: string
  /** The forbidden words that the server found in the message. */
  sensitiveWord?: string[] | null
}

// The platform's name for this type.
export type { LessonMessageDraft as HomeworkDraft }
