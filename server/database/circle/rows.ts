/** Converts the mock server's posts to the rows that the app shows in lists. */

import type { CirclePost, CircleViewer, PostResource } from '../../../src/apis/records/circle'
import type { Call, Complete } from '../../core/endpoints'
import { isModerator, isMuted } from './conduct'
import { FORUM, findForum } from './forums'
import { getPerson } from './people'
import type { Post } from './post'
import { getCommentsAndReplies } from './comments'
import { countLikes } from './posts'
import {
  createShareTitle,
  DEFAULT_SHARE_PICTURE,
  formatTimeAgo,
  getForumFields,
  getLessonSubtype,
  isLikedByViewer,
} from './sharedFields'

function toResource({ topic, forumId }: Post): Complete<PostResource> | undefined {
  if (!topic) return undefined
  return {
    resourceId: topic.id,
    resourceType: topic.lessonType ?? 0, // 0 for questionnaires and goals.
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
    forumName: findForum(post.forumId)?.forumName,
    ...getForumFields(post),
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
