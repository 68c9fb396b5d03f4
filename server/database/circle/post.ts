/** The types of posts in the learning circle (学习圈), the app's social network, and of the comments on them. */

import type { POST_LESSON_TYPE, POST_STATUS } from '../../../src/apis/records/circle'
import type { CodeOf } from '../../../src/utils/codes'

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
  /** Missing if the post isn't about a lesson. */
  lessonType?: CodeOf<typeof POST_LESSON_TYPE>
  /** How many users have studied the lesson. */
  learnerCount?: number
  /** The training camp that the lesson belongs to. */
  trainingId?: number
  /** Whether the app leaves out the card that posts about a lesson have. */
  hidesCard?: boolean
}

export interface Post extends UserText {
  postId: number
  forumId: number
  images: string[]
  status: (typeof POST_STATUS)[keyof typeof POST_STATUS]
  /** Whether a moderator has marked the post as a good one. */
  isFeatured: boolean
  /**
   * The moderator who has featured the post, and when. The author gets a message about that. Missing for featured
   * homework in the seed data of the class programme.
   */
  featuredBy?: { userId: number; time: number }
  /**
   * Whether the author has deleted the post. Its status is then `HIDDEN`, as if a moderator had hidden it. But hidden
   * homework stays in its author's list, and deleted homework doesn't.
   */
  isDeletedByAuthor?: boolean
  shareCount: number
  comments: Comment[]
  topic?: PostTopic
  /**
   * If the post says what has improved since an earlier self-check: the id of that self-check, and the `CHECK_CATEGORY`
   * of the improvement.
   */
  selfCheck?: { id: number; category: number }
  /** Whether the post appears only under its lesson and in its author's list of homework. */
  isUnlisted?: boolean
  /** Whether the post is a comment on the short video in `topic`. Messages about the post open the video. */
  isVideoComment?: boolean
}
