import { MESSAGE_EVENT, MESSAGE_FILTER, MESSAGE_SOURCE, type CircleMessage } from '@/apis/records/circleMessages'
import { push } from '@/navigation'
import { openShortVideo } from '@/services/shortVideos'
import { POST_PAGE, REPLIES_PAGE } from '@/services/posts/post'

export const ALL_MESSAGES = 0
export const FILTERS = [
  { value: ALL_MESSAGES, label: '全部消息' },
  { value: MESSAGE_FILTER.RECEIVED_COMMENTS, label: '收到的评论' },
  { value: MESSAGE_FILTER.SENT_COMMENTS, label: '发出的评论' },
  { value: MESSAGE_FILTER.LIKES, label: '赞' },
  { value: MESSAGE_FILTER.FEATURED_POSTS, label: '被精选' },
]

interface MessageKind {
  /** One of `MESSAGE_SOURCE`. */
  source: number
  /** What is shown below the sentence that says what has happened: a thumb, or the text of the new comment. */
  detail?: 'like' | 'comment'
  /** Opens what the message is about. */
  open(message: CircleMessage): unknown
}

const openPost = ({ postId }: CircleMessage) => push(POST_PAGE, { postId })
const openReplies = ({ commentId, fromId, postId }: CircleMessage) =>
  push(REPLIES_PAGE, { commentId, forumId: fromId, postId })
const openVideoComment = ({ fromId = 0, commentId }: CircleMessage) => openShortVideo({ videoId: fromId, commentId })
const openVideoReply = ({ fromId = 0, commentId, replyId }: CircleMessage) =>
  openShortVideo({ videoId: fromId, commentId, replyId })

const { CIRCLE, VIDEO } = MESSAGE_SOURCE

/** By `contentType`. */
const MESSAGE_KINDS: Partial<Record<number, MessageKind>> = {
  [MESSAGE_EVENT.POST_LIKED]: { source: CIRCLE, detail: 'like', open: openPost },
  [MESSAGE_EVENT.POST_COMMENTED]: { source: CIRCLE, detail: 'comment', open: openPost },
  [MESSAGE_EVENT.POST_FEATURED]: { source: CIRCLE, open: openPost },
  [MESSAGE_EVENT.COMMENT_LIKED]: { source: CIRCLE, detail: 'like', open: openReplies },
  [MESSAGE_EVENT.COMMENT_REPLIED]: { source: CIRCLE, detail: 'comment', open: openReplies },
  [MESSAGE_EVENT.REPLY_LIKED]: { source: CIRCLE, detail: 'like', open: openReplies },
  [MESSAGE_EVENT.VIDEO_COMMENT_LIKED]: { source: VIDEO, detail: 'like', open: openVideoComment },
  [MESSAGE_EVENT.VIDEO_COMMENT_FEATURED]: { source: VIDEO, open: openVideoComment },
  [MESSAGE_EVENT.VIDEO_COMMENT_REPLIED]: { source: VIDEO, detail: 'comment', open: openVideoReply },
}

export const getDetail = ({ contentType }: CircleMessage) => MESSAGE_KINDS[contentType]?.detail

/** Opens what the message is about. Does nothing for kinds of messages that this version of the app doesn't know. */
export function openMessage(message: CircleMessage) {
  const kind = MESSAGE_KINDS[message.contentType]
  if (kind?.source === message.type) kind.open(message)
}

/** The `resourceType` of a message about a post. All other messages are about comments. */
const POST_RESOURCE = 1

/**
 * Names the post or comment that the message is about, such as `帖子：今天…`. Returns `''` for an unknown kind of message.
 */
export function describeResource({ type, resourceType, resourceContent = '' }: CircleMessage): string {
  if (type !== CIRCLE && type !== VIDEO) return ''
  const isPost = type === CIRCLE && resourceType === POST_RESOURCE
  return (isPost ? '帖子：' : '评论：') + resourceContent
}
