import { MESSAGE_EVENT, MESSAGE_FILTER, MESSAGE_SOURCE, type CircleMessage } from '@/apis/records/circleMessages'
import { push } from '@/navigation'
import { POST_PAGE, REPLIES_PAGE } from '@/services/posts/post'
import { openShortVideo } from '@/services/shortVideos'

/** The option without a filter. The server has no number for it. */
export const ALL_MESSAGES = 0
export const MESSAGE_FILTER_OPTIONS = [
  { value: ALL_MESSAGES, label: '全部消息' },
  { value: MESSAGE_FILTER.RECEIVED_COMMENTS, label: '收到的评论' },
  { value: MESSAGE_FILTER.SENT_COMMENTS, label: '发出的评论' },
  { value: MESSAGE_FILTER.LIKES, label: '赞' },
  { value: MESSAGE_FILTER.FEATURED_POSTS, label: '被精选' },
]

const { CIRCLE, VIDEO } = MESSAGE_SOURCE

/** The `resourceType` of a message about a post. All other messages are about comments. */
const POST_RESOURCE = 1

interface EventSettings {
  /** The `MESSAGE_SOURCE` to which the event belongs. */
  source: number
  /** Shown below the message's first line: a thumbs-up, or the text of the new comment. */
  detail?: 'like' | 'comment'
  /** Opens what the message is about. */
  openTarget(message: CircleMessage): unknown
}

// In messages from the circle, `fromId` is the id of a forum. In messages about videos, it is the id of the video.
const openPost = ({ postId }: CircleMessage) => push(POST_PAGE, { postId })
const openReplies = ({ commentId, fromId: forumId, postId }: CircleMessage) =>
  push(REPLIES_PAGE, { commentId, forumId, postId })
const openVideoComment = ({ fromId: videoId = 0, commentId }: CircleMessage) => openShortVideo({ videoId, commentId })
const openVideoReply = ({ fromId: videoId = 0, commentId, replyId }: CircleMessage) =>
  openShortVideo({ videoId, commentId, replyId })

/** By `MESSAGE_EVENT`, which a message has in its field `contentType`. */
const EVENT_SETTINGS: Partial<Record<number, EventSettings>> = {
  [MESSAGE_EVENT.POST_LIKED]: { source: CIRCLE, detail: 'like', openTarget: openPost },
  [MESSAGE_EVENT.POST_COMMENTED]: { source: CIRCLE, detail: 'comment', openTarget: openPost },
  [MESSAGE_EVENT.POST_FEATURED]: { source: CIRCLE, openTarget: openPost },
  [MESSAGE_EVENT.COMMENT_LIKED]: { source: CIRCLE, detail: 'like', openTarget: openReplies },
  [MESSAGE_EVENT.COMMENT_REPLIED]: { source: CIRCLE, detail: 'comment', openTarget: openReplies },
  [MESSAGE_EVENT.REPLY_LIKED]: { source: CIRCLE, detail: 'like', openTarget: openReplies },
  [MESSAGE_EVENT.VIDEO_COMMENT_LIKED]: { source: VIDEO, detail: 'like', openTarget: openVideoComment },
  [MESSAGE_EVENT.VIDEO_COMMENT_FEATURED]: { source: VIDEO, openTarget: openVideoComment },
  [MESSAGE_EVENT.VIDEO_COMMENT_REPLIED]: { source: VIDEO, detail: 'comment', openTarget: openVideoReply },
}

export const getMessageDetail = ({ contentType }: CircleMessage) => EVENT_SETTINGS[contentType]?.detail

/** Opens what the message is about. Does nothing for events that this version of the app doesn't know. */
export function openMessageTarget(message: CircleMessage) {
  const settings = EVENT_SETTINGS[message.contentType]
  // With another source, the ids in the message mean something else.
  const hasExpectedSource = settings?.source === message.type
  if (hasExpectedSource) settings.openTarget(message)
}

/** Names the post or comment that the message is about, such as `帖子：今天…`. Returns `''` for an unknown source. */
export function describeMessageTarget({ type, resourceType, resourceContent = '' }: CircleMessage): string {
  if (type !== CIRCLE && type !== VIDEO) return ''
  const isPost = type === CIRCLE && resourceType === POST_RESOURCE
  return (isPost ? '帖子：' : '评论：') + resourceContent
}
