import type { CircleMessage } from '@/apis/records/circle'
import { push } from '@/navigation'
import { openShortVideo } from '@/services/content'
import { POST_PAGE, REPLIES_PAGE } from '@/services/posts/post'

export const ALL_MESSAGES = 0
export const FILTERS = [
  { value: ALL_MESSAGES, label: '全部消息' },
  { value: 1, label: '收到的评论' },
  { value: 2, label: '发出的评论' },
  { value: 3, label: '赞' },
  { value: 4, label: '被精选' },
]

/** The `type` of a message: what it comes from. */
export const MESSAGE_TYPE = { CIRCLE: 0, VIDEO: 1 } as const
/** The `resourceType` of a message about a post. All others are about comments. */
const POST_RESOURCE = 1

interface MessageKind {
  type: number
  /** Shown below the sentence that says what has happened: a thumb, or the text of a comment. */
  detail?: 'like' | 'comment'
  /** Opens what the message is about. */
  open(message: CircleMessage): unknown
}

const openPost = ({ postId }: CircleMessage) => push(POST_PAGE, { postId })
const openReplies = ({ commentId, fromId, postId }: CircleMessage) =>
  push(REPLIES_PAGE, { commentId, forumId: fromId, postId })
const openVideo = ({ fromId = 0, commentId }: CircleMessage, replyId?: number) =>
  openShortVideo({ videoId: fromId, commentId, replyId })

/** By `contentType`. */
const MESSAGE_KINDS: Partial<Record<number, MessageKind>> = {
  1: { type: MESSAGE_TYPE.CIRCLE, detail: 'like', open: openPost },
  2: { type: MESSAGE_TYPE.CIRCLE, detail: 'comment', open: openPost },
  3: { type: MESSAGE_TYPE.CIRCLE, detail: 'like', open: openReplies },
  4: { type: MESSAGE_TYPE.CIRCLE, detail: 'like', open: openReplies },
  5: { type: MESSAGE_TYPE.CIRCLE, detail: 'comment', open: openReplies },
  6: { type: MESSAGE_TYPE.CIRCLE, open: openPost },
  7: { type: MESSAGE_TYPE.VIDEO, detail: 'like', open: openVideo },
  8: { type: MESSAGE_TYPE.VIDEO, open: openVideo },
  9: { type: MESSAGE_TYPE.VIDEO, detail: 'comment', open: (message) => openVideo(message, message.replyId) },
}

export const getDetail = ({ contentType }: CircleMessage) => MESSAGE_KINDS[contentType]?.detail

/** Opens what the message is about. Does nothing for kinds of messages that this version of the app doesn't know. */
export function openMessage(message: CircleMessage) {
  const kind = MESSAGE_KINDS[message.contentType]
  if (kind?.type === message.type) kind.open(message)
}

/** Says what the message is about. Empty if the app doesn't know the type of the message. */
export function describeSubject({ type, resourceType, resourceContent = '' }: CircleMessage): string {
  if (type !== MESSAGE_TYPE.CIRCLE && type !== MESSAGE_TYPE.VIDEO) return ''
  const isPost = type === MESSAGE_TYPE.CIRCLE && resourceType === POST_RESOURCE
  return (isPost ? '帖子：' : '评论：') + resourceContent
}
