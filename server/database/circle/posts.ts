/**
 * The mock server's posts of the learning circle (学习圈), which is the app's social network. Other features publish posts
 * here too. Before you store what a user has written, call `requireWriter`, which rejects users who aren't allowed to
 * write.
 *
 *     const { userId } = requireWriter(call)
 *     const post = publishPost(db, { userId, forumId: FORUM.DIET, content, images })
 */

import { CIRCLE_ERROR, POST_STATUS } from '../../../src/apis/records/circle'
import { defineTable, type Database } from '../../core/database'
import { throwRejectionWithCode } from '../../core/endpoints'
import { removeEmoji } from './emoji'
import { FORUM } from './forums'
import type { Post, UserText } from './post'
import { createSeedPosts } from './seedPosts'

/** All posts that exist so far, including hidden and deleted ones. */
export const getAllPosts = defineTable(createSeedPosts)

/** An id as the app sends it, or as a number. */
export type RequestedId = number | string | undefined

// Finding posts

export const isHomework = ({ forumId }: Post) => forumId === FORUM.HOMEWORK
export const isHidden = ({ status }: Post) => status === POST_STATUS.HIDDEN

/**
 * Returns the posts that everybody can see. Posts of a table that no request has used yet are missing: see
 * `registerTableWithPosts`.
 */
export const getVisiblePosts = (db: Database) => getAllPosts(db).filter((post) => !isHidden(post))

const tablesWithPosts: Array<(db: Database) => unknown> = []

/**
 * Call this for a table that publishes posts while it creates its seed data. Such a table is slow to create, so the
 * circle creates it only when it needs the posts. For seed posts that don't depend on another table, use
 * `registerSeedPosts`.
 */
export function registerTableWithPosts(table: (db: Database) => unknown) {
  tablesWithPosts.push(table)
}

/** Creates the registered tables that no request has used yet. */
function createRegisteredTables(db: Database) {
  for (const createTable of tablesWithPosts) createTable(db)
}

/**
 * Returns all posts that everybody can see, even those of tables that no request has used yet. Use this to count what
 * users have done.
 */
export function getVisiblePostsOfAllTables(db: Database): Post[] {
  createRegisteredTables(db)
  return getVisiblePosts(db)
}

/** Returns all homework of a user, also that of the class programme. */
export const getHomeworkBy = (db: Database, userId: number) =>
  getVisiblePostsOfAllTables(db).filter((post) => post.userId === userId && isHomework(post))

const findPost = (db: Database, id: RequestedId) => getAllPosts(db).find(({ postId }) => postId === Number(id))

/**
 * Returns the post with this id. Rejects the request if the post doesn't exist or is hidden. The app expects a
 * different code for each case.
 */
export function getPost(db: Database, id: RequestedId): Post {
  let post = findPost(db, id)
  if (!post) {
    // It may belong to a table that no request has used yet.
    createRegisteredTables(db)
    post = findPost(db, id)
  }
  if (!post) return throwRejectionWithCode(CIRCLE_ERROR.NOT_FOUND, '该帖子不存在')
  if (isHidden(post)) return throwRejectionWithCode(CIRCLE_ERROR.POST_GONE, '该帖子已被删除或无法查看')
  return post
}

// Changing posts

export type NewText = Pick<UserText, 'userId' | 'content'>

/** Returns the fields that every new post, comment or reply has in addition to those of `NewText`. */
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
  getAllPosts(db).push(post)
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
