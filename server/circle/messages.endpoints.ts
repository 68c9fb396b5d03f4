import type { CircleMessage } from '@/apis/records/circle'
import { commentsBy, markMessagesRead, messagesTo, type Deed, type Message } from '../world/circle/messages'
import { personOf } from '../world/circle/people'
import { since } from '../world/circle/rows'
import { family, pageOf, type Said } from '../core/family'
import type { World } from '../core/world'

type Kind = [contentType: number, says: string]
const IN_CIRCLE: Record<string, Kind> = {
  'like post': [1, '赞了你的帖子'],
  'comment post': [2, '评论了你的帖子'],
  'like comment': [3, '赞了你的评论'],
  'like reply': [4, '赞了你的回复'],
  'comment comment': [5, '回复了你的评论'],
  'feature post': [6, '将你的帖子设为精选'],
}
/** Under a short video the post is called a comment, and its comments replies. */
const UNDER_VIDEO: Record<Deed, Kind> = {
  like: [7, '赞了你的评论'],
  feature: [8, '将你的评论设为精选'],
  comment: [9, '回复了你的评论'],
}

function rowOf(world: World, message: Message, viewerId: number): Said<CircleMessage> {
  const { deed, level, post, target, fromId, commentId, replyId } = message
  const video = post.shortVideo && level === 'post'
  const [contentType, says] = video ? UNDER_VIDEO[deed] : IN_CIRCLE[`${deed} ${level}`]
  const { nickName, headImgUrl } = personOf(world, fromId)
  return {
    contentType,
    sourceUserName: nickName,
    sourceUserHeadImg: headImgUrl,
    content: fromId === viewerId ? says.replace('你', personOf(world, target.userId).nickName) : says,
    commentContent: message.words,
    resourceType: level === 'post' && !video ? 1 : 2,
    resourceContent: target.content || '[图片]',
    createTime: since(world, message.time),
    postId: post.postId,
    ...(video
      ? { type: 1, fromId: post.about?.id, commentId: post.postId, replyId: commentId }
      : { type: 0, fromId: post.forumId, commentId, replyId }),
  }
}

const SENT = '2'
const DEEDS: Record<string, Deed> = { 1: 'comment', 3: 'like', 4: 'feature' }

export default family({
  messageList: ({ world, me, fields: { type, currentPage, pageSize } }) => {
    const { userId } = me()
    const found =
      type === SENT
        ? commentsBy(world, userId)
        : messagesTo(world, userId).filter(({ deed }) => !type || deed === DEEDS[type])
    markMessagesRead(world, userId)
    return pageOf(found, currentPage, pageSize).map((message) => rowOf(world, message, userId))
  },
})
