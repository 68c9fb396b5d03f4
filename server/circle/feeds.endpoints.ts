import { followedBy, forumsFollowedBy } from './follows'
import { FORUM, forumOf, forums, type Forum } from '../world/circle/forums'
import type { Post } from '../world/circle/post'
import { circle, GONE, likesOf } from '../world/circle/posts'
import { postRow, viewerOf } from '../world/circle/rows'
import { family, lookUp, pageOf, refuse, type Call } from '../core/family'

/** The forums, and every list of posts. */

type Fits = (post: Post) => unknown
type Order = (a: Post, b: Post) => number

const newest: Order = (a, b) => b.written - a.written
const warmth = (post: Post) => likesOf(post) + post.comments.length * 5
const hottest: Order = (a, b) => warmth(b) - warmth(a)
const stuckFirst =
  (stuck: Post['state']): Order =>
  (a, b) =>
    Number(b.state === stuck) - Number(a.state === stuck) || newest(a, b)

/** Hidden posts come along; their `postStatus` says so. */
function list(call: Call, fits: Fits, order = newest) {
  const { currentPage, pageSize } = call.fields
  const found = circle(call.world).posts.filter(fits).sort(order)
  return {
    circlePostVoList: pageOf(found, currentPage, pageSize).map((post) => postRow(call, post)),
    circleUserInfoVo: viewerOf(call),
    circleForumInfoVo: undefined,
  }
}
const feed = (call: Call, fits: Fits, order?: Order) => list(call, (post) => !post.unlisted && fits(post), order)

const homework: Record<string, (call: Call) => Fits> = {
  1: (call) => (post) => post.forumId === FORUM.HOMEWORK && post.userId === Number(call.fields.searchUserId),
  2: (call) => (post) => post.forumId === FORUM.HOMEWORK && post.userId === call.me().userId && !post.deleted,
  4: (call) => (post) => post.forumId !== FORUM.HOMEWORK && post.userId === Number(call.fields.searchUserId),
}
const underLesson =
  ({ fields }: Call): Fits =>
  ({ about }) =>
    about?.id === Number(fields.resourceId) && about.type === Number(fields.resourceType)
const orders: Record<string, Order> = {
  1: (a, b) => newest(b, a),
  2: newest,
  3: (a, b) => b.picked - a.picked || newest(a, b),
}

const askedForum = ({ fields }: Call) => forumOf(fields.forumId) ?? refuse(GONE.FOR_GOOD, '该版块已关闭')
const forumRow = ({ forumId, forumName, topic }: Forum) => ({
  id: forumId,
  forumId,
  forumName,
  masterImage: `/static/square/${topic}-1.png`,
  forumImage: `/static/square/${topic}-2.png`,
})

export default family({
  getLearningCircleForumList: () => forums.map(forumRow),
  // Homework is written under its lesson.
  getLearningCircleForum: () => forums.filter(({ forumId }) => forumId !== FORUM.HOMEWORK).map(forumRow),
  getAttentionMainPageForum: ({ world, me }) => {
    const followed = forumsFollowedBy(world, me().userId)
    return { forumList: forums.filter(({ forumId }) => followed.has(forumId)).map(forumRow) }
  },
  attentionForum: (call) => {
    const followed = forumsFollowedBy(call.world, call.me().userId)
    const { forumId } = askedForum(call)
    if (call.fields.isAttention === '1') followed.add(forumId)
    else followed.delete(forumId)
  },

  getNewestPostsList: (call) => feed(call, () => true, stuckFirst(4)),
  getHotPostsList: (call) => feed(call, () => true, hottest),
  getAttentionPostsList: (call) => {
    const followed = new Set(followedBy(call.world, call.me().userId).map(({ followedId }) => followedId))
    return feed(call, ({ userId }) => followed.has(userId))
  },
  getForumPostsList: (call) => {
    const { world, member } = call
    const forum = askedForum(call)
    const { forumId, forumContent, backgroundColor, forHelp = 0 } = forum
    const isAttention = member && forumsFollowedBy(world, member.userId).has(forumId) ? 1 : 0
    return {
      ...feed(call, (post) => post.forumId === forumId, stuckFirst(2)),
      circleForumInfoVo: { ...forumRow(forum), forumContent, backgroundColor, forHelp, isAttention },
    }
  },
  // Messages under a lesson are the homework written for it.
  getHomeworkPostList: (call) =>
    list(
      call,
      (lookUp(homework, call.fields.type) ?? underLesson)(call),
      lookUp(orders, call.fields.order) ?? orders[1],
    ),
})
