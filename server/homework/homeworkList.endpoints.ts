/**
 * The endpoints for the list of homework under a lesson. Users can like homework, and moderators can comment on it,
 * feature it or hide it.
 */

import { MODERATION_TYPE, type LessonMessage } from '../../src/apis/records/lessonMessages'
import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { findUser } from '../core/users'
import { isModerator, requireModerator } from '../database/circle/conduct'
import type { Post } from '../database/circle/post'
import { countLikes, getVisiblePosts, hidePost, isHomework, setFeatured, setLike } from '../database/circle/posts'
import { isLikedByViewer } from '../database/circle/sharedFields'
import { LESSON_SOURCES } from './lessonSources'
import { createSeedTeacherComments } from './seedHomework'

/** The comments of teachers, by the id of the post. Each homework has at most one. */
const getTeacherComments = defineTable(createSeedTeacherComments)

type ComparePosts = (a: Post, b: Post) => number
const newestFirst: ComparePosts = (a, b) => b.writtenAt - a.writtenAt

/** How to sort homework. The keys are the values of the field `order` in requests. */
const COMPARE_BY_ORDER: Record<string, ComparePosts> = {
  /** Featured homework comes first. */
  recommend(a, b) {
    if (a.isFeatured !== b.isFeatured) return a.isFeatured ? -1 : 1
    return newestFirst(a, b)
  },
  asc: (a, b) => a.writtenAt - b.writtenAt,
  desc: newestFirst,
}

/** Returns the homework under the requested lesson. */
function getRequestedHomework({ db, fields }: Call): Post[] {
  const source = findByKey(LESSON_SOURCES, fields.type)
  if (!source) return []
  return getVisiblePosts(db)
    .filter(({ topic }) => topic?.id === Number(fields.pkId) && topic.lessonType === source.lessonType)
    .sort(findByKey(COMPARE_BY_ORDER, fields.order) ?? newestFirst)
}

function toHomeworkRow(call: Call, post: Post): Complete<LessonMessage> {
  const { db } = call
  const author = findUser(db, post.userId)
  const teacherComment = getTeacherComments(db).get(post.postId)
  return {
    homeworkId: post.postId,
    messageUserId: post.userId,
    headImgUrl: author?.headImgUrl,
    nickName: author?.nickName,
    writeTime: sendAsMilliseconds(post.writtenAt),
    homeworkContent: post.content,
    isRecommend: post.isFeatured,
    shield: false, // Hidden homework isn't in the list.
    teacherReplay: teacherComment !== undefined,
    teacherContent: teacherComment ?? '',
    messageUserIfBePraised: Number(isLikedByViewer(call, post)),
    messageUserBePraisedCount: countLikes(post),
    homeworkAdmin: isModerator(call),
  }
}

function requireHomework({ db }: Call, id: string): Post {
  const post = getVisiblePosts(db).find((visiblePost) => visiblePost.postId === Number(id) && isHomework(visiblePost))
  return post ?? throwRejection('该留言已被删除')
}

function likeHomework(call: Call, id: string) {
  const { userId } = call.requireUser()
  const post = requireHomework(call, id)
  if (post.likedBy.has(userId)) throwRejection('请勿重复操作')
  const isLiked = true
  setLike(call.db, post, userId, isLiked)
  return true
}

function addTeacherComment({ db, fields }: Call, { postId }: Post) {
  const content = fields.content?.trim()
  if (!content) throwRejection('点评内容不能为空')
  getTeacherComments(db).set(postId, content)
}

function featureHomework({ db, requireUser }: Call, post: Post) {
  const isFeatured = true
  setFeatured(db, post, requireUser().userId, isFeatured)
}

function stopFeaturingHomework({ db, requireUser }: Call, post: Post) {
  const isFeatured = false
  setFeatured(db, post, requireUser().userId, isFeatured)
}

/** What moderators can do with homework. */
const MODERATOR_ACTIONS: Record<string, (call: Call, post: Post) => void> = {
  [MODERATION_TYPE.COMMENT]: addTeacherComment,
  [MODERATION_TYPE.FEATURE]: featureHomework,
  [MODERATION_TYPE.UNFEATURE]: stopFeaturingHomework,
  [MODERATION_TYPE.HIDE]: (_, post) => hidePost(post),
}

export default defineEndpoints({
  /** Returns a page of the homework under a lesson. */
  getUserLeaveMessage: (call) => {
    const { currentPage, pageSize } = call.fields
    const homework = paginate(getRequestedHomework(call), currentPage, pageSize)
    return {
      userMessageList: homework.map((post) => toHomeworkRow(call, post)),
      homeworkAdmin: isModerator(call),
    }
  },

  /** Likes homework. For homework about a lesson of a camp, the app uses `saveZarvicMessageLike` instead. */
  praiseLesson: (call) => likeHomework(call, call.fields.homeworkId),
  /** Likes homework about a lesson of a camp. */
  saveZarvicMessageLike: (call) => likeHomework(call, call.fields.messageId),

  /** Lets a moderator comment on homework, feature it or hide it. */
  getTeamHomeworkFunction: (call) => {
    requireModerator(call)
    const runAction = findByKey(MODERATOR_ACTIONS, call.fields.type) ?? throwRejection('操作不存在')
    runAction(call, requireHomework(call, call.fields.homeworkId))
    return true
  },
})
