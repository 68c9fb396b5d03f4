/** Messages that tell users what others have done with their posts and comments. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'

/** The values of `type` in a message: whether it is about the circle, or about a comment on a short video. */
export const MESSAGE_SOURCE = { CIRCLE: 0, VIDEO: 1 } as const

/** The values of `contentType` in a message: what has happened. */
export const MESSAGE_EVENT = {
  POST_LIKED: 1,
  POST_COMMENTED: 2,
  COMMENT_LIKED: 3,
  REPLY_LIKED: 4,
  COMMENT_REPLIED: 5,
  POST_FEATURED: 6,
  VIDEO_COMMENT_LIKED: 7,
  VIDEO_COMMENT_FEATURED: 8,
  VIDEO_COMMENT_REPLIED: 9,
} as const

/** The `type` in a request for messages. Without it, the server returns all messages that the user has received. */
export const MESSAGE_FILTER = { RECEIVED_COMMENTS: 1, SENT_COMMENTS: 2, LIKES: 3, FEATURED_POSTS: 4 } as const

/** Tells the current user what another user has done with one of their posts, comments or replies. */
export interface InteractionMessage {
  type: CodeOf<typeof MESSAGE_SOURCE>
  contentType: CodeOf<typeof MESSAGE_EVENT>
  /** The other user. */
  sourceUserHeadImg?: string
  sourceUserName?: string
  /** Such as `赞了你的帖子`. */
  content?: string
  /** The text of a new comment or reply. */
  commentContent?: string
  /** Whether the message is about a post (1) or a comment (any other number). */
  resourceType?: number
  /** The text of the post or comment that the message is about. */
  resourceContent?: string
  /** Such as `3分钟前`. */
  createTime?: string
  postId?: number
  commentId?: number
  replyId?: number
  /** Id of the post's forum, or of the video. */
  fromId?: number
}

// The platform's name for this type.
export type { InteractionMessage as CircleMessage }
