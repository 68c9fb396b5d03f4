import { CIRCLE_ERROR, POST_LIST_TYPE, POST_STATUS } from '../../src/apis/records/circle'
import { defineEndpoints, rejectWithCode, type Call } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import { FORUM, findForum, forums, type Forum } from '../database/circle/forums'
import type { Post } from '../database/circle/post'
import { getCircle, countLikes } from '../database/circle/posts'
import { createViewer, toPostRow } from '../database/circle/rows'
import { getFollowed, getFollowedForums } from './follows'

/** The forums of the learning circle (学习圈), the app's social network, and all lists of posts. */

// Orders

type ComparePosts = (a: Post, b: Post) => number

const newestFirst: ComparePosts = (a, b) => b.writtenAt - a.writtenAt
const oldestFirst: ComparePosts = (a, b) => a.writtenAt - b.writtenAt
const featuredFirst: ComparePosts = (a, b) => Number(b.isFeatured) - Number(a.isFeatured) || newestFirst(a, b)

/** Puts the posts with this status first. All other posts follow, the newest first. */
const pinnedFirst =
  (pinnedStatus: Post['status']): ComparePosts =>
  (a, b) =>
    Number(b.status === pinnedStatus) - Number(a.status === pinnedStatus) || newestFirst(a, b)

const getPopularity = (post: Post) => countLikes(post) + post.comments.length * 5
const mostPopularFirst: ComparePosts = (a, b) => getPopularity(b) - getPopularity(a)

/** The keys are the values of the field `order` in requests. */
const REQUESTED_ORDERS: Record<string, ComparePosts> = { 1: oldestFirst, 2: newestFirst, 3: featuredFirst }

// Lists

type PostFilter = (post: Post) => boolean

/** Returns a page of all matching posts. They include hidden ones, which the app recognizes by their `postStatus`. */
function createList(call: Call, isIncluded: PostFilter, order = newestFirst) {
  const { currentPage, pageSize } = call.fields
  const posts = getCircle(call.db).posts.filter(isIncluded).sort(order)
  return {
    circlePostVoList: paginate(posts, currentPage, pageSize).map((post) => toPostRow(call, post)),
    circleUserInfoVo: createViewer(call),
    circleForumInfoVo: undefined,
  }
}

/** Like `createList`, but without the posts that only appear under their lesson. */
const createFeed = (call: Call, isIncluded: PostFilter, order?: ComparePosts) =>
  createList(call, (post) => !post.isUnlisted && isIncluded(post), order)

const isHomework = (post: Post) => post.forumId === FORUM.HOMEWORK

function createRequestedFilter({ fields, requireUser }: Call): PostFilter {
  const requestedUserId = Number(fields.searchUserId)
  switch (Number(fields.type)) {
    case POST_LIST_TYPE.HOMEWORK:
      return (post) => isHomework(post) && post.userId === requestedUserId
    case POST_LIST_TYPE.POSTS:
      return (post) => !isHomework(post) && post.userId === requestedUserId
    case POST_LIST_TYPE.OWN_HOMEWORK: {
      const { userId } = requireUser()
      return (post) => isHomework(post) && post.userId === userId && !post.isDeletedByAuthor
    }
    default:
      // All posts about a lesson.
      return ({ about }) => about?.id === Number(fields.resourceId) && about.lessonType === Number(fields.resourceType)
  }
}

// Forums

const getRequestedForum = ({ fields }: Call) =>
  findForum(fields.forumId) ?? rejectWithCode(CIRCLE_ERROR.NOT_FOUND, '该版块已关闭')

const toForumRow = ({ forumId, forumName, pictureName }: Forum) => ({
  id: forumId,
  forumId,
  forumName,
  masterImage: `/static/square/${pictureName}-1.png`,
  forumImage: `/static/square/${pictureName}-2.png`,
})

export default defineEndpoints({
  getLearningCircleForumList: () => forums.map(toForumRow),

  // The forums for a new post. Users write homework under its lesson instead.
  getLearningCircleForum: () => forums.filter(({ forumId }) => forumId !== FORUM.HOMEWORK).map(toForumRow),

  /** The forums that the user follows. */
  getAttentionMainPageForum: ({ db, requireUser }) => {
    const followedIds = getFollowedForums(db, requireUser().userId)
    return { forumList: forums.filter(({ forumId }) => followedIds.has(forumId)).map(toForumRow) }
  },

  /** Follows a forum, or stops following it. */
  attentionForum: (call) => {
    const followedIds = getFollowedForums(call.db, call.requireUser().userId)
    const { forumId } = getRequestedForum(call)
    if (call.fields.isAttention === '1') followedIds.add(forumId)
    else followedIds.delete(forumId)
  },

  getNewestPostsList: (call) => createFeed(call, () => true, pinnedFirst(POST_STATUS.PINNED_IN_CIRCLE)),

  getHotPostsList: (call) => createFeed(call, () => true, mostPopularFirst),

  /** The posts of everybody whom the user follows. */
  getAttentionPostsList: (call) => {
    const followedIds = new Set(getFollowed(call.db, call.requireUser().userId).map(({ followedId }) => followedId))
    return createFeed(call, ({ userId }) => followedIds.has(userId))
  },

  getForumPostsList: (call) => {
    const { db, user } = call
    const forum = getRequestedForum(call)
    const isFollowed = Boolean(user && getFollowedForums(db, user.userId).has(forum.forumId))
    return {
      ...createFeed(call, (post) => post.forumId === forum.forumId, pinnedFirst(POST_STATUS.PINNED_IN_FORUM)),
      circleForumInfoVo: {
        ...toForumRow(forum),
        forumContent: forum.forumContent,
        backgroundColor: forum.backgroundColor,
        forHelp: Number(forum.isForHelp ?? false),
        isAttention: Number(isFollowed),
      },
    }
  },

  getHomeworkPostList: (call) => {
    const order = findByKey(REQUESTED_ORDERS, call.fields.order) ?? oldestFirst
    return createList(call, createRequestedFilter(call), order)
  },
})
