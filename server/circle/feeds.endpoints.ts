import { defineEndpoints, throwError, type Call } from '../core/endpoints'
import { lookUp, paginate } from '../core/lists'
import { FORUM, findForum, forums, type Forum } from '../database/circle/forums'
import type { Post } from '../database/circle/post'
import { circle, GONE, countLikes } from '../database/circle/posts'
import { toPostRow, createViewer } from '../database/circle/rows'
import { getFollowed, getFollowedForums } from './follows'

/** The forums, and all lists of posts. */

type Filter = (post: Post) => unknown
type Order = (a: Post, b: Post) => number

// Orders

const newestFirst: Order = (a, b) => b.writtenAt - a.writtenAt
const oldestFirst: Order = (a, b) => a.writtenAt - b.writtenAt
const featuredFirst: Order = (a, b) => b.picked - a.picked || newestFirst(a, b)
const pinnedFirst =
  (pinnedState: Post['state']): Order =>
  (a, b) =>
    Number(b.state === pinnedState) - Number(a.state === pinnedState) || newestFirst(a, b)

const getPopularity = (post: Post) => countLikes(post) + post.comments.length * 5
const mostPopularFirst: Order = (a, b) => getPopularity(b) - getPopularity(a)

/** By the field `order`. */
const ORDERS: Record<string, Order> = { 1: oldestFirst, 2: newestFirst, 3: featuredFirst }

// Lists

/** Includes hidden posts, which the app recognizes by their `postStatus`. */
function createList(call: Call, filter: Filter, order = newestFirst) {
  const { currentPage, pageSize } = call.fields
  const posts = circle(call.db).posts.filter(filter).sort(order)
  return {
    circlePostVoList: paginate(posts, currentPage, pageSize).map((post) => toPostRow(call, post)),
    circleUserInfoVo: createViewer(call),
    circleForumInfoVo: undefined,
  }
}
/** Like `createList`, without posts that only appear under their lesson. */
const createFeed = (call: Call, filter: Filter, order?: Order) =>
  createList(call, (post) => !post.unlisted && filter(post), order)

/** By the field `type`. The user is the one in `searchUserId`, or the current user for type 2. */
const USER_FILTERS: Record<string, (call: Call) => Filter> = {
  1: (call) => (post) => post.forumId === FORUM.HOMEWORK && post.userId === Number(call.fields.searchUserId),
  2: (call) => (post) => post.forumId === FORUM.HOMEWORK && post.userId === call.requireUser().userId && !post.deleted,
  4: (call) => (post) => post.forumId !== FORUM.HOMEWORK && post.userId === Number(call.fields.searchUserId),
}
const createLessonFilter =
  ({ fields }: Call): Filter =>
  ({ about }) =>
    about?.id === Number(fields.resourceId) && about.type === Number(fields.resourceType)

const getRequestedForum = ({ fields }: Call) => findForum(fields.forumId) ?? throwError(GONE.FOR_GOOD, '该版块已关闭')
const toForumRow = ({ forumId, forumName, topic }: Forum) => ({
  id: forumId,
  forumId,
  forumName,
  masterImage: `/static/square/${topic}-1.png`,
  forumImage: `/static/square/${topic}-2.png`,
})

export default defineEndpoints({
  getLearningCircleForumList: () => forums.map(toForumRow),

  // The forums for a new post. Users write homework under its lesson instead.
  getLearningCircleForum: () => forums.filter(({ forumId }) => forumId !== FORUM.HOMEWORK).map(toForumRow),

  getAttentionMainPageForum: ({ db, requireUser }) => {
    const followedIds = getFollowedForums(db, requireUser().userId)
    return { forumList: forums.filter(({ forumId }) => followedIds.has(forumId)).map(toForumRow) }
  },

  attentionForum: (call) => {
    const followedIds = getFollowedForums(call.db, call.requireUser().userId)
    const { forumId } = getRequestedForum(call)
    if (call.fields.isAttention === '1') followedIds.add(forumId)
    else followedIds.delete(forumId)
  },

  getNewestPostsList: (call) => createFeed(call, () => true, pinnedFirst(4)),

  getHotPostsList: (call) => createFeed(call, () => true, mostPopularFirst),

  getAttentionPostsList: (call) => {
    const followedIds = new Set(getFollowed(call.db, call.requireUser().userId).map(({ followedId }) => followedId))
    return createFeed(call, ({ userId }) => followedIds.has(userId))
  },

  getForumPostsList: (call) => {
    const { db, user } = call
    const forum = getRequestedForum(call)
    const { forumId, forumContent, backgroundColor, forHelp = 0 } = forum
    const isAttention = user && getFollowedForums(db, user.userId).has(forumId) ? 1 : 0
    return {
      ...createFeed(call, (post) => post.forumId === forumId, pinnedFirst(2)),
      circleForumInfoVo: { ...toForumRow(forum), forumContent, backgroundColor, forHelp, isAttention },
    }
  },

  // The posts of one user, or the homework for one lesson.
  getHomeworkPostList: (call) => {
    const createFilter = lookUp(USER_FILTERS, call.fields.type) ?? createLessonFilter
    const order = lookUp(ORDERS, call.fields.order) ?? oldestFirst
    return createList(call, createFilter(call), order)
  },
})
