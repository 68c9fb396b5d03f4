import { CIRCLE_ERROR, POST_STATUS } from '../../../src/apis/records/circle'
import { defineTable, type Database } from '../../core/database'
import { rejectWithCode } from '../../core/endpoints'
import type { Comment, Post, Reply, UserText } from './post'
import { createSeedPosts } from './seedPosts'

/**
 * The posts of the learning circle (学习圈), the app's social network, with their comments and replies. Other subjects
 * publish posts here too. Call `requireWriter` first: it rejects users who may not write.
 *
 *     const { userId } = requireWriter(call)
 *     const post = publishPost(db, { userId, forumId: FORUM.DIET, content, images })
 */
export const getCircle = defineTable((db) => ({ posts: createSeedPosts(db) }))

type Id = number | string | undefined

// Finding posts

export const isHidden = ({ status }: Post) => status === POST_STATUS.HIDDEN

export const getVisiblePosts = (db: Database) => getCircle(db).posts.filter((post) => !isHidden(post))

const tablesWithPosts: Array<(db: Database) => unknown> = []
/** Registers a table of another subject whose seed data include posts. See `getAllVisiblePosts`. */
export function registerTableWithPosts(table: (db: Database) => unknown) {
  tablesWithPosts.push(table)
}

/**
 * Like `getVisiblePosts`, but first creates the tables of other subjects whose seed data include posts. A table is only
 * created when it is used for the first time, so its posts may still be missing in `getVisiblePosts`.
 */
export function getAllVisiblePosts(db: Database) {
  for (const createTable of tablesWithPosts) createTable(db)
  return getVisiblePosts(db)
}

/** Throws if the post doesn't exist or is hidden. The app expects a different error code for each case. */
export function getPost(db: Database, id: Id): Post {
  const post = getCircle(db).posts.find(({ postId }) => postId === Number(id))
  if (!post) return rejectWithCode(CIRCLE_ERROR.NOT_FOUND, '该帖子不存在')
  if (isHidden(post)) return rejectWithCode(CIRCLE_ERROR.POST_GONE, '该帖子已被删除或无法查看')
  return post
}

// Changing posts

type NewText = Pick<UserText, 'userId' | 'content'>
const createUserText = (db: Database) => ({
  writtenAt: db.now(),
  anonymousLikeCount: 0,
  likedBy: new Map<number, number>(),
})

/** The server can't store emoji. */
export const removeEmoji = (text: string) => text.replace(/[\p{Extended_Pictographic}\u200d\ufe0f]/gu, '')

export function publishPost(db: Database, fields: NewText & Pick<Post, 'forumId'> & Partial<Post>): Post {
  const post: Post = {
    ...createUserText(db),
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
/** Runs `listener` after an author has deleted a post. For subjects whose own data belong to a post. */
export function onPostDeleted(listener: PostListener) {
  deletionListeners.push(listener)
}

/** Deletes a post for its author. Moderators use `hidePost`. */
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

const cleanComment = (text: string) => removeEmoji(text).replace(/ {2,}/g, ' ')

type CommentListener = (db: Database, post: Post, comment: Comment) => void
const commentListeners: CommentListener[] = []
/** Runs `listener` after a user has written a comment. It doesn't run for seed data. */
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
    ...createUserText(db),
    commentId: db.createId(),
    replies: [],
    ...fields,
    content: cleanComment(fields.content),
  }
  post.comments.push(comment)
  return comment
}

export function addReply(db: Database, comment: Comment, fields: NewText & Partial<Reply>): Reply {
  const reply: Reply = {
    ...createUserText(db),
    replyId: db.createId(),
    ...fields,
    content: cleanComment(fields.content),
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

export function getReply(comments: Comment[], id: Id): Reply {
  const replies = comments.flatMap((comment) => comment.replies)
  const reply = replies.find(({ replyId }) => replyId === Number(id))
  return reply ?? rejectWithCode(CIRCLE_ERROR.REPLY_GONE, '该回复已被删除或无法查看')
}

export function removeComment(post: Post, removedComment: Comment) {
  post.comments = post.comments.filter((comment) => comment !== removedComment)
}

export function removeReply(post: Post, removedReply: Reply) {
  for (const comment of post.comments) comment.replies = comment.replies.filter((reply) => reply !== removedReply)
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
