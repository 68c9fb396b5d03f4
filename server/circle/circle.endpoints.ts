/*
 * Serves the circle's post lists and the actions on a single post. The lists go through `feed`,
 * which filters, sorts and cuts a page before `rowOf` shapes each post; the actions find their
 * post with `postOf`, or with `moderated` where a moderator is needed. Both sides share
 * `post.state`: 0 is removed, 1 is ordinary, 2 is stuck in its forum and 4 is stuck in the whole
 * circle.
 */
import type { Post } from './post'
import { circle, forums } from './posts'
import { members } from '../core/members'
import { family, lookUp, pageOf, refuse, type Call } from '../core/family'

const GONE = 30003
const LIKED = 30006
const NOT_LIKED = 30007
const DEFAULT_SHARE_PICTURE = '/static/square/family-1.png'

/**
 * Rounds down to whole units: 150 minutes give 2 hours, and exactly 7 days already give a month
 * and day in the server's time zone. A time in the future counts as just now.
 */
function since(time: number, now: number): string {
  const minutes = Math.floor((now - time) / 60_000)
  const date = new Date(time)
  const two = (n: number) => String(n).padStart(2, '0')
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  if (minutes < 24 * 60) return `${Math.floor(minutes / 60)}小时前`
  return minutes < 7 * 24 * 60
    ? `${Math.floor(minutes / 24 / 60)}天前`
    : `${two(date.getMonth() + 1)}-${two(date.getDate())}`
}

/**
 * Authors who aren't among the members get an empty name and picture instead of failing the whole
 * page. The like count adds a stored number to the set of members who liked here, and only that
 * set tells whether the current member did.
 */
function rowOf(post: Post, { world, member }: Call) {
  const { all } = members(world)
  const nameOf = (id: number) => all.find(({ userId }) => userId === id)
  const author = nameOf(post.userId)
  const forum = forums.find(({ forumId }) => forumId === post.forumId)
  const { about } = post
  return {
    postId: post.postId,
    userId: post.userId,
    postUserName: author?.nickName ?? '',
    postHeadUrl: author?.headImgUrl ?? '',
    publishDate: since(post.written, world.now()),
    postContent: post.content,
    postImageList: post.images,
    forumId: post.forumId,
    forumName: forum?.forumName,
    backgroundColor: forum?.backgroundColor,
    forHelp: forum?.forHelp ?? 0,
    picked: post.picked,
    postStatus: post.state,
    isPraise: member && post.likedBy.has(member.userId) ? 1 : 0,
    praiseCount: post.likes + post.likedBy.size,
    replyCount: post.comments.length,
    commentCount: post.comments.length,
    shareCount: post.shares,
    selfCheckInfoId: post.forumId === 13 ? about?.id || undefined : undefined,
    postResourceVo: about && {
      resourceId: about.id,
      resourceType: about.type,
      resourceName: about.name,
      resourceNum: about.learners,
      trainingId: about.trainingId,
      resourceImg: about.picture,
      resourceShareImg: post.forumId === 8 ? about.picture : undefined,
      subtypeOfResource: 1,
    },
    circlePostHomeCommentListVo: post.comments
      .slice(0, 2)
      .map(({ commentId, userId, comment }) => ({ commentId, userName: nameOf(userId)?.nickName ?? '', comment })),
  }
}

const newest = (a: Post, b: Post) => b.written - a.written
/**
 * A comment weighs as much as five likes: 3 stored likes, 2 members in `likedBy` and 4 comments
 * give 3 + 2 + 20 = 25.
 */
const warmth = (post: Post) => post.likes + post.likedBy.size + post.comments.length * 5

/** A page of a feed; what is stuck there comes first. */
function feed(call: Call, fits: (post: Post) => unknown, order = newest, stuck?: number) {
  const { world, member, fields } = call
  const { posts, moderators, muted } = circle(world)
  // Without `stuck` no state matches, so this is 0 for each post and `order` alone decides.
  const first = (post: Post) => Number(post.state === stuck)
  // `filter` makes a new array, so sorting it leaves the circle's own list in its order.
  const found = posts
    .filter((post) => post.state !== 0 && fits(post))
    .sort((a, b) => first(b) - first(a) || order(a, b))
  return {
    circlePostVoList: pageOf(found, fields.currentPage, fields.pageSize).map((post) => rowOf(post, call)),
    circleUserInfoVo: {
      userId: member?.userId,
      userHeadUrl: member?.headImgUrl,
      adminIdentity: member && moderators.has(member.userId) ? 1 : 0,
      isSilence: member && muted.has(member.userId) ? 1 : 0,
      defaultHeadImage: DEFAULT_SHARE_PICTURE,
    },
  }
}

