import { defineEndpoints, throwError, type Call } from '../core/endpoints'
import { requireModerator, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM, findForum } from '../database/circle/forums'
import {
  circle,
  deletePost,
  featurePost,
  GONE,
  hidePost,
  getPost,
  publishPost,
  setLike,
} from '../database/circle/posts'
import { checkWords, getDraft, saveDraft } from './drafts'

/** Writing a post, and what users and moderators can do with it. */

const ALREADY_LIKED = 30006
const NOT_LIKED = 30007
const MAX_LENGTH = 10_000
const MAX_PICTURES = 9
/** The name of the user's draft, see `drafts.ts`. */
const DRAFT_TARGET = 'post'

const getRequestedPost = ({ db, fields }: Call) => getPost(db, fields.postId)
/** Rejects the request if the user isn't a moderator. */
function getModeratedPost(call: Call) {
  requireModerator(call)
  return getRequestedPost(call)
}

/** The posts that are pinned in the requested forum. Without a forum, those that are pinned in the whole circle. */
const getPinnedPosts = ({ db, fields }: Call) =>
  circle(db).posts.filter((post) =>
    fields.forumId ? post.state === 2 && post.forumId === Number(fields.forumId) : post.state === 4,
  )

function publish(call: Call, content: string) {
  const { db, requireUser, fields } = call
  const { forumId } = findForum(fields.forumId) ?? throwError(GONE.FOR_GOOD, '该版块已关闭')
  const images = (fields.imgList ?? '').split(',').filter(Boolean)
  if (images.length > MAX_PICTURES) throwError(1, '最多上传9张图片')
  const needsPicture = forumId === FORUM.DIET || forumId === FORUM.SMALL_TARGET
  if (needsPicture && !images.length) throwError(1, '请至少添加一张图片')
  const needsText = forumId === FORUM.SELF_CHECK || !images.length
  if (needsText && !content) throwError(1, '请输入内容')
  if (!checkWords(call, DRAFT_TARGET, content)) rejectForbiddenWords()
  publishPost(db, { userId: requireUser().userId, forumId, content, images })
}

export default defineEndpoints({
  getLearningCircleDraft: (call) => getDraft(call, DRAFT_TARGET),

  saveLearningCircle: (call) => {
    requireWriter(call)
    const content = (call.fields.content ?? '').replaceAll('\r\n', '\n').trim()
    if (content.length > MAX_LENGTH) throwError(1, '最多输入10000字')
    const isSubmitted = call.fields.state === 'true'
    if (isSubmitted) publish(call, content)
    else saveDraft(call, DRAFT_TARGET, content)
  },

  deleteCirclePost: (call) => {
    const { userId } = call.requireUser()
    const post = getRequestedPost(call)
    const permission = post.userId === userId
    if (permission) deletePost(call.db, post)
    return { permission }
  },

  postLike: (call) => {
    const { userId } = call.requireUser()
    const post = getRequestedPost(call)
    const isLiked = call.fields.isPraise === '1'
    const wasLiked = post.likedBy.has(userId)
    if (isLiked && wasLiked) throwError(ALREADY_LIKED, '您已经赞过了')
    if (!isLiked && !wasLiked) throwError(NOT_LIKED, '您已取消点赞')
    setLike(call.db, post, userId, isLiked)
  },

  postShareCountAdd: (call) => {
    getRequestedPost(call).shares++
  },

  whetherExistTop: (call) => getPinnedPosts(call).length > 0,

  // Each forum has at most one pinned post, and so has the whole circle.
  operationTop: (call) => {
    const post = getModeratedPost(call)
    const { type, forumId } = call.fields
    const isPinned = type === '1'
    if (!isPinned) {
      post.state = 1
      return
    }
    for (const pinnedPost of getPinnedPosts(call)) pinnedPost.state = 1
    post.state = forumId ? 2 : 4
  },

  postChoicenessOperate: (call) => {
    const post = getModeratedPost(call)
    featurePost(call.db, post, call.requireUser().userId, call.fields.type === '1')
  },

  operationPost: (call) => hidePost(getModeratedPost(call)),
})
