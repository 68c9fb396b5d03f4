/** The messages that tell users what others have done with their posts and comments, such as liking them. */

import {
  MESSAGE_EVENT,
  MESSAGE_FILTER,
  MESSAGE_SOURCE,
  type CircleMessage,
} from '../../src/apis/records/circleMessages'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import {
  getAnswerMessagesFrom,
  getMessagesTo,
  markMessagesRead,
  type CircleEvent,
  type Message,
} from '../database/circle/messages'
import { getPerson } from '../database/circle/people'
import { formatTimeAgo } from '../database/circle/rows'

/** The values of `resourceType` in `CircleMessage`. */
const RESOURCE_TYPE = { POST: 1, COMMENT: 2 }

/** How the server describes an event to the app. */
interface EventDescription {
  /** One of `MESSAGE_EVENT`. */
  contentType: number
  /** One of `RESOURCE_TYPE`: what was liked, featured or answered. */
  resourceType: number
  /** What the app shows after the name of the other user. */
  text: string
}

const describePostEvent = (contentType: number, text: string): EventDescription => ({
  contentType,
  resourceType: RESOURCE_TYPE.POST,
  text,
})
const describeCommentEvent = (contentType: number, text: string): EventDescription => ({
  contentType,
  resourceType: RESOURCE_TYPE.COMMENT,
  text,
})

const CIRCLE_EVENTS: Record<CircleEvent, EventDescription> = {
  postLiked: describePostEvent(MESSAGE_EVENT.POST_LIKED, '赞了你的帖子'),
  postFeatured: describePostEvent(MESSAGE_EVENT.POST_FEATURED, '将你的帖子设为精选'),
  postCommented: describePostEvent(MESSAGE_EVENT.POST_COMMENTED, '评论了你的帖子'),
  commentLiked: describeCommentEvent(MESSAGE_EVENT.COMMENT_LIKED, '赞了你的评论'),
  commentReplied: describeCommentEvent(MESSAGE_EVENT.COMMENT_REPLIED, '回复了你的评论'),
  replyLiked: describeCommentEvent(MESSAGE_EVENT.REPLY_LIKED, '赞了你的回复'),
}

/**
 * Comments on short videos are stored as posts, and replies to them as comments on these posts. The app has no messages
 * for likes of such replies, so these are described as events of the circle.
 */
const VIDEO_EVENTS: Partial<Record<CircleEvent, EventDescription>> = {
  postLiked: describeCommentEvent(MESSAGE_EVENT.VIDEO_COMMENT_LIKED, '赞了你的评论'),
  postFeatured: describeCommentEvent(MESSAGE_EVENT.VIDEO_COMMENT_FEATURED, '将你的评论设为精选'),
  postCommented: describeCommentEvent(MESSAGE_EVENT.VIDEO_COMMENT_REPLIED, '回复了你的评论'),
}

/** Returns the fields with which the app opens the post, the comment or the video. */
function getLinkFields({ post, commentId, replyId }: Message, isVideoEvent: boolean) {
  return isVideoEvent
    ? { type: MESSAGE_SOURCE.VIDEO, fromId: post.topic?.id, commentId: post.postId, replyId: commentId }
    : { type: MESSAGE_SOURCE.CIRCLE, fromId: post.forumId, commentId, replyId }
}

function toMessageRow(db: Database, message: Message, viewerId: number): Complete<CircleMessage> {
  const { event, post, target, senderId } = message
  const videoEvent = post.isVideoComment ? VIDEO_EVENTS[event] : undefined
  const { contentType, resourceType, text } = videoEvent ?? CIRCLE_EVENTS[event]
  const sender = getPerson(db, senderId)
  // In the list of the viewer's own comments, the text names the other user: 回复了林老师的评论.
  const isSentByViewer = senderId === viewerId
  return {
    contentType,
    sourceUserName: sender.nickName,
    sourceUserHeadImg: sender.headImgUrl,
    content: isSentByViewer ? text.replace('你', () => getPerson(db, target.userId).nickName) : text,
    commentContent: message.answer,
    resourceType,
    resourceContent: target.content || '[图片]',
    createTime: formatTimeAgo(db, message.time),
    postId: post.postId,
    ...getLinkFields(message, videoEvent !== undefined),
  }
}

/** Stands for a request without a `type`: it asks for all messages that the user has received. */
const ALL_RECEIVED = 0
/**
 * Which events belong to the other values of `type`. `SENT_COMMENTS` isn't about messages that the user has received.
 */
const EVENTS_BY_FILTER: Partial<Record<number, CircleEvent[]>> = {
  [MESSAGE_FILTER.RECEIVED_COMMENTS]: ['postCommented', 'commentReplied'],
  [MESSAGE_FILTER.LIKES]: ['postLiked', 'commentLiked', 'replyLiked'],
  [MESSAGE_FILTER.FEATURED_POSTS]: ['postFeatured'],
}

function getRequestedMessages(db: Database, userId: number, filter: number): Message[] {
  if (filter === MESSAGE_FILTER.SENT_COMMENTS) return getAnswerMessagesFrom(db, userId)
  const messages = getMessagesTo(db, userId)
  if (filter === ALL_RECEIVED) return messages
  return messages.filter(({ event }) => EVENTS_BY_FILTER[filter]?.includes(event))
}

export default defineEndpoints({
  messageList: ({ db, requireUser, fields: { type, currentPage, pageSize } }) => {
    const { userId } = requireUser()
    const messages = getRequestedMessages(db, userId, Number(type ?? ALL_RECEIVED))
    // Opening any of the lists marks all messages as read.
    markMessagesRead(db, userId)
    return paginate(messages, currentPage, pageSize).map((message) => toMessageRow(db, message, userId))
  },
})
