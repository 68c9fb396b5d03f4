/**
 * The posts of the learning circle (学习圈), the app's social network, with their comments and replies. Other features
 * publish posts here too. Call `requireWriter` first: it rejects users who may not write.
 *
 *     const { userId } = requireWriter(call)
 *     const post = publishPost(db, { userId, forumId: FORUM.DIET, content, images })
 */

import { CIRCLE_ERROR, POST_STATUS } from '../../../src/apis/records/circle'
import { defineTable, type Database } from '../../core/database'
import { rejectWithCode } from '../../core/endpoints'
import { FORUM } from './forums'
import type { Comment, Post, Reply, UserText } from './post'
import { createSeedPosts } from './seedPosts'

/** All posts, including hidden and deleted ones. */
export const getCircle = defineTable((db) => ({ posts: createSeedPosts(db) }))

/** An id as the app sends it, or as a number. */
type Id = number | string | undefined

// Finding posts

export const isHomework = ({ forumId }: Post) => forumId === FORUM.HOMEWORK
export const isHidden = ({ status }: Post) => status === POST_STATUS.HIDDEN

/** Some seed posts may not exist yet: see `createRemainingSeedPosts`. */
export const getVisiblePosts = (db: Database) => getCircle(db).posts.filter((post) => !isHidden(post))

const tablesWithPosts: Array<(db: Database) => unknown> = []
/** Registers a table of another feature that publishes posts while it creates its seed data. */
export function registerTableWithPosts(table: (db: Database) => unknown) {
  tablesWithPosts.push(table)
}

/**
 * Creates the registered tables, and so their posts. Without this call, a table is only created when it is used for the
 * first time. The second call does nothing.
 */
export function createRemainingSeedPosts(db: Database) {
  for (const createTable of tablesWithPosts) createTable(db)
}

/** Rejects the request if the post doesn't exist or is hidden. The app expects a different code for each case. */
export function getPost(db: Database, id: Id): Post {
  const post = getCircle(db).posts.find(({ postId }) => postId === Number(id))
  if (!post) return rejectWithCode(CIRCLE_ERROR.NOT_FOUND, '该帖子不存在')
  if (isHidden(post)) return rejectWithCode(CIRCLE_ERROR.POST_GONE, '该帖子已被删除或无法查看')
  return post
}

// Changing posts

export type NewText = Pick<UserText, 'userId' | 'content'>
const createTextDefaults = (db: Database) => ({
  writtenAt: db.now(),
  anonymousLikeCount: 0,
  likedBy: new Map<number, number>(),
})

/** Emoji, and what their skin colors, flags and combinations consist of. */
const EMOJI_PARTS = /[\p{Extended_Pictographic}\p{Emoji_Modifier}\p{Regional_Indicator}\u200d\u20e3\ufe0f]/gu
/** Some servers can't store emoji. This one drops them, so the app can't rely on getting a text back unchanged. */
export const removeEmoji = (text: string) => text.replace(EMOJI_PARTS, '')
/** Returns whether anything would be left of the text without emoji. */
export const hasTextBesidesEmoji = (text: string) => removeEmoji(text).trim() !== ''

export function publishPost(db: Database, fields: NewText & Pick<Post, 'forumId'> & Partial<Post>): Post {
  const post: Post = {
    ...createTextDefaults(db),
    postId: db.createId(),
    images: [],
    isFeatured: false,
    status: POST_STATUS.NORMAL,
    shareCount: 0,
    comments: [],
    ...fields,
    content: removeEmoji(fields.content),
  }
  getCircle(db).posts.push(post)
  return post
}

/** Hides a post from everybody, for good. */
export function hidePost(post: Post) {
  post.status = POST_STATUS.HIDDEN
}

type PostListener = (db: Database, post: Post) => void
const deletionListeners: PostListener[] = []
/** Runs `listener` after an author has deleted a post, but not after a moderator has hidden one. */
export function onPostDeleted(listener: PostListener) {
  deletionListeners.push(listener)
}

