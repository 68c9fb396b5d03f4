import type { CircleMessage } from '@/apis/records/circle'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import {
  getCommentsBy,
  markMessagesRead,
  getMessagesTo,
  type MessageAction,
  type Message,
} from '../database/circle/messages'
import { getPerson } from '../database/circle/people'
import { formatTimeAgo } from '../database/circle/rows'

type MessageKind = [contentType: number, text: string]

/** By what has happened, and to what. */
const CIRCLE_MESSAGES: Record<string, MessageKind> = {
  'like post': [1, '赞了你的帖子'],
  'comment post': [2, '评论了你的帖子'],
  'like comment': [3, '赞了你的评论'],
  'like reply': [4, '赞了你的回复'],
  'comment comment': [5, '回复了你的评论'],
  'feature post': [6, '将你的帖子设为精选'],
}

/** Comments on short videos are stored as posts, and replies to them as comments on these posts. */
const VIDEO_MESSAGES: Record<MessageAction, MessageKind> = {
  like: [7, '赞了你的评论'],
  feature: [8, '将你的评论设为精选'],
  comment: [9, '回复了你的评论'],
}

function toRow(db: Database, message: Message, viewerId: number): Complete<CircleMessage> {
  const { action, level, post, target, fromId, commentId, replyId } = message
  const isVideoMessage = post.shortVideo && level === 'post'
  const [contentType, text] = isVideoMessage ? VIDEO_MESSAGES[action] : CIRCLE_MESSAGES[`${action} ${level}`]
  const { nickName, headImgUrl } = getPerson(db, fromId)
  const isSentByViewer = fromId === viewerId
  return {
    contentType,
    sourceUserName: nickName,
    sourceUserHeadImg: headImgUrl,
    content: isSentByViewer ? text.replace('你', getPerson(db, target.userId).nickName) : text,
    commentContent: message.text,
    resourceType: level === 'post' && !isVideoMessage ? 1 : 2,
    resourceContent: target.content || '[图片]',
    createTime: formatTimeAgo(db, message.time),
    postId: post.postId,
    ...(isVideoMessage
      ? { type: 1, fromId: post.about?.id, commentId: post.postId, replyId: commentId }
      : { type: 0, fromId: post.forumId, commentId, replyId }),
  }
}

/** The `type` that asks for the user's own comments. The other types ask for messages from others. */
const SENT_COMMENTS = '2'
const ACTIONS: Record<string, MessageAction> = { 1: 'comment', 3: 'like', 4: 'feature' }

export default defineEndpoints({
  messageList: ({ db, requireUser, fields: { type, currentPage, pageSize } }) => {
    const { userId } = requireUser()
    const messages =
      type === SENT_COMMENTS
        ? getCommentsBy(db, userId)
        : getMessagesTo(db, userId).filter(({ action }) => !type || action === ACTIONS[type])
    markMessagesRead(db, userId)
    return paginate(messages, currentPage, pageSize).map((message) => toRow(db, message, userId))
  },
})
