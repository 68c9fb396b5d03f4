import type { CircleMessage } from '@/apis/records/circle'
import { push } from '@/navigation'
import { openShortVideo } from '@/services/content'
import { POST_PAGE, REPLIES_PAGE } from '@/services/posts/post'

export const ALL = 0
export const FILTERS = ['全部消息', '收到的评论', '发出的评论', '赞', '被精选'].map((label, value) => ({
  label,
  value,
}))

export const FROM = { CIRCLE: 0, VIDEO: 1 } as const
const A_POST = 1

interface Kind {
  from: number
  /** What stands between the sender and the target. */
  mark?: 'like' | 'words'
  open(message: CircleMessage): unknown
}

const toPost = ({ postId }: CircleMessage) => push(POST_PAGE, { postId })
const toReplies = ({ commentId, fromId, postId }: CircleMessage) =>
  push(REPLIES_PAGE, { commentId, forumId: fromId, postId })
const toVideo = ({ fromId = 0, commentId }: CircleMessage, replyId?: number) =>
  openShortVideo({ videoId: fromId, commentId, replyId })

/** By `contentType`. */
const KINDS: Partial<Record<number, Kind>> = {
  1: { from: FROM.CIRCLE, mark: 'like', open: toPost },
  2: { from: FROM.CIRCLE, mark: 'words', open: toPost },
  3: { from: FROM.CIRCLE, mark: 'like', open: toReplies },
  4: { from: FROM.CIRCLE, mark: 'like', open: toReplies },
  5: { from: FROM.CIRCLE, mark: 'words', open: toReplies },
  6: { from: FROM.CIRCLE, open: toPost },
  7: { from: FROM.VIDEO, mark: 'like', open: toVideo },
  8: { from: FROM.VIDEO, open: toVideo },
  9: { from: FROM.VIDEO, mark: 'words', open: (message) => toVideo(message, message.replyId) },
}

export const markOf = ({ contentType }: CircleMessage) => KINDS[contentType]?.mark

export function openMessage(message: CircleMessage) {
  const kind = KINDS[message.contentType]
  if (kind?.from === message.type) kind.open(message)
}

export function targetOf({ type, resourceType, resourceContent = '' }: CircleMessage): string {
  if (type !== FROM.CIRCLE && type !== FROM.VIDEO) return ''
  return (type === FROM.CIRCLE && resourceType === A_POST ? '帖子：' : '评论：') + resourceContent
}
