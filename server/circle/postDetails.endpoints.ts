import { AUTHOR_RELATION, POST_LESSON_TYPE, type CirclePostDetail } from '../../src/apis/records/circle'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { isModerator, isMuted } from '../database/circle/conduct'
import { FORUM, findForum } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import type { Post } from '../database/circle/post'
import { countLikes, getCommentsAndReplies, getPost } from '../database/circle/posts'
import {
  createShareTitle,
  DEFAULT_SHARE_PICTURE,
  formatTimeAgo,
  getLessonSubtype,
  isLikedByViewer,
} from '../database/circle/rows'
import { findLesson } from '../database/lessons/lessons'
import { getTipFields, isWrittenByViewer, toCommentRow } from './commentRows'
import { findFollow } from './follows'

/**
 * The page of a post, with its comments. The comments are sorted from old to new, but the replies to a comment from new
 * to old.
 */

type AboutFields = Pick<
  Complete<CirclePostDetail>,
  'goalId' | 'learningPlanCateVO' | 'resourceId' | 'resourceType' | 'resourcePojo'
>

/** The fields that say what a post is about. Posts in most forums have none of them. */
function getAboutFields({ about, forumId }: Post): AboutFields {
  const emptyFields: AboutFields = {
    goalId: undefined,
    learningPlanCateVO: undefined,
    resourceId: undefined,
    resourceType: undefined,
    resourcePojo: undefined,
  }
  if (!about) return emptyFields
  const { id, name, picture, lessonType } = about
  if (forumId === FORUM.GOAL) {
    return { ...emptyFields, goalId: id, learningPlanCateVO: { name, lightImg: picture } }
  }
  if (forumId !== FORUM.HOMEWORK) return emptyFields

  const course = lessonType === POST_LESSON_TYPE.COURSE ? findLesson('course', id) : undefined
  return {
    ...emptyFields,
    resourceId: id,
    resourceType: lessonType,
    resourcePojo: {
      id,
      trainingId: about.trainingId,
      curriculumName: name,
      columnName: course?.columnName || 'Velmora课堂',
      columnShareImg: picture,
      resourceNum: about.learnerCount,
      subtypeOfResource: getLessonSubtype(about),
    },
  }
}

function getAuthorRelation(call: Call, post: Post): number {
  if (isWrittenByViewer(call, post)) return AUTHOR_RELATION.SELF
  return findFollow(call.db, call.user?.userId, post.userId) ? AUTHOR_RELATION.FOLLOWING : AUTHOR_RELATION.NOT_FOLLOWING
}

export default defineEndpoints({
  postDetails: (call): Complete<CirclePostDetail> => {
    const { db, fields } = call
    const post = getPost(db, fields.postId)
    const author = getPerson(db, post.userId)
    const forum = findForum(post.forumId)
    const comments = paginate(post.comments, fields.currentPage, fields.pageSize)
    const canBeTipped = post.forumId !== FORUM.GOAL
    return {
      forumId: post.forumId,
      theForum: forum?.forumName,
      backgroundColor: forum?.backgroundColor,
      forHelp: Number(forum?.isForHelp ?? false),
      title: createShareTitle(author.nickName),
      describe: post.content,
      postImage: post.images[0] ?? DEFAULT_SHARE_PICTURE,
      postUserId: post.userId,
      authorName: author.nickName,
      authorHead: author.headImgUrl,
      postTime: formatTimeAgo(db, post.writtenAt),
      postContent: post.content,
      imageList: post.images,
      attentionType: getAuthorRelation(call, post),
      isCaretaker: isModerator(call),
      isKeepSilence: isMuted(call),
      isLike: isLikedByViewer(call, post),
      praiseCount: countLikes(post),
      replyCount: getCommentsAndReplies(post).length,
      picked: Number(post.isFeatured),
      postStatus: post.status,
      gratitudeStatus: Number(canBeTipped),
      attentionUseId: post.userId,
      ...getTipFields(call, 'post', post.postId),
      ...getAboutFields(post),
      circleCommentList: comments.map((comment) => toCommentRow(call, comment)),
    }
  },
})
