import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import type { Post, UserText } from './post'
import { getVisiblePosts } from './posts'

/**
 * Messages tell users what others have done with their posts and comments. They aren't stored, but derived from the posts: so
 * a message disappears when the comment is deleted, or the like is taken back.
 */

export type MessageAction = 'like' | 'comment' | 'feature'
export interface Message {
  action: MessageAction
  /** What somebody has liked, featured or replied to. */
  level: 'post' | 'comment' | 'reply'
  target: Pick<UserText, 'userId' | 'content'>
  /** Who has done it. */
  fromId: number
  time: number
  post: Post
  commentId?: number
  replyId?: number
  /** The text of a comment or reply. */
  text?: string
}

type MessagePlace = Pick<Message, 'level' | 'post' | 'commentId' | 'replyId'>

const createLikeMessages = (target: UserText, place: MessagePlace): Message[] =>
  [...target.likedBy].map(([fromId, time]) => ({ ...place, action: 'like', target, fromId, time }))

const createCommentMessage = (
  target: Message['target'],
  { userId, writtenAt, content }: UserText,
  place: MessagePlace,
): Message => ({ ...place, action: 'comment', target, fromId: userId, time: writtenAt, text: content })

function createMessages(post: Post): Message[] {
  const messages = createLikeMessages(post, { level: 'post', post })
  if (post.pickedBy) {
    const { userId, time } = post.pickedBy
    messages.push({ action: 'feature', level: 'post', post, target: post, fromId: userId, time })
  }
  for (const comment of post.comments) {
    const { commentId, replies } = comment
    messages.push(
      createCommentMessage(post, comment, { level: 'post', post, commentId }),
      ...createLikeMessages(comment, { level: 'comment', post, commentId }),
    )
    for (const [index, reply] of replies.entries()) {
      const { replyId, toUserId = comment.userId } = reply
      // A reply names only the user whom it replies to, so it counts for the latest reply of that user.
      const target = replies.slice(0, index).findLast(({ userId }) => userId === reply.toUserId) ?? comment
      messages.push(
        createCommentMessage({ ...target, userId: toUserId }, reply, { level: 'comment', post, commentId, replyId }),
        ...createLikeMessages(reply, { level: 'reply', post, commentId, replyId }),
      )
    }
  }
  return messages
}

/** The newest first. */
const getAllMessages = (db: Database) =>
  getVisiblePosts(db)
    .flatMap(createMessages)
    .sort((a, b) => b.time - a.time)

/** What others have done with the texts of a user. */
export const getMessagesTo = (db: Database, userId: number) =>
  getAllMessages(db).filter(({ target, fromId }) => target.userId === userId && fromId !== userId)

/** The comments and replies that a user has written. */
export const getCommentsBy = (db: Database, userId: number) =>
  getAllMessages(db).filter(({ action, fromId }) => action === 'comment' && fromId === userId)

/**
 * When each user last read the messages. For all others, the messages of the day before the server was started are unread.
 */
const readTimes = defineTable((db) => ({ default: db.now() - DAY, byUser: new Map<number, number>() }))

export function markMessagesRead(db: Database, userId: number) {
  readTimes(db).byUser.set(userId, db.now())
}

export function countUnreadMessages(db: Database, userId: number): number {
  const readAt = readTimes(db).byUser.get(userId) ?? readTimes(db).default
  return getMessagesTo(db, userId).filter(({ time }) => time > readAt).length
}
