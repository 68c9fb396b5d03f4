import { MESSAGE_EVENT, MESSAGE_FILTER, MESSAGE_SOURCE, type InteractionMessage } from '@/apis/records/circleMessages'
import { push } from '@/navigation'
import { POST_PAGE, REPLIES_PAGE } from '@/services/posts/post'
import { openShortVideo } from '@/services/shortVideos'

/** The option that shows all messages. The request then contains no filter. */
export const ALL_MESSAGES = 0
export const MESSAGE_FILTER_OPTIONS = [
  { value: ALL_MESSAGES, label: '全部消息' },
  { value: MESSAGE_FILTER.RECEIVED_COMMENTS, label: '收到的评论' },
  { value: MESSAGE_FILTER.SENT_COMMENTS, label: '发出的评论' },
  { value: MESSAGE_FILTER.LIKES, label: '赞' },
  { value: MESSAGE_FILTER.FEATURED_POSTS, label: '被精选' },
]

/** The `resourceType` of a message about a post. All other messages are about comments. */
const POST_RESOURCE = 1

interface EventSettings {
  /** The `MESSAGE_SOURCE` to which the event belongs. A message has its source in the field `type`. */
  source: number
  /** Shown below the message's first line. */
  detail?: 'thumbsUp' | 'commentText'
  /** Opens what the message is about. */
  openTarget(message: InteractionMessage): unknown
}

// In messages from the circle, `fromId` is the id of a forum. In messages about videos, it is the id of the video.
// For `openShortVideo`, the id 0 means none: the video tab then opens as usual.
const openPost = ({ postId }: InteractionMessage) => push(POST_PAGE, { postId })
const openReplies = ({ commentId, fromId: forumId, postId }: InteractionMessage) =>
  push(REPLIES_PAGE, { commentId, forumId, postId })
const openVideoComment = ({ fromId: videoId = 0, commentId }: InteractionMessage) =>
  openShortVideo({ videoId, commentId })
const openVideoReply = ({ fromId: videoId = 0, commentId, replyId }: InteractionMessage) =>
  openShortVideo({ videoId, commentId, replyId })

const { CIRCLE, VIDEO } = MESSAGE_SOURCE

/** The settings for each `MESSAGE_EVENT`, which a message has in its field `contentType`. */
const EVENT_SETTINGS: Partial<Record<number, EventSettings>> = {
  [MESSAGE_EVENT.POST_LIKED]: { source: CIRCLE, detail: 'thumbsUp', openTarget: openPost },
  [MESSAGE_EVENT.POST_COMMENTED]: { source: CIRCLE, detail: 'commentText', openTarget: openPost },
  [MESSAGE_EVENT.POST_FEATURED]: { source: CIRCLE, openTarget: openPost },
  [MESSAGE_EVENT.COMMENT_LIKED]: { source: CIRCLE, detail: 'thumbsUp', openTarget: openReplies },
  [MESSAGE_EVENT.COMMENT_REPLIED]: { source: CIRCLE, detail: 'commentText', openTarget: openReplies },
  [MESSAGE_EVENT.REPLY_LIKED]: { source: CIRCLE, detail: 'thumbsUp', openTarget: openReplies },
  [MESSAGE_EVENT.VIDEO_COMMENT_LIKED]: { source: VIDEO, detail: 'thumbsUp', openTarget: openVideoComment },
  [MESSAGE_EVENT.VIDEO_COMMENT_FEATURED]: { source: VIDEO, openTarget: openVideoComment },
  [MESSAGE_EVENT.VIDEO_COMMENT_REPLIED]: { source: VIDEO, detail: 'commentText', openTarget: openVideoReply },
}

export const getMessageDetail = ({ contentType }: InteractionMessage) => EVENT_SETTINGS[contentType]?.detail

/** Opens what the message is about. Does nothing for events that this version of the app doesn't know. */
export function openMessageTarget(message: InteractionMessage) {
  const settings = EVENT_SETTINGS[message.contentType]
  // If the source doesn't fit the event, it isn't clear what the ids in the message mean.
  const hasExpectedSource = settings?.source === message.type
  if (hasExpectedSource) settings.openTarget(message)
}

/** Names the post or comment that the message is about, such as `帖子：今天…`. Returns `''` for an unknown source. */
export function describeMessageTarget({ type, resourceType, resourceContent = '' }: InteractionMessage): string {
  const isFromCircle = type === MESSAGE_SOURCE.CIRCLE
  if (!isFromCircle && type !== MESSAGE_SOURCE.VIDEO) return ''
  const isPost = isFromCircle && resourceType === POST_RESOURCE
  return (isPost ? '帖子：' : '评论：') + resourceContent
}
