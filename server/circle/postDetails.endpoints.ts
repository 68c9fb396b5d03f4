/** The endpoint for the page of a post, with its comments. */

import { AUTHOR_RELATION, POST_LESSON_TYPE, type CirclePostDetail } from '../../src/apis/records/circle'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { isModerator, isMuted } from '../database/circle/conduct'
import { FORUM, findForum } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import type { Post, PostTopic } from '../database/circle/post'
import { getCommentsAndReplies } from '../database/circle/comments'
import { countLikes, getPost } from '../database/circle/posts'
import {
  createShareTitle,
  DEFAULT_SHARE_PICTURE,
  formatTimeAgo,
  getForumFields,
  getLessonSubtype,
  isLikedByViewer,
} from '../database/circle/sharedFields'
import { findLesson } from '../database/lessons/lessons'
import { isWrittenByViewer, toCommentRow } from './commentRows'
import { isFollowing } from './follows'
import { getTipFields } from './tipFields'

type TopicFields = Pick<
  Complete<CirclePostDetail>,
  'goalId' | 'learningPlanCateVO' | 'resourceId' | 'resourceType' | 'resourcePojo'
>

/** `Complete` requires every field, so those that don't apply to a post are `undefined`. */
const EMPTY_TOPIC_FIELDS: TopicFields = {
  goalId: undefined,
  learningPlanCateVO: undefined,
  resourceId: undefined,
  resourceType: undefined,
  resourcePojo: undefined,
}

/** Returns the fields that say what a post is about. The page of a post shows only goals and lessons. */
function getTopicFields({ topic, forumId }: Post): TopicFields {
  if (topic && forumId === FORUM.GOAL) {
    return {
      ...EMPTY_TOPIC_FIELDS,
      goalId: topic.id,
      learningPlanCateVO: { name: topic.name, lightImg: topic.picture },
    }
  }
  if (topic && forumId === FORUM.HOMEWORK) {
    const { id, lessonType } = topic
    return { ...EMPTY_TOPIC_FIELDS, resourceId: id, resourceType: lessonType, resourcePojo: createLessonCard(topic) }
  }
  return EMPTY_TOPIC_FIELDS
}

/** The app shows this name for lessons that belong to no column. Only courses do. */
const DEFAULT_COLUMN_NAME = 'Velmora课堂'

function createLessonCard(topic: PostTopic) {
  const course = topic.lessonType === POST_LESSON_TYPE.COURSE ? findLesson('course', topic.id) : undefined
  return {
    id: topic.id,
    trainingId: topic.trainingId,
    curriculumName: topic.name,
    columnName: course?.columnName || DEFAULT_COLUMN_NAME,
    columnShareImg: topic.picture,
    resourceNum: topic.learnerCount,
    subtypeOfResource: getLessonSubtype(topic),
  }
}

function getAuthorRelation(call: Call, post: Post): number {
  if (isWrittenByViewer(call, post)) return AUTHOR_RELATION.SELF
  const isFollowingAuthor = isFollowing(call.db, call.user?.userId, post.userId)
  return isFollowingAuthor ? AUTHOR_RELATION.FOLLOWING : AUTHOR_RELATION.NOT_FOLLOWING
}

export default defineEndpoints({
  postDetails: (call): Complete<CirclePostDetail> => {
    const { db, fields } = call
    const post = getPost(db, fields.postId)
    const author = getPerson(db, post.userId)
    // The comments are stored from old to new, and sent in the same order.
    const comments = paginate(post.comments, fields.currentPage, fields.pageSize)
    const canTip = post.forumId !== FORUM.GOAL
    return {
      forumId: post.forumId,
      theForum: findForum(post.forumId)?.forumName,
      ...getForumFields(post),

      // For sharing the post:
      title: createShareTitle(author.nickName),
      describe: post.content,
      postImage: post.images[0] ?? DEFAULT_SHARE_PICTURE,

      // The post and its author:
      postUserId: post.userId,
      authorName: author.nickName,
      authorHead: author.headImgUrl,
      postTime: formatTimeAgo(db, post.writtenAt),
      postContent: post.content,
      imageList: post.images,
      praiseCount: countLikes(post),
      replyCount: getCommentsAndReplies(post).length,
      picked: Number(post.isFeatured),
      postStatus: post.status,
      ...getTopicFields(post),

      // The current user:
      attentionType: getAuthorRelation(call, post),
      isCaretaker: isModerator(call),
      isKeepSilence: isMuted(call),
      isLike: isLikedByViewer(call, post),

      // Tips:
      gratitudeStatus: Number(canTip),
      attentionUseId: post.userId, // The user who receives tips.
      ...getTipFields(call, 'post', post.postId),

      circleCommentList: comments.map((comment) => toCommentRow(call, comment)),
    }
  },
})
