/**
 * The mock server's messages, which tell users what others have done with their posts, comments and replies. Messages
 * aren't stored, but derived from the posts. So a message disappears when the comment is deleted, or the like is taken
 * back.
 */

import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import type { Comment, Post, Reply, UserText } from './post'
import { getVisiblePostsOfAllTables } from './posts'

/** What has happened to a text. `commentReplied` also stands for a reply to another reply. */
export type CircleEvent =
  'postLiked' | 'postFeatured' | 'postCommented' | 'commentLiked' | 'commentReplied' | 'replyLiked'

export interface Message {
  event: CircleEvent
  /** The user who has liked, featured or replied to the text. */
  senderId: number
  time: number
  /** The text that was liked, featured or replied to. Its author receives the message. */
  target: Pick<UserText, 'userId' | 'content'>
  /** The post to which the target belongs. The target can also be the post itself. */
  post: Post
  /** The comment that was written or liked, or to which the reply belongs. */
  commentId?: number
  /** The reply that was written or liked. */
  replyId?: number
  /** The text of the new comment or reply. */
  commentOrReply?: string
}

type MessageSubject = Pick<Message, 'event' | 'post' | 'commentId' | 'replyId'>

const createLikeMessages = (target: UserText, subject: MessageSubject): Message[] =>
  [...target.likedBy].map(([senderId, time]) => ({ ...subject, target, senderId, time }))

const createCommentOrReplyMessage = (
  commentOrReply: UserText,
  target: Message['target'],
  subject: MessageSubject,
): Message => ({
  ...subject,
  target,
  senderId: commentOrReply.userId,
  time: commentOrReply.writtenAt,
  commentOrReply: commentOrReply.content,
})

const createPostMessages = (post: Post): Message[] => [
  ...createLikeMessages(post, { event: 'postLiked', post }),
  ...createFeaturedMessages(post),
  ...post.comments.flatMap((comment) => createCommentMessages(post, comment)),
]

function createFeaturedMessages(post: Post): Message[] {
  if (!post.featuredBy) return []
  const { userId: senderId, time } = post.featuredBy
  return [{ event: 'postFeatured', post, target: post, senderId, time }]
}

function createCommentMessages(post: Post, comment: Comment): Message[] {
  const { commentId, replies } = comment
  return [
    createCommentOrReplyMessage(comment, post, { event: 'postCommented', post, commentId }),
    ...createLikeMessages(comment, { event: 'commentLiked', post, commentId }),
    ...replies.flatMap((reply) => createReplyMessages(post, comment, reply)),
  ]
}

function createReplyMessages(post: Post, comment: Comment, reply: Reply): Message[] {
  const { commentId } = comment
  const { replyId } = reply
  const target = findReplyTarget(comment, reply)
  return [
    createCommentOrReplyMessage(reply, target, { event: 'commentReplied', post, commentId, replyId }),
    ...createLikeMessages(reply, { event: 'replyLiked', post, commentId, replyId }),
  ]
}

/**
 * Returns the text that a reply answers. A reply stores only the user whom it answers, so this is the latest earlier
 * reply by that user.
 */
function findReplyTarget(comment: Comment, reply: Reply): Message['target'] {
  if (!reply.toUserId) return comment
  const earlierReplies = comment.replies.slice(0, comment.replies.indexOf(reply))
  const target = earlierReplies.findLast(({ userId }) => userId === reply.toUserId)
  if (target) return target
  // The answered reply has been deleted. Its author still gets the message, which then quotes the comment.
  return { userId: reply.toUserId, content: comment.content }
}

/** Returns the messages to all users, the newest first. */
const getAllMessages = (db: Database) =>
  getVisiblePostsOfAllTables(db)
    .flatMap(createPostMessages)
    .sort((a, b) => b.time - a.time)

/** Returns the messages about what others have done with the user's texts. */
export const getMessagesTo = (db: Database, userId: number) =>
  getAllMessages(db).filter(({ target, senderId }) => target.userId === userId && senderId !== userId)

/** Returns a message for each comment and reply that the user has written, also for those on their own posts. */
export const getMessagesAboutCommentsBy = (db: Database, userId: number) =>
  getAllMessages(db).filter(({ commentOrReply, senderId }) => commentOrReply !== undefined && senderId === userId)

// Unread messages

const getReadTimes = defineTable((db) => ({
  /** When each user has last opened the messages. Users who never have are missing. */
  byUser: new Map<number, number>(),
  /** Users who have never opened their messages have read those from before this time. */
  defaultReadAt: db.now() - DAY,
}))

export function markMessagesRead(db: Database, userId: number) {
  getReadTimes(db).byUser.set(userId, db.now())
}

export function countUnreadMessages(db: Database, userId: number): number {
  const { byUser, defaultReadAt } = getReadTimes(db)
  const readAt = byUser.get(userId) ?? defaultReadAt
  return getMessagesTo(db, userId).filter(({ time }) => time > readAt).length
}
