import type { CirclePost, CircleViewer } from '@/apis/records/circle'
import { isModerator, isMuted } from './conduct'
import { FORUM, findForum } from './forums'
import { getPerson } from './people'
import type { Post, UserText } from './post'
import { getCommentsAndReplies, countLikes } from './posts'
import type { Call, Complete } from '../../core/endpoints'
import { formatChinaTime, MINUTE } from '../../core/time'
import type { Database } from '../../core/database'

/** The rows in lists of posts, for the circle and for other subjects. */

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
  return formatChinaTime(time).slice(5, 10)
}

export const isLiked = ({ user }: Call, { likedBy }: UserText) => likedBy.has(user?.userId ?? 0)

/** The title of a shared post. */
export const createShareTitle = (author: string) => `${author}在学习圈的分享`

export function toPostRow(call: Call, post: Post): Complete<CirclePost> {
  const { db } = call
  const { about, forumId } = post
  const author = getPerson(db, post.userId)
  const forum = findForum(forumId)
  return {
    postId: post.postId,
    userId: post.userId,
    postUserName: author.nickName,
    postHeadUrl: author.headImgUrl,
    publishDate: formatTimeAgo(db, post.writtenAt),
    postContent: post.content,
    postImageList: post.images,
    forumId,
    forumName: forum?.forumName,
    backgroundColor: forum?.backgroundColor,
    forHelp: forum?.forHelp ?? 0,
    picked: post.picked,
    postStatus: post.state,
    isPraise: Number(isLiked(call, post)),
    praiseCount: countLikes(post),
    replyCount: getCommentsAndReplies(post).length,
    commentCount: post.comments.length,
    shareCount: post.shares,
    selfCheckInfoId: forumId === FORUM.SELF_CHECK ? about?.id || undefined : undefined,
    postResourceVo: about && {
      resourceId: about.id,
      resourceType: about.type,
      resourceName: about.name,
      resourceNum: about.learners,
      trainingId: about.trainingId,
      resourceImg: about.picture,
      resourceShareImg: forumId === FORUM.HOMEWORK ? about.picture : undefined,
      subtypeOfResource: about.subtype ?? 1,
    },
    circlePostHomeCommentListVo: post.comments.slice(-2).map(({ commentId, userId, content }) => ({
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
