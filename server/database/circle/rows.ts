/** Converts posts to the rows that the server sends in lists, and formats the fields that other endpoints send too. */

import type { CirclePost, CircleViewer, PostResource } from '../../../src/apis/records/circle'
import type { Database } from '../../core/database'
import type { Call, Complete } from '../../core/endpoints'
import { formatChinaTime, MINUTE } from '../../core/time'
import { isModerator, isMuted } from './conduct'
import { FORUM, findForum } from './forums'
import { getPerson } from './people'
import type { PostTopic, Post, UserText } from './post'
import { getCommentsAndReplies } from './comments'
import { countLikes } from './posts'

/** For sharing posts that have no picture. */
export const DEFAULT_SHARE_PICTURE = '/static/square/family-1.png'

/** `3分钟前`, or the date `03-05` for times that are more than a week ago. */
export function formatTimeAgo(db: Database, time: number): string {
  const minutes = Math.floor((db.now() - time) / MINUTE)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (minutes < 1) return '刚刚'
  if (hours < 1) return `${minutes}分钟前`
  if (days < 1) return `${hours}小时前`
  if (days < 7) return `${days}天前`
  const [date] = formatChinaTime(time).split(' ')
  const [, month, day] = date.split('-')
  return `${month}-${day}`
}

export const isLikedByViewer = ({ user }: Call, { likedBy }: UserText) => Boolean(user && likedBy.has(user.userId))

export const createShareTitle = (author: string) => `${author}在学习圈的分享`

/** Below a post about a lesson, the app shows a card with that lesson, unless the subtype is `WITHOUT_CARD`. */
const LESSON_SUBTYPE = { DEFAULT: 1, WITHOUT_CARD: 10 }
export const getLessonSubtype = ({ hidesCard }: PostTopic) =>
  hidesCard ? LESSON_SUBTYPE.WITHOUT_CARD : LESSON_SUBTYPE.DEFAULT

function toResource({ topic, forumId }: Post): Complete<PostResource> | undefined {
  if (!topic) return undefined
  return {
    resourceId: topic.id,
    resourceType: topic.lessonType ?? 0,
    resourceName: topic.name,
    resourceNum: topic.learnerCount ?? 0,
    trainingId: topic.trainingId,
    resourceImg: topic.picture,
    // Only homework is shared with the picture of its lesson.
    resourceShareImg: forumId === FORUM.HOMEWORK ? topic.picture : undefined,
    subtypeOfResource: getLessonSubtype(topic),
  }
}

/** The app shows this many of a post's latest comments in lists. */
const MAX_PREVIEWED_COMMENTS = 2

export function toPostRow(call: Call, post: Post): Complete<CirclePost> {
  const { db } = call
  const author = getPerson(db, post.userId)
  const forum = findForum(post.forumId)
  const latestComments = post.comments.slice(-MAX_PREVIEWED_COMMENTS)
  return {
    postId: post.postId,
    userId: post.userId,
    postUserName: author.nickName,
    postHeadUrl: author.headImgUrl,
    publishDate: formatTimeAgo(db, post.writtenAt),
    postContent: post.content,
    postImageList: post.images,
    forumId: post.forumId,
    forumName: forum?.forumName,
    backgroundColor: forum?.backgroundColor,
    forHelp: Number(forum?.isForHelp ?? false),
    picked: Number(post.isFeatured),
    postStatus: post.status,
    isPraise: Number(isLikedByViewer(call, post)),
    praiseCount: countLikes(post),
    replyCount: getCommentsAndReplies(post).length,
    commentCount: post.comments.length,
    shareCount: post.shareCount,
    selfCheckInfoId: post.forumId === FORUM.SELF_CHECK ? post.topic?.id : undefined,
    postResourceVo: toResource(post),
    circlePostHomeCommentListVo: latestComments.map(({ commentId, userId, content }) => ({
      commentId,
      userName: getPerson(db, userId).nickName,
      comment: content,
    })),
    shareTitle: createShareTitle(author.nickName),
    shareContent: post.content,
    // The app itself adds these two fields. They are only here because `Complete` requires every field.
    adminIdentity: undefined,
    shareMainImgUrl: undefined,
  }
}

/** Describes the current user, in responses with posts. */
export const createViewer = (call: Call): Complete<CircleViewer> => ({
  userId: call.user?.userId,
  userHeadUrl: call.user?.headImgUrl,
  adminIdentity: Number(isModerator(call)),
  isSilence: Number(isMuted(call)),
  // In spite of its name, this isn't a picture of a user.
  defaultHeadImage: DEFAULT_SHARE_PICTURE,
})
