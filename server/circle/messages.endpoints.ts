/** The endpoint for the messages that tell users what others have done with their posts and comments. */

import {
  MESSAGE_EVENT,
  MESSAGE_FILTER,
  MESSAGE_SOURCE,
  type InteractionMessage,
} from '../../src/apis/records/circleMessages'
import type { CodeOf } from '../../src/utils/codes'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import {
  getMessagesAboutCommentsBy,
  getMessagesTo,
  markMessagesRead,
  type CircleEvent,
  type Message,
} from '../database/circle/messages'
import { getPerson } from '../database/circle/people'
import { formatTimeAgo } from '../database/circle/sharedFields'

/** The values of `resourceType` in `InteractionMessage`. */
const RESOURCE_TYPE = { POST: 1, COMMENT: 2 }

/** `receiver` is the author of the post or comment. */
type GetText = (receiver: string) => string

/** How the server describes an event to the app. */
interface EventDescription {
  contentType: CodeOf<typeof MESSAGE_EVENT>
  /** What was liked, featured or replied to. */
  resourceType: CodeOf<typeof RESOURCE_TYPE>
  /** Returns what the app shows after the name of the user who has caused the message. */
  getText: GetText
}

const describePostEvent = (contentType: number, getText: GetText): EventDescription => ({
  contentType,
  resourceType: RESOURCE_TYPE.POST,
  getText,
})
const describeCommentEvent = (contentType: number, getText: GetText): EventDescription => ({
  contentType,
  resourceType: RESOURCE_TYPE.COMMENT,
  getText,
})

const CIRCLE_EVENTS: Record<CircleEvent, EventDescription> = {
  postLiked: describePostEvent(MESSAGE_EVENT.POST_LIKED, (receiver) => `赞了${receiver}的帖子`),
  postFeatured: describePostEvent(MESSAGE_EVENT.POST_FEATURED, (receiver) => `将${receiver}的帖子设为精选`),
  postCommented: describePostEvent(MESSAGE_EVENT.POST_COMMENTED, (receiver) => `评论了${receiver}的帖子`),
  commentLiked: describeCommentEvent(MESSAGE_EVENT.COMMENT_LIKED, (receiver) => `赞了${receiver}的评论`),
  commentReplied: describeCommentEvent(MESSAGE_EVENT.COMMENT_REPLIED, (receiver) => `回复了${receiver}的评论`),
  replyLiked: describeCommentEvent(MESSAGE_EVENT.REPLY_LIKED, (receiver) => `赞了${receiver}的回复`),
}

/**
 * Comments on short videos are stored as posts, and replies to them as comments on these posts. Some of these posts
 * also appear in the circle. The other events can only happen there, so their messages open the circle.
 */
const VIDEO_EVENTS: Partial<Record<CircleEvent, EventDescription>> = {
  postLiked: describeCommentEvent(MESSAGE_EVENT.VIDEO_COMMENT_LIKED, (receiver) => `赞了${receiver}的评论`),
  postFeatured: describeCommentEvent(MESSAGE_EVENT.VIDEO_COMMENT_FEATURED, (receiver) => `将${receiver}的评论设为精选`),
  postCommented: describeCommentEvent(MESSAGE_EVENT.VIDEO_COMMENT_REPLIED, (receiver) => `回复了${receiver}的评论`),
}

/** Returns the fields with which the app opens the post, the comment or the video. */
function getLinkFields({ post, commentId, replyId }: Message, isVideoEvent: boolean) {
  if (isVideoEvent) {
    // For the app, the post is a comment on the video, and the comment is a reply to it.
    return { type: MESSAGE_SOURCE.VIDEO, fromId: post.topic?.id, commentId: post.postId, replyId: commentId }
  }
  return { type: MESSAGE_SOURCE.CIRCLE, fromId: post.forumId, commentId, replyId }
}

function toMessageRow(db: Database, message: Message, viewerId: number): Complete<InteractionMessage> {
  const { event, post, target, senderId } = message
  const videoEvent = post.isVideoComment ? VIDEO_EVENTS[event] : undefined
  const { contentType, resourceType, getText } = videoEvent ?? CIRCLE_EVENTS[event]
  const sender = getPerson(db, senderId)
  // In the list of the viewer's own comments, the text names the other user: "replied to 林老师's comment" instead of
  // "replied to your comment".
  const isSentByViewer = senderId === viewerId
  const receiver = isSentByViewer ? getPerson(db, target.userId).nickName : '你'
  return {
    contentType,
    sourceUserName: sender.nickName,
    sourceUserHeadImg: sender.headImgUrl,
    content: getText(receiver),
    commentContent: message.commentOrReply,
    resourceType,
    resourceContent: target.content || '[图片]',
    createTime: formatTimeAgo(db, message.time),
    postId: post.postId,
    ...getLinkFields(message, videoEvent !== undefined),
  }
}

/** Replaces the `type` if the app sends none, which means all messages that the user has received. */
const ALL_RECEIVED = 0

/**
 * The events that each filter selects from the received messages. `SENT_COMMENTS` is missing, because it selects what
 * the user has written.
 */
const EVENTS_BY_FILTER: Partial<Record<number, CircleEvent[]>> = {
  [MESSAGE_FILTER.RECEIVED_COMMENTS]: ['postCommented', 'commentReplied'],
  [MESSAGE_FILTER.LIKES]: ['postLiked', 'commentLiked', 'replyLiked'],
  [MESSAGE_FILTER.FEATURED_POSTS]: ['postFeatured'],
}

function getRequestedMessages(db: Database, userId: number, filter: number): Message[] {
  if (filter === MESSAGE_FILTER.SENT_COMMENTS) return getMessagesAboutCommentsBy(db, userId)
  const messages = getMessagesTo(db, userId)
  if (filter === ALL_RECEIVED) return messages
  return messages.filter(({ event }) => EVENTS_BY_FILTER[filter]?.includes(event))
}

export default defineEndpoints({
  /** One of the lists of messages, which the app selects with `type`. */
  messageList: ({ db, requireUser, fields: { type, currentPage, pageSize } }) => {
    const { userId } = requireUser()
    const messages = getRequestedMessages(db, userId, Number(type ?? ALL_RECEIVED))
    // Opening any of the lists marks all messages as read.
    markMessagesRead(db, userId)
    return paginate(messages, currentPage, pageSize).map((message) => toMessageRow(db, message, userId))
  },
})
