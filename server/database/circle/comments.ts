/** The mock server's comments on the posts of the learning circle, and the replies to them. */

import { CIRCLE_ERROR } from '../../../src/apis/records/circle'
import type { Database } from '../../core/database'
import { throwRejectionWithCode } from '../../core/endpoints'
import { removeEmoji } from './emoji'
import type { Comment, Post, Reply, UserText } from './post'
import { createTextDefaults, getPost, getVisiblePosts, type NewText, type RequestedId } from './posts'

/** Removes emoji from a comment or reply, and replaces several spaces with one. */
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
export function getComment(db: Database, id: RequestedId, postId?: RequestedId): { post: Post; comment: Comment } {
  const posts = postId ? [getPost(db, postId)] : getVisiblePosts(db)
  for (const post of posts) {
    const comment = post.comments.find(({ commentId }) => commentId === Number(id))
    if (comment) return { post, comment }
  }
  return throwRejectionWithCode(CIRCLE_ERROR.COMMENT_GONE, '该评论已被删除或无法查看')
}

/** Finds a reply to one of the comments, and that comment. */
export function getReply(comments: Comment[], id: RequestedId): { comment: Comment; reply: Reply } {
  for (const comment of comments) {
    const reply = comment.replies.find(({ replyId }) => replyId === Number(id))
    if (reply) return { comment, reply }
  }
  return throwRejectionWithCode(CIRCLE_ERROR.REPLY_GONE, '该回复已被删除或无法查看')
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