/** Deletes a post at the request of its author. Moderators use `hidePost` instead. */
export function deletePost(db: Database, post: Post) {
  hidePost(post)
  post.isDeletedByAuthor = true
  for (const listener of deletionListeners) listener(db, post)
}

const featureListeners: PostListener[] = []
/** Runs `listener` after a moderator has featured a post, or has stopped featuring it. */
export function onFeaturedChange(listener: PostListener) {
  featureListeners.push(listener)
}

export function setFeatured(db: Database, post: Post, moderatorId: number, isFeatured: boolean) {
  post.isFeatured = isFeatured
  post.featuredBy = isFeatured ? { userId: moderatorId, time: db.now() } : undefined
  for (const listener of featureListeners) listener(db, post)
}

// Comments and replies

/** In comments and replies, several spaces become one. */
const cleanCommentText = (text: string) => removeEmoji(text).replace(/ {2,}/g, ' ')

type CommentListener = (db: Database, post: Post, comment: Comment) => void
const commentListeners: CommentListener[] = []
/** Runs `listener` after a user has written a comment. It doesn't run for seed data, nor for replies. */
export function onPostCommented(listener: CommentListener) {
  commentListeners.push(listener)
}

/** Adds a comment that a user has just written. */
export function publishComment(db: Database, post: Post, text: NewText) {
  const comment = addComment(db, post, text)
  for (const listener of commentListeners) listener(db, post, comment)
}

/** Adds a comment without running the listeners, for seed data. */
export function addComment(db: Database, post: Post, fields: NewText & Partial<Comment>): Comment {
  const comment: Comment = {
    ...createTextDefaults(db),
    commentId: db.createId(),
    replies: [],
    ...fields,
    content: cleanCommentText(fields.content),
  }
  post.comments.push(comment)
  return comment
}

/** Adds a reply, both for users and for seed data. */
export function addReply(db: Database, comment: Comment, fields: NewText & Partial<Reply>): Reply {
  const reply: Reply = {
    ...createTextDefaults(db),
    replyId: db.createId(),
    ...fields,
    content: cleanCommentText(fields.content),
  }
  comment.replies.push(reply)
  return reply
}

/** Finds a comment and its post. Without a `postId`, all posts are searched. */
export function getComment(db: Database, id: Id, postId?: Id): { post: Post; comment: Comment } {
  const posts = postId ? [getPost(db, postId)] : getVisiblePosts(db)
  for (const post of posts) {
    const comment = post.comments.find(({ commentId }) => commentId === Number(id))
    if (comment) return { post, comment }
  }
  return rejectWithCode(CIRCLE_ERROR.COMMENT_GONE, '该评论已被删除或无法查看')
}

/** Finds a reply to one of the comments, and that comment. */
export function getReply(comments: Comment[], id: Id): { comment: Comment; reply: Reply } {
  for (const comment of comments) {
    const reply = comment.replies.find(({ replyId }) => replyId === Number(id))
    if (reply) return { comment, reply }
  }
  return rejectWithCode(CIRCLE_ERROR.REPLY_GONE, '该回复已被删除或无法查看')
}

export function removeComment(post: Post, removedComment: Comment) {
  post.comments = post.comments.filter((comment) => comment !== removedComment)
}

export function removeReply(comment: Comment, removedReply: Reply) {
  comment.replies = comment.replies.filter((reply) => reply !== removedReply)
}

/** All comments on a post, and all replies to them. */
export const getCommentsAndReplies = (post: Post): UserText[] =>
  post.comments.flatMap((comment) => [comment, ...comment.replies])

// Likes

export const countLikes = ({ anonymousLikeCount, likedBy }: UserText) => anonymousLikeCount + likedBy.size

export function setLike(db: Database, { likedBy }: UserText, userId: number, isLiked: boolean) {
  if (!isLiked) likedBy.delete(userId)
  else if (!likedBy.has(userId)) likedBy.set(userId, db.now())
}
