/** The endpoints for all lists of posts in the learning circle (学习圈), the app's social network. */

import { POST_LIST_TYPE, POST_STATUS } from '../../src/apis/records/circle'
import { defineEndpoints, type Call } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import type { Post } from '../database/circle/post'
import { countLikes, getAllPosts, isHomework } from '../database/circle/posts'
import { createViewer, toPostRow } from '../database/circle/rows'
import { getOutgoingFollows } from './follows'
import { getFollowedForumIds } from './forumFollows'
import { getRequestedForum, toForumRow } from './forumRows'

// Orders

type ComparePosts = (a: Post, b: Post) => number

/** Tests write several posts within a millisecond. Of these, the post with the higher id is newer. */
const newestFirst: ComparePosts = (a, b) => b.writtenAt - a.writtenAt || b.postId - a.postId
const oldestFirst: ComparePosts = (a, b) => a.writtenAt - b.writtenAt
const featuredFirst: ComparePosts = (a, b) => Number(b.isFeatured) - Number(a.isFeatured) || newestFirst(a, b)

/** Puts the posts with this status first. All other posts follow, the newest first. */
const pinnedFirst =
  (pinnedStatus: Post['status']): ComparePosts =>
  (a, b) =>
    Number(b.status === pinnedStatus) - Number(a.status === pinnedStatus) || newestFirst(a, b)

/** For the order of popular posts, a comment counts as much as this many likes. */
const LIKES_PER_COMMENT = 5
const getPopularity = (post: Post) => countLikes(post) + post.comments.length * LIKES_PER_COMMENT
const mostPopularFirst: ComparePosts = (a, b) => getPopularity(b) - getPopularity(a)

/** The keys are the values of the field `order` in requests. */
const REQUESTED_ORDERS: Record<string, ComparePosts> = { 1: oldestFirst, 2: newestFirst, 3: featuredFirst }

// Lists

type PostFilter = (post: Post) => boolean

/** Returns a page of all matching posts. They include hidden ones, which the app recognizes by their `postStatus`. */
function createPostList(call: Call, isIncluded: PostFilter, order = newestFirst) {
  const { currentPage, pageSize } = call.fields
  const posts = getAllPosts(call.db).filter(isIncluded).sort(order)
  return {
    circlePostVoList: paginate(posts, currentPage, pageSize).map((post) => toPostRow(call, post)),
    circleUserInfoVo: createViewer(call),
    // Only `getForumPostsList` describes a forum.
    circleForumInfoVo: undefined,
  }
}

/** Returns a page of all matching posts, but leaves out those that only appear under their lesson. */
const createFeed = (call: Call, isIncluded: PostFilter, order?: ComparePosts) =>
  createPostList(call, (post) => !post.isUnlisted && isIncluded(post), order)

function createFilterByListType({ fields, requireUser }: Call): PostFilter {
  const requestedUserId = Number(fields.searchUserId)
  switch (Number(fields.type)) {
    case POST_LIST_TYPE.HOMEWORK:
      return (post) => isHomework(post) && post.userId === requestedUserId
    case POST_LIST_TYPE.POSTS:
      return (post) => !isHomework(post) && post.userId === requestedUserId
    case POST_LIST_TYPE.OWN_HOMEWORK: {
      const { userId } = requireUser()
      // The app shows authors the homework that a moderator has hidden, so what they have deleted must not be sent.
      return (post) => isHomework(post) && post.userId === userId && !post.isDeletedByAuthor
    }
    default: {
      // All other types ask for the posts about a lesson.
      const lessonId = Number(fields.resourceId)
      const lessonType = Number(fields.resourceType)
      return ({ topic }) => topic?.id === lessonId && topic.lessonType === lessonType
    }
  }
}

export default defineEndpoints({
  /** All posts: first the pinned one, and then the newest. */
  getNewestPostsList: (call) => createFeed(call, () => true, pinnedFirst(POST_STATUS.PINNED_IN_CIRCLE)),

  /** All posts, the most popular first. */
  getHotPostsList: (call) => createFeed(call, () => true, mostPopularFirst),

  /** The posts of everybody whom the user follows. */
  getAttentionPostsList: (call) => {
    const follows = getOutgoingFollows(call.db, call.requireUser().userId)
    const followedIds = new Set(follows.map(({ followedId }) => followedId))
    return createFeed(call, ({ userId }) => followedIds.has(userId))
  },

  /** A forum with its posts. */
  getForumPostsList: (call) => {
    const { db, user } = call
    const forum = getRequestedForum(call)
    const isFollowed = Boolean(user && getFollowedForumIds(db, user.userId).has(forum.forumId))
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

  /** In spite of its name, this endpoint returns any posts of a user, or the posts about a lesson. */
  getHomeworkPostList: (call) => {
    const order = findByKey(REQUESTED_ORDERS, call.fields.order) ?? oldestFirst
    return createPostList(call, createFilterByListType(call), order)
  },
})
