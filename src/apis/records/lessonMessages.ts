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
  /** Moderators have featured the message. */
  isRecommend?: boolean
  /** Moderators have hidden the message from everybody. */
  shield?: boolean
  /** A misspelled "reply": a moderator has commented on the message, with the text in `teacherContent`. */
  teacherReplay?: boolean
  teacherContent?: string
  /** The current user has liked the message. */
  messageUserIfBePraised?: boolean | number
  messageUserBePraisedCount?: number
  /** The current user is a moderator. */
  homeworkAdmin?: boolean
}

/** The user's draft of a message about a lesson. The server keeps it. */
export interface HomeworkDraft {
  homeworkContent?: string
  /** The forbidden words that the server found in the message. */
  sensitiveWord?: string[] | null
}
