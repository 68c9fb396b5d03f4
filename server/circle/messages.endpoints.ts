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
  getCommentsBy,
  getMessagesTo,
  markMessagesRead,
  type Message,
  type MessageEvent,
} from '../database/circle/messages'
import { getPerson } from '../database/circle/people'
import { formatTimeAgo } from '../database/circle/rows'

/** The messages that tell users what others have done with their posts and comments, such as liking them. */

/** `contentType` is one of `MESSAGE_EVENT`. The text is what the app shows. */
interface MessageKind {
  contentType: number
  text: string
}

const CIRCLE_MESSAGES: Record<MessageEvent, MessageKind> = {
  postLiked: { contentType: MESSAGE_EVENT.POST_LIKED, text: '赞了你的帖子' },
  postFeatured: { contentType: MESSAGE_EVENT.POST_FEATURED, text: '将你的帖子设为精选' },
  postCommented: { contentType: MESSAGE_EVENT.POST_COMMENTED, text: '评论了你的帖子' },
  commentLiked: { contentType: MESSAGE_EVENT.COMMENT_LIKED, text: '赞了你的评论' },
  commentReplied: { contentType: MESSAGE_EVENT.COMMENT_REPLIED, text: '回复了你的评论' },
  replyLiked: { contentType: MESSAGE_EVENT.REPLY_LIKED, text: '赞了你的回复' },
}

/** Comments on short videos are stored as posts, and replies to them as comments on these posts. */
const VIDEO_MESSAGES: Partial<Record<MessageEvent, MessageKind>> = {
  postLiked: { contentType: MESSAGE_EVENT.VIDEO_COMMENT_LIKED, text: '赞了你的评论' },
  postFeatured: { contentType: MESSAGE_EVENT.VIDEO_COMMENT_FEATURED, text: '将你的评论设为精选' },
  postCommented: { contentType: MESSAGE_EVENT.VIDEO_COMMENT_REPLIED, text: '回复了你的评论' },
}

/** See `resourceType` in `CircleMessage`. */
const RESOURCE_TYPE = { POST: 1, COMMENT: 2 }

/** The fields with which the app opens the post, the comment or the video. */
function getLinkFields({ post, commentId, replyId }: Message, isVideoMessage: boolean) {
  return isVideoMessage
    ? { type: MESSAGE_SOURCE.VIDEO, fromId: post.about?.id, commentId: post.postId, replyId: commentId }
    : { type: MESSAGE_SOURCE.CIRCLE, fromId: post.forumId, commentId, replyId }
}

function toMessageRow(db: Database, message: Message, viewerId: number): Complete<CircleMessage> {
  const { event, post, target, senderId } = message
  const videoMessage = post.isVideoComment ? VIDEO_MESSAGES[event] : undefined
  const { contentType, text } = videoMessage ?? CIRCLE_MESSAGES[event]
  const isAboutPost = !videoMessage && event.startsWith('post')
  const sender = getPerson(db, senderId)
  // In the list of the viewer's own comments, the text names the other user: 回复了林老师的评论.
  const isSentByViewer = senderId === viewerId
  return {
    contentType,
    sourceUserName: sender.nickName,
    sourceUserHeadImg: sender.headImgUrl,
    content: isSentByViewer ? text.replace('你', getPerson(db, target.userId).nickName) : text,
    commentContent: message.answer,
    resourceType: isAboutPost ? RESOURCE_TYPE.POST : RESOURCE_TYPE.COMMENT,
    resourceContent: target.content || '[图片]',
    createTime: formatTimeAgo(db, message.time),
    postId: post.postId,
    ...getLinkFields(message, videoMessage !== undefined),
  }
}

/** The events for each `type` of the request that asks for messages from others. */
const FILTERED_EVENTS: Partial<Record<number, MessageEvent[]>> = {
  [MESSAGE_FILTER.RECEIVED_COMMENTS]: ['postCommented', 'commentReplied'],
  [MESSAGE_FILTER.LIKES]: ['postLiked', 'commentLiked', 'replyLiked'],
  [MESSAGE_FILTER.FEATURED_POSTS]: ['postFeatured'],
}

function getRequestedMessages(db: Database, userId: number, filter: number): Message[] {
  if (filter === MESSAGE_FILTER.SENT_COMMENTS) return getCommentsBy(db, userId)
  const messages = getMessagesTo(db, userId)
  if (!filter) return messages
  return messages.filter(({ event }) => FILTERED_EVENTS[filter]?.includes(event))
}

export default defineEndpoints({
  messageList: ({ db, requireUser, fields: { type, currentPage, pageSize } }) => {
    const { userId } = requireUser()
    const messages = getRequestedMessages(db, userId, Number(type ?? 0))
    markMessagesRead(db, userId)
    return paginate(messages, currentPage, pageSize).map((message) => toMessageRow(db, message, userId))
  },
})
