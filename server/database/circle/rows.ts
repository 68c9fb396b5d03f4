import type { CirclePost, CircleViewer, PostResource } from '@/apis/records/circle'
import type { Database } from '../../core/database'
import type { Call, Complete } from '../../core/endpoints'
import { formatChinaTime, MINUTE } from '../../core/time'
import { isModerator, isMuted } from './conduct'
import { FORUM, findForum } from './forums'
import { getPerson } from './people'
import type { About, Post, UserText } from './post'
import { countLikes, getCommentsAndReplies } from './posts'

/** Converts posts to the rows that the server sends in lists, for the circle and for other subjects. */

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
  return formatChinaTime(time).slice('yyyy-'.length, 'yyyy-mm-dd'.length)
}

export const isLikedByViewer = ({ user }: Call, { likedBy }: UserText) => Boolean(user && likedBy.has(user.userId))

export const createShareTitle = (author: string) => `${author}在学习圈的分享`

/** The app shows no card for lessons with the second subtype. */
const LESSON_SUBTYPE = { DEFAULT: 1, WITHOUT_CARD: 10 }
export const getLessonSubtype = ({ hidesCard }: About) =>
  hidesCard ? LESSON_SUBTYPE.WITHOUT_CARD : LESSON_SUBTYPE.DEFAULT

function toResource({ about, forumId }: Post): Complete<PostResource> | undefined {
  if (!about) return undefined
  return {
    resourceId: about.id,
    resourceType: about.lessonType ?? 0,
    resourceName: about.name,
    resourceNum: about.learnerCount ?? 0,
    trainingId: about.trainingId,
    resourceImg: about.picture,
    resourceShareImg: forumId === FORUM.HOMEWORK ? about.picture : undefined,
    subtypeOfResource: getLessonSubtype(about),
  }
}

export function toPostRow(call: Call, post: Post): Complete<CirclePost> {
  const { db } = call
  const author = getPerson(db, post.userId)
  const forum = findForum(post.forumId)
  const latestComments = post.comments.slice(-2)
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
    selfCheckInfoId: post.forumId === FORUM.SELF_CHECK ? post.about?.id : undefined,
    postResourceVo: toResource(post),
    circlePostHomeCommentListVo: latestComments.map(({ commentId, userId, content }) => ({
      commentId,
      userName: getPerson(db, userId).nickName,
      comment: content,
    })),
    shareTitle: createShareTitle(author.nickName),
    shareContent: post.content,
    // The app adds these two fields.
    adminIdentity: undefined,
    shareMainImgUrl: undefined,
  }
}

export const createViewer = (call: Call): Complete<CircleViewer> => ({
  userId: call.user?.userId,
  userHeadUrl: call.user?.headImgUrl,
  adminIdentity: Number(isModerator(call)),
  isSilence: Number(isMuted(call)),
  defaultHeadImage: DEFAULT_SHARE_PICTURE,
})