/**
 * A removed post is refused just like an unknown id, so no action that starts here can change or
 * restore it.
 */
function postOf({ world, fields }: Call): Post {
  const post = circle(world).posts.find(({ postId }) => postId === Number(fields.postId))
  return post && post.state !== 0 ? post : refuse(GONE, '该帖子已被删除或无法查看')
}

/**
 * The right is checked before the post is looked up, so others get the same refusal whichever post
 * they name.
 */
function moderated(call: Call): Post {
  if (!circle(call.world).moderators.has(call.me().userId)) refuse(1, '您没有管理权限')
  return postOf(call)
}

/** What is stuck where a post is to be stuck: in a forum, or without one in the whole circle. */
const stuckIn = ({ world, fields }: Call) =>
  circle(world).posts.filter((post) =>
    fields.forumId ? post.state === 2 && post.forumId === Number(fields.forumId) : post.state === 4,
  )

/**
 * The outer call binds the request, the inner one tests a post. For a guest `me` is undefined,
 * which equals no writer's id, so type 2 gives an empty list.
 */
const homework: Record<string, (fields: Record<string, string>, me?: number) => (post: Post) => boolean> = {
  1: (fields) => (post) => post.forumId === 8 && post.userId === Number(fields.searchUserId),
  2: (_, me) => (post) => post.forumId === 8 && post.userId === me,
  4: (fields) => (post) => post.forumId !== 8 && post.userId === Number(fields.searchUserId),
}
const orders: Record<string, (a: Post, b: Post) => number> = {
  1: (a, b) => newest(b, a),
  2: newest,
  // Subtracting works because `picked` is 0 or 1; posts that tie fall back to the newest first.
  3: (a, b) => b.picked - a.picked || newest(a, b),
}

export default family({
  getNewestPostsList: (call) => feed(call, () => true, newest, 4),
  getHotPostsList: (call) =>
    feed(
      call,
      () => true,
      (a, b) => warmth(b) - warmth(a),
    ),
  getAttentionPostsList: (call) => {
    // Someone who follows nobody may have no entry here. The filter then yields undefined for each
    // post, and the page is empty.
    const followed = circle(call.world).follows.get(call.me().userId)
    return feed(call, ({ userId }) => followed?.has(userId))
  },
  getForumPostsList: (call) => {
    const forum = forums.find(({ forumId }) => forumId === Number(call.fields.forumId)) ?? refuse(30002, '该版块已关闭')
    // `topic` only serves to build the picture's path and is kept out of the answer.
    const { topic, ...header } = forum
    return {
      ...feed(call, ({ forumId }) => forumId === forum.forumId, newest, 2),
      circleForumInfoVo: { ...header, masterImage: `/static/square/${topic}-1.png`, isAttention: 0 },
    }
  },
  // Messages under a lesson are the homework written for it.
  getHomeworkPostList: (call) => {
    // A type without an entry in `homework` selects the posts about one lesson, matched by both id
    // and type.
    const { type, resourceId, resourceType, order } = call.fields
    const fits =
      lookUp(homework, type)?.(call.fields, call.member?.userId) ??
      (({ about }: Post) => about?.id === Number(resourceId) && about.type === Number(resourceType))
    return feed(call, fits, lookUp(orders, order) ?? newest)
  },

  postLike: (call) => {
    const { userId } = call.me()
    const { likedBy } = postOf(call)
    const like = call.fields.isPraise === '1'
    // Equal values mean that the request would change nothing: liking twice or taking back a
    // missing like is refused, with a different code for each.
    if (like === likedBy.has(userId)) refuse(like ? LIKED : NOT_LIKED, like ? '您已经赞过了' : '您已取消点赞')
    if (like) likedBy.add(userId)
    else likedBy.delete(userId)
  },
  postShareCountAdd: (call) => {
    postOf(call).shares++
  },

  whetherExistTop: (call) => stuckIn(call).length > 0,
  operationTop: (call) => {
    // Comes first, so that a refused request leaves the posts that are already stuck as they were.
    const post = moderated(call)
    // Clears the place before the post takes it. The post may itself be among the old ones, so in
    // the opposite order it would end up unstuck.
    if (call.fields.type === '1')
      stuckIn(call).forEach((old) => {
        old.state = 1
      })
    // One field holds the state, so sticking a post in its forum ends its place at the top of the
    // circle, and the reverse.
    post.state = call.fields.type !== '1' ? 1 : call.fields.forumId ? 2 : 4
  },
  postChoicenessOperate: (call) => {
    moderated(call).picked = call.fields.type === '1' ? 1 : 0
  },
  operationPost: (call) => {
    // The post stays in the array; feeds and `postOf` skip it by its state.
    moderated(call).state = 0
  },
})
