/**
 * The posts of the learning circle (学习圈), the app's social network. Other features publish posts here too. Before you
 * store what a user has written, call `requireWriter`, which rejects users who aren't allowed to write.
 *
 *     const { userId } = requireWriter(call)
 *     const post = publishPost(db, { userId, forumId: FORUM.DIET, content, images })
 */

import { CIRCLE_ERROR, POST_STATUS } from '../../../src/apis/records/circle'
import { defineTable, type Database } from '../../core/database'
import { rejectWithCode } from '../../core/endpoints'
import { removeEmoji } from './emoji'
import { FORUM } from './forums'
import type { Post, UserText } from './post'
import { createSeedPosts } from './seedPosts'

/** All posts, including hidden and deleted ones. */
export const getCircle = defineTable((db) => ({ posts: createSeedPosts(db) }))

/** An id as the app sends it, or as a number. */
export type Id = number | string | undefined

// Finding posts

export const isHomework = ({ forumId }: Post) => forumId === FORUM.HOMEWORK
export const isHidden = ({ status }: Post) => status === POST_STATUS.HIDDEN

/**
 * Returns the posts that exist so far. Call `createRemainingSeedPosts` first if the seed posts of all other features
 * have to be among them.
 */
export const getVisiblePosts = (db: Database) => getCircle(db).posts.filter((post) => !isHidden(post))

/** The tables of other features that publish posts while they create their seed data. */
const tablesWithPosts: Array<(db: Database) => unknown> = []
export function registerTableWithPosts(table: (db: Database) => unknown) {
  tablesWithPosts.push(table)
}

/**
 * Creates the registered tables, and so their posts. Otherwise, a table is only created when a request uses it for the
 * first time. Tables that exist already stay as they are.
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
/** The other fields that posts, comments and replies have in common. */
export const createTextDefaults = (db: Database) => ({
  writtenAt: db.now(),
  anonymousLikeCount: 0,
  likedBy: new Map<number, number>(),
})

type NewPost = NewText & Pick<Post, 'forumId'> & Partial<Post>

export function publishPost(db: Database, fields: NewPost): Post {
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

const featuredChangeListeners: PostListener[] = []
/** Runs `listener` after a moderator has featured a post, or has stopped featuring it. */
export function onFeaturedChange(listener: PostListener) {
  featuredChangeListeners.push(listener)
}

export function setFeatured(db: Database, post: Post, moderatorId: number, isFeatured: boolean) {
  post.isFeatured = isFeatured
  post.featuredBy = isFeatured ? { userId: moderatorId, time: db.now() } : undefined
  for (const listener of featuredChangeListeners) listener(db, post)
}

// Likes

export const countLikes = ({ anonymousLikeCount, likedBy }: UserText) => anonymousLikeCount + likedBy.size

export function setLike(db: Database, { likedBy }: UserText, userId: number, isLiked: boolean) {
  if (!isLiked) likedBy.delete(userId)
  else if (!likedBy.has(userId)) likedBy.set(userId, db.now())
}
