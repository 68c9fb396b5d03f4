import { DAY } from '../../core/time'
import type { Post, Writing } from './post'
import { shownPosts } from './posts'
import { slice, type World } from '../../core/world'

/** Nobody sends a message: they are read off the posts, so they go with what is deleted or taken back. */

export type Deed = 'like' | 'comment' | 'feature'
export interface Message {
  deed: Deed
  /** What it was done to. */
  level: 'post' | 'comment' | 'reply'
  target: Pick<Writing, 'userId' | 'content'>
  fromId: number
  time: number
  post: Post
  commentId?: number
  replyId?: number
  /** What a comment or reply says. */
  words?: string
}

type Place = Pick<Message, 'level' | 'post' | 'commentId' | 'replyId'>
const likes = (target: Writing, place: Place): Message[] =>
  [...target.likedBy].map(([fromId, time]) => ({ ...place, deed: 'like', target, fromId, time }))
const answer = (target: Message['target'], { userId, written, content }: Writing, place: Place): Message => ({
  ...place,
  deed: 'comment',
  target,
  fromId: userId,
  time: written,
  words: content,
})

function* messagesOf(post: Post): Generator<Message> {
  const { pickedBy } = post
  yield* likes(post, { level: 'post', post })
  if (pickedBy)
    yield { deed: 'feature', level: 'post', post, target: post, fromId: pickedBy.userId, time: pickedBy.time }
  for (const comment of post.comments) {
    const { commentId, replies } = comment
    yield answer(post, comment, { level: 'post', post, commentId })
    yield* likes(comment, { level: 'comment', post, commentId })
    for (const [place, reply] of replies.entries()) {
      const { replyId, toUserId = comment.userId } = reply
      const answered = replies.slice(0, place).findLast(({ userId }) => userId === reply.toUserId) ?? comment
      yield answer({ ...answered, userId: toUserId }, reply, { level: 'comment', post, commentId, replyId })
      yield* likes(reply, { level: 'reply', post, commentId, replyId })
    }
  }
}

const allMessages = (world: World) =>
  shownPosts(world)
    .flatMap((post) => [...messagesOf(post)])
    .sort((a, b) => b.time - a.time)

/** What others did to a member's words, the newest first. */
export const messagesTo = (world: World, userId: number) =>
  allMessages(world).filter(({ target, fromId }) => target.userId === userId && fromId !== userId)

/** The comments and replies that a member wrote. */
export const commentsBy = (world: World, userId: number) =>
  allMessages(world).filter(({ deed, fromId }) => deed === 'comment' && fromId === userId)

/** When each member last looked; who hasn't in this world did so a day before it began. */
const looks = slice((world) => ({ before: world.now() - DAY, last: new Map<number, number>() }))

export function markMessagesRead(world: World, userId: number) {
  looks(world).last.set(userId, world.now())
}

export function unreadMessages(world: World, userId: number): number {
  const { before, last } = looks(world)
  return messagesTo(world, userId).filter(({ time }) => time > (last.get(userId) ?? before)).length
}
