import { defineTable, type Database } from '../../core/database'
import { throwError } from '../../core/endpoints'
import type { Comment, Post, Reply, UserText } from './post'
import { seedPosts } from './seedPosts'

/**
 * The posts of the circle, with their comments and replies. Other subjects publish posts here too. Call `requireWriter` first: it
 * rejects users who may not write.
 *
 *     const { userId } = requireWriter(call)
 *     const post = publishPost(world, { userId, forumId: FORUM.DIET, content, images })
 */
export const circle = defineTable((db) => ({ posts: seedPosts(db) }))

/** The codes with which requests for missing content are rejected. */
export const GONE = { FOR_GOOD: 30002, POST: 30003, COMMENT: 30004, REPLY: 30005 } as const

type Id = number | string | undefined

// Posts

export const getVisiblePosts = (db: Database) => circle(db).posts.filter(({ state }) => state !== 0)

const postSeeders: Array<(db: Database) => unknown> = []
/** Registers a function that creates the seed data of another subject, if these contain posts. */
export const registerPostSeeder = (seeder: (db: Database) => unknown) => void postSeeders.push(seeder)

/**
 * Like `getVisiblePosts`, with the posts in the seed data of all subjects. A subject creates these data only when they are needed,
 * so they may still be missing in `getVisiblePosts`.
 */
export function getAllPosts(db: Database) {
  for (const createSeeds of postSeeders) createSeeds(db)
  return getVisiblePosts(db)
}

export function getPost(db: Database, id: Id): Post {
  const post = circle(db).posts.find(({ postId }) => postId === Number(id)) ?? throwError(GONE.FOR_GOOD, '该帖子不存在')
  return post.state === 0 ? throwError(GONE.POST, '该帖子已被删除或无法查看') : post
}

type NewText = Pick<UserText, 'userId' | 'content'>
const createUserText = (db: Database) => ({ writtenAt: db.now(), likes: 0, likedBy: new Map<number, number>() })

/** The server can't store emoji. */
export const removeEmoji = (text: string) => text.replace(/[\p{Extended_Pictographic}\u200d\ufe0f]/gu, '')

export function publishPost(db: Database, fields: NewText & Pick<Post, 'forumId'> & Partial<Post>): Post {
  const post: Post = {
    ...createUserText(db),
    postId: db.createId(),
    images: [],
    picked: 0,
    state: 1,
    shares: 0,
    comments: [],
    ...fields,
    content: removeEmoji(fields.content),
  }
  circle(db).posts.push(post)
  return post
}

/** Hides a post from everybody, for good. */
export function hidePost(post: Post) {
  post.state = 0
}

type PostListener = (db: Database, post: Post) => void
const deletionListeners: PostListener[] = []
/** For subjects whose own data belong to a post. */
export const onPostDeleted = (listener: PostListener) => void deletionListeners.push(listener)

/** The author deletes the post. */
export function deletePost(db: Database, post: Post) {
  hidePost(post)
  post.deleted = true
  for (const listener of deletionListeners) listener(db, post)
}

const featureListeners: PostListener[] = []
/** The listener also runs when a post isn't featured any more. */
export const onPostFeatured = (listener: PostListener) => void featureListeners.push(listener)

export function featurePost(db: Database, post: Post, moderatorId: number, isFeatured: boolean) {
  post.picked = isFeatured ? 1 : 0
  post.pickedBy = isFeatured ? { userId: moderatorId, time: db.now() } : undefined
  for (const listener of featureListeners) listener(db, post)
}

// Comments and replies

/** Like `removeEmoji`, and several spaces become one. */
const cleanComment = (text: string) => removeEmoji(text).replace(/ {2,}/g, ' ')

type CommentListener = (db: Database, post: Post, comment: Comment) => void
const commentListeners: CommentListener[] = []
export const onPostCommented = (listener: CommentListener) => void commentListeners.push(listener)

/** A user writes a comment. */
export function writeComment(db: Database, post: Post, text: NewText) {
  const comment = addComment(db, post, text)
  for (const listener of commentListeners) listener(db, post, comment)
}

/** Adds a comment without running the listeners, for seed data. */
export function addComment(db: Database, post: Post, fields: NewText & Partial<Comment>): Comment {
  const comment = {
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
  const reply = { ...createUserText(db), replyId: db.createId(), ...fields, content: cleanComment(fields.content) }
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
  return throwError(GONE.COMMENT, '该评论已被删除或无法查看')
}

export const getReply = (comments: Comment[], id: Id): Reply =>
  comments.flatMap(({ replies }) => replies).find(({ replyId }) => replyId === Number(id)) ??
  throwError(GONE.REPLY, '该回复已被删除或无法查看')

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

export const countLikes = ({ likes, likedBy }: UserText) => likes + likedBy.size

export function setLike(db: Database, { likedBy }: UserText, userId: number, isLiked: boolean) {
  if (isLiked) likedBy.set(userId, likedBy.get(userId) ?? db.now())
  else likedBy.delete(userId)
}
