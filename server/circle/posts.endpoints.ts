/** The endpoints for writing a post, and for what users and moderators can do with it. */

import { CIRCLE_ERROR, MAX_PICTURES, POST_STATUS } from '../../src/apis/records/circle'
import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { findForbiddenWords, rejectForbiddenWords, requireModerator, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { hasTextBesidesEmoji } from '../database/circle/emoji'
import { getAllPosts, deletePost, getPost, hidePost, publishPost, setFeatured, setLike } from '../database/circle/posts'
import { deleteDraft, getDraft, saveDraft } from './drafts'
import { getRequestedForum } from './forumRows'

const MAX_LENGTH = 10_000

/** Selects the draft of a new post, of which each user has one. See `drafts.ts`. */
const DRAFT_KEY = 'post'

const getRequestedPost = ({ db, fields }: Call) => getPost(db, fields.postId)

/** Returns the post to which the request refers. Rejects the request if the current user isn't a moderator. */
function getPostAsModerator(call: Call) {
  requireModerator(call)
  return getRequestedPost(call)
}

/**
 * Returns the post that the user wants to publish. Rejects the request if the post is incomplete: it needs a text or a
 * picture, and some forums insist on one of them. `getMissingInputMessage` in the app has the same rules.
 */
function parseNewPost(call: Call, content: string) {
  const { forumId } = getRequestedForum(call)
  const images = (call.fields.imgList ?? '').split(',').filter(Boolean)
  if (images.length > MAX_PICTURES) throwRejection(`最多上传${MAX_PICTURES}张图片`)
  const needsPicture = forumId === FORUM.DIET || forumId === FORUM.GOAL
  if (needsPicture && !images.length) throwRejection('请至少添加一张图片')
  const needsText = forumId === FORUM.SELF_CHECK || !images.length
  if (needsText && !hasTextBesidesEmoji(content)) throwRejection('请输入内容')
  return { forumId, content, images }
}

/**
 * Returns the posts that are pinned in the requested forum. If the app sends no forum, returns the posts that are
 * pinned in the whole circle.
 */
function getPinnedPosts({ db, fields }: Call) {
  const posts = getAllPosts(db)
  if (!fields.forumId) return posts.filter(({ status }) => status === POST_STATUS.PINNED_IN_CIRCLE)
  return posts.filter(
    ({ status, forumId }) => status === POST_STATUS.PINNED_IN_FORUM && forumId === Number(fields.forumId),
  )
}

export default defineEndpoints({
  /** The draft of a new post. */
  getLearningCircleDraft: (call) => getDraft(call, DRAFT_KEY),

  /** Publishes the text as a post, or only saves it as a draft. */
  saveLearningCircle: (call) => {
    const { userId } = requireWriter(call)
    // The app sends Windows line breaks, which would count as two characters each.
    const content = (call.fields.content ?? '').replaceAll('\r\n', '\n').trim()
    if (content.length > MAX_LENGTH) throwRejection(`最多输入${MAX_LENGTH}字`)
    const shouldPublish = call.fields.state === 'true'
    const newPost = shouldPublish ? parseNewPost(call, content) : undefined

    // A text with forbidden words is only saved as a draft. The app then loads the draft, and marks the words.
    const hasForbiddenWords = findForbiddenWords(content).length > 0
    if (!newPost || hasForbiddenWords) saveDraft(call, DRAFT_KEY, content)
    if (hasForbiddenWords) return rejectForbiddenWords()
    if (newPost) {
      publishPost(call.db, { userId, ...newPost })
      deleteDraft(call, DRAFT_KEY)
    }
  },

  /**
   * Deletes a post if the current user has written it. For the posts of others, the request succeeds as well, but
   * `permission` tells the app that the post wasn't deleted.
   */
  deleteCirclePost: (call) => {
    const { userId } = call.requireUser()
    const post = getRequestedPost(call)
    const isAuthor = post.userId === userId
    if (isAuthor) deletePost(call.db, post)
    return { permission: isAuthor }
  },

  /** Likes a post, or takes the like back. */
  postLike: (call) => {
    const { userId } = call.requireUser()
    const post = getRequestedPost(call)
    const shouldLike = call.fields.isPraise === '1'
    const wasLiked = post.likedBy.has(userId)
    if (shouldLike && wasLiked) throwRejectionWithCode(CIRCLE_ERROR.ALREADY_LIKED, '您已经赞过了')
    if (!shouldLike && !wasLiked) throwRejectionWithCode(CIRCLE_ERROR.NOT_LIKED, '您已取消点赞')
    setLike(call.db, post, userId, shouldLike)
  },

  postShareCountAdd: (call) => {
    getRequestedPost(call).shareCount++
  },

  /** Whether the forum or, without a forum, the whole circle already has a pinned post. */
  whetherExistTop: (call) => getPinnedPosts(call).length > 0,

  /** Pins or unpins a post. Each forum has at most one pinned post, and so has the whole circle. */
  operationTop: (call) => {
    const post = getPostAsModerator(call)
    const shouldPin = call.fields.type === '1'
    if (shouldPin) {
      for (const pinnedPost of getPinnedPosts(call)) pinnedPost.status = POST_STATUS.NORMAL
      post.status = call.fields.forumId ? POST_STATUS.PINNED_IN_FORUM : POST_STATUS.PINNED_IN_CIRCLE
    } else {
      post.status = POST_STATUS.NORMAL
    }
  },

  /** Marks a post as featured, or removes the mark. */
  postChoicenessOperate: (call) => {
    const post = getPostAsModerator(call)
    const shouldFeature = call.fields.type === '1'
    setFeatured(call.db, post, call.requireUser().userId, shouldFeature)
  },

  /** Hides a post from everybody. */
  operationPost: (call) => hidePost(getPostAsModerator(call)),
})
