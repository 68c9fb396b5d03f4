import type { LessonMessage, HomeworkDraft } from '@/apis/records/lessons'
import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { findUser } from '../core/users'
import {
  findForbiddenWords,
  isModerator,
  rejectForbiddenWords,
  requireModerator,
  requireWriter,
} from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import type { About, Post } from '../database/circle/post'
import {
  getCircle,
  countLikes,
  getVisiblePosts,
  hidePost,
  isHidden,
  publishPost,
  setFeatured,
  setLike,
} from '../database/circle/posts'
import { isLikedByViewer } from '../database/circle/rows'
import { addSeedPosts } from '../database/circle/seedPosts'
import { isUnlocked, getCampProgress } from '../database/lessons/campProgress'
import { findCampLesson } from '../database/lessons/camps'
import { getStudyCount } from '../database/lessons/lessons'
import { describeRequestedVideo } from '../database/videos/comments'
import { createAboutLesson, HOMEWORK_TARGETS } from './lessonKinds'
import { createSeedHomework, createSeedTeacherComments } from './seedHomework'

/**
 * Homework is what users write under a lesson. It is stored as a post in the homework forum of the learning circle
 * (学习圈), the app's social network, so it appears there too. The class programme has homework of its own: see
 * `server/programme`.
 */

addSeedPosts(createSeedHomework)

const MIN_LENGTH = 15
const MAX_LENGTH = 5000

/** Answers by teachers, by the id of the post. Each homework can have one. */
const getTeacherComments = defineTable(createSeedTeacherComments)

// Drafts

/** The user's unpublished homework for each lesson. */
const getDrafts = defineTable(() => new Map<string, Complete<HomeworkDraft>>())
const getDraftKey = ({ requireUser, fields }: Call) => `${requireUser().userId} ${fields.type} ${fields.pkId}`

// Writing

function getAboutRequestedLesson({ db, fields: { pkId, type } }: Call): About {
  const kind = findByKey(HOMEWORK_TARGETS, type) ?? rejectRequest('暂不支持在这里留言')
  const lesson = kind.findLesson(pkId)
  const about = createAboutLesson(kind, pkId)
  if (!lesson || !about) return rejectRequest('课程不存在')
  return { ...about, learnerCount: getStudyCount(db, lesson) }
}

/** The lessons of training camps have to be unlocked one after the other. */
function assertUnlocked({ db, requireUser }: Call, { id, trainingId }: About) {
  const isCampLesson = trainingId !== undefined
  if (!isCampLesson) return
  const progress = getCampProgress(db, requireUser().userId)
  if (!isUnlocked(progress, findCampLesson(id)!)) rejectRequest('这节课还没有解锁')
}

function submitHomework(call: Call) {
  const { db, fields } = call
  const { userId } = requireWriter(call)
  // The app sends comments on short videos to the same endpoint.
  const isVideoComment = fields.shortVideoHomework === '1'
  const about = isVideoComment ? describeRequestedVideo(fields.pkId) : getAboutRequestedLesson(call)
  assertUnlocked(call, about)

  const content = (fields.content ?? '').trim()
  if (content.length < MIN_LENGTH || content.length > MAX_LENGTH) rejectRequest('留言请写15到5000字')
  const forbiddenWords = findForbiddenWords(content)
  if (forbiddenWords.length) {
    getDrafts(db).set(getDraftKey(call), { homeworkContent: content, sensitiveWord: forbiddenWords })
    rejectForbiddenWords()
  }

  // With this value, the homework only appears under its lesson, and not in the lists of the learning circle.
  const isUnlisted = fields.postRight === '0'
  publishPost(db, { userId, forumId: FORUM.HOMEWORK, content, about, isVideoComment, isUnlisted })
  getDrafts(db).delete(getDraftKey(call))
  return true
}

// Reading

type ComparePosts = (a: Post, b: Post) => number
const newestFirst: ComparePosts = (a, b) => b.writtenAt - a.writtenAt
/** The keys are the values of the field `order` in requests. */
const ORDERS: Record<string, ComparePosts> = {
  recommend: (a, b) => Number(b.isFeatured) - Number(a.isFeatured) || newestFirst(a, b),
  asc: (a, b) => a.writtenAt - b.writtenAt,
  desc: newestFirst,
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
    writeTime: inMilliseconds(post.writtenAt),
    homeworkContent: post.content,
    isRecommend: post.isFeatured,
    shield: isHidden(post),
    teacherReplay: teacherComment !== undefined,
    teacherContent: teacherComment ?? '',
    messageUserIfBePraised: Number(isLikedByViewer(call, post)),
    messageUserBePraisedCount: countLikes(post),
    homeworkAdmin: isModerator(call),
  }
}

function getRequestedHomework({ db, fields: { pkId, type, order } }: Call): Post[] {
  const kind = findByKey(HOMEWORK_TARGETS, type)
  if (!kind) return []
  return getVisiblePosts(db)
    .filter(({ about }) => about?.id === Number(pkId) && about.lessonType === kind.lessonType)
    .sort(findByKey(ORDERS, order) ?? newestFirst)
}

// Likes and moderation

function findHomework({ db }: Call, id: string): Post {
  const post = getCircle(db).posts.find(({ postId }) => postId === Number(id))
  return !post || isHidden(post) ? rejectRequest('该留言已被删除') : post
}

function likeHomework(call: Call, id: string) {
  const { userId } = call.requireUser()
  const post = findHomework(call, id)
  if (post.likedBy.has(userId)) rejectRequest('请勿重复操作')
  setLike(call.db, post, userId, true)
  return true
}

function commentAsTeacher({ db, fields }: Call, { postId }: Post) {
  const content = fields.content?.trim() || rejectRequest('点评内容不能为空')
  getTeacherComments(db).set(postId, content)
}

/** What moderators can do with homework, by the field `type` of the request. */
const MODERATOR_ACTIONS: Record<string, (call: Call, post: Post) => void> = {
  1: commentAsTeacher,
  2: ({ db, requireUser }, post) => setFeatured(db, post, requireUser().userId, true),
  3: ({ db, requireUser }, post) => setFeatured(db, post, requireUser().userId, false),
  4: (_, post) => hidePost(post),
}

export default defineEndpoints({
  submitLesson: submitHomework,

  /** The user's draft for a lesson. */
  selectHomeworkStaging: (call) => getDrafts(call.db).get(getDraftKey(call)) ?? null,

  saveOrUpdateHomeworkStaging: (call) => {
    const content = call.fields.content?.trim()
    if (content) getDrafts(call.db).set(getDraftKey(call), { homeworkContent: content, sensitiveWord: [] })
    else getDrafts(call.db).delete(getDraftKey(call))
    return true
  },

  getUserLeaveMessage: (call) => {
    const homework = paginate(getRequestedHomework(call), call.fields.currentPage, call.fields.pageSize)
    return {
      userMessageList: homework.map((post) => toHomeworkRow(call, post)),
      homeworkAdmin: isModerator(call),
    }
  },

  // The app sends likes to a different endpoint for the lessons of a camp.
  praiseLesson: (call) => likeHomework(call, call.fields.homeworkId),
  saveZarvicMessageLike: (call) => likeHomework(call, call.fields.messageId),

  getTeamHomeworkFunction: (call) => {
    requireModerator(call)
    const runAction = findByKey(MODERATOR_ACTIONS, call.fields.type) ?? rejectRequest('操作不存在')
    runAction(call, findHomework(call, call.fields.homeworkId))
    return true
  },
})
