/** The types of posts in the learning circle (学习圈), the app's social network, and of the comments on them. */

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

/** What a post is about: a lesson (for homework), a questionnaire (for self-checks) or a goal (for check-ins). */
export interface PostTopic {
  /** The id of the lesson, the questionnaire or the goal. */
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
  /** Missing for featured homework in the seed data of the class programme. Its authors get no message about it. */
  featuredBy?: { userId: number; time: number }
  /**
   * The author has deleted the post. If a moderator has hidden it instead, it stays in the author's list of homework.
   */
  isDeletedByAuthor?: boolean
  shareCount: number
  comments: Comment[]
  topic?: PostTopic
  /** Only if the post says what has improved since an earlier self-check: that self-check, and what it is about. */
  selfCheck?: { id: number; category: number }
  /** The post appears only under its lesson and in its author's list of homework. */
  isUnlisted?: boolean
  /** The post is a comment on the short video in `topic`. Messages about the post open the video. */
  isVideoComment?: boolean
}
