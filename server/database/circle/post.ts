import type { POST_STATUS } from '../../../src/apis/records/circle'

/** The fields that posts, comments and replies have in common. */
export interface UserText {
  /** The author. */
  userId: number
  writtenAt: number
  content: string
  /** The number of likes in the seed data for which no user is stored. They count in addition to `likedBy`. */
  anonymousLikeCount: number
  /** The users who like the text, each with the time of the like. */
  likedBy: Map<number, number>
}

export interface Reply extends UserText {
  replyId: number
  /** The author of the reply that this one replies to. Missing if it replies to the comment. */
  toUserId?: number
}

export interface Comment extends UserText {
  commentId: number
  replies: Reply[]
}

/** What a post is about: the lesson of homework, the form of a self-check, or the plan of a check-in. */
export interface About {
  id: number
  name: string
  picture: string
  /** One of `POST_LESSON_TYPE`. Missing if the post isn't about a lesson. */
  lessonType?: number
  /** How many users have studied the lesson. */
  learnerCount?: number
  /** The training camp that the lesson belongs to. */
  trainingId?: number
  /** The app shows no card for the lesson in the post. */
  hidesCard?: boolean
}

export interface Post extends UserText {
  postId: number
  forumId: number
  images: string[]
  status: (typeof POST_STATUS)[keyof typeof POST_STATUS]
  /** A moderator has marked the post as a good one. */
  isFeatured: boolean
  /** Missing for some featured posts of the seed data. Their authors get no message about it. */
  featuredBy?: { userId: number; time: number }
  /** The author has deleted the post. Posts that a moderator has hidden stay in the author's list of homework. */
  isDeletedByAuthor?: boolean
  shareCount: number
  comments: Comment[]
  about?: About
  /** The self-check whose result the author shares, and the category of what has improved. */
  selfCheck?: { id: number; category: number }
  /** The post appears only under its lesson and in its author's list of homework. */
  isUnlisted?: boolean
  /** The post is a comment on the short video in `about`. Messages about the post open the video. */
  isVideoComment?: boolean
}
