/**
 * Homework is what users write under a lesson. It is stored as a post in the homework forum of the learning circle
 * (学习圈), the app's social network, so it appears there too. The class programme has homework of its own: see
 * `server/programme`.
 */

import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import type { LessonMessage, HomeworkDraft } from '../../src/apis/records/lessonMessages'
import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { findUser } from '../core/users'
import { derivedCreditEntries } from '../database/account/credits'
import {
  findForbiddenWords,
  isModerator,
  rejectForbiddenWords,
  requireModerator,
  requireWriter,
} from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import type { PostTopic, Post } from '../database/circle/post'
import {
  countLikes,
  getVisiblePosts,
  getVisiblePostsOfAllTables,
  hidePost,
  isHomework,
  publishPost,
  setFeatured,
  setLike,
} from '../database/circle/posts'
import { isLikedByViewer } from '../database/circle/sharedFields'
import { registerSeedPosts } from '../database/circle/seedPosts'
import { requireUnlockedLesson } from '../database/lessons/campAccess'
import { getStudyCount } from '../database/lessons/lessons'
import { describeRequestedVideo } from '../database/videos/comments'
import { describeLesson, HOMEWORK_TARGETS } from './homeworkTargets'
import { createSeedHomework, createSeedTeacherComments } from './seedHomework'

registerSeedPosts(createSeedHomework)

const CREDITS_PER_HOMEWORK = 2

// Users get study credits for their homework, also for that of the class programme.
derivedCreditEntries.addSource((db, userId) => {
  const homework = getVisiblePostsOfAllTables(db).filter((post) => post.userId === userId && isHomework(post))
  return homework.map(({ writtenAt }) => ({
    source: 'homework',
    amount: CREDITS_PER_HOMEWORK,
    title: '提交作业',
    createdAt: writtenAt,
  }))
})

/** For most lessons, the app requires more characters. */
const MIN_LENGTH = 15
const MAX_LENGTH = 5000

/** The comments of teachers, by the id of the post. Each homework has at most one. */
const getTeacherComments = defineTable(createSeedTeacherComments)

// Drafts

/** The user's unpublished homework for each lesson. */
const getDrafts = defineTable(() => new Map<string, Complete<HomeworkDraft>>())
const getDraftKey = ({ requireUser, fields }: Call) => `${requireUser().userId} ${fields.type} ${fields.pkId}`

// Writing

function describeRequestedLesson({ db, fields }: Call): PostTopic {
  const target = findByKey(HOMEWORK_TARGETS, fields.type) ?? rejectRequest('暂不支持在这里留言')
  const lesson = target.findById(fields.pkId) ?? rejectRequest('课程不存在')
  return { ...describeLesson(target.lessonType, lesson), learnerCount: getStudyCount(db, lesson) }
}

function submitHomework(call: Call) {
  const { db, fields } = call
  const { userId } = requireWriter(call)
  // The app sends comments on short videos to the same endpoint.
  const isVideoComment = fields.shortVideoHomework === '1'
  const topic = isVideoComment ? describeRequestedVideo(fields.pkId) : describeRequestedLesson(call)
  if (topic.lessonType === POST_LESSON_TYPE.CAMP_LESSON) requireUnlockedLesson(call, fields.pkId)

  const content = (fields.content ?? '').trim()
  const hasAllowedLength = content.length >= MIN_LENGTH && content.length <= MAX_LENGTH
  if (!hasAllowedLength) rejectRequest(`留言请写${MIN_LENGTH}到${MAX_LENGTH}字`)
  const forbiddenWords = findForbiddenWords(content)
  if (forbiddenWords.length) {
    getDrafts(db).set(getDraftKey(call), { homeworkContent: content, sensitiveWord: forbiddenWords })
    rejectForbiddenWords()
  }

  // `0` means that the homework only appears under its lesson, and not in the lists of the learning circle.
  const isUnlisted = fields.postRight === '0'
  publishPost(db, { userId, forumId: FORUM.HOMEWORK, content, topic, isVideoComment, isUnlisted })
  getDrafts(db).delete(getDraftKey(call))
  return true
}

// Reading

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

/** Returns the homework under the requested lesson. */
function getRequestedHomework({ db, fields: { pkId, type, order } }: Call): Post[] {
  const target = findByKey(HOMEWORK_TARGETS, type)
  if (!target) return []
  return getVisiblePosts(db)
    .filter(({ topic }) => topic?.id === Number(pkId) && topic.lessonType === target.lessonType)
    .sort(findByKey(COMPARE_BY_ORDER, order) ?? newestFirst)
}

// Likes and moderation

function requireHomework({ db }: Call, id: string): Post {
  const post = getVisiblePosts(db).find(({ postId }) => postId === Number(id))
  return post ?? rejectRequest('该留言已被删除')
}

function likeHomework(call: Call, id: string) {
  const { userId } = call.requireUser()
  const post = requireHomework(call, id)
  if (post.likedBy.has(userId)) rejectRequest('请勿重复操作')
  const isLiked = true
  setLike(call.db, post, userId, isLiked)
  return true
}

function commentAsTeacher({ db, fields }: Call, { postId }: Post) {
  const content = fields.content?.trim() || rejectRequest('点评内容不能为空')
  getTeacherComments(db).set(postId, content)
}

const setFeaturedAsModerator = ({ db, requireUser }: Call, post: Post, { isFeatured }: Pick<Post, 'isFeatured'>) =>
  setFeatured(db, post, requireUser().userId, isFeatured)

/** What moderators can do with homework. The keys are the values of the field `type` in requests. */
const MODERATOR_ACTIONS: Record<string, (call: Call, post: Post) => void> = {
  1: commentAsTeacher,
  2: (call, post) => setFeaturedAsModerator(call, post, { isFeatured: true }),
  3: (call, post) => setFeaturedAsModerator(call, post, { isFeatured: false }),
  4: (_, post) => hidePost(post),
}

export default defineEndpoints({
  submitLesson: submitHomework,

  /** Returns the user's draft for a lesson. */
  selectHomeworkStaging: (call) => getDrafts(call.db).get(getDraftKey(call)) ?? null,

  /** Saves the user's draft for a lesson, or deletes it if the text is empty. */
  saveOrUpdateHomeworkStaging: (call) => {
    const content = call.fields.content?.trim()
    if (content) getDrafts(call.db).set(getDraftKey(call), { homeworkContent: content, sensitiveWord: [] })
    else getDrafts(call.db).delete(getDraftKey(call))
    return true
  },

  /** Returns a page of the homework under a lesson. */
  getUserLeaveMessage: (call) => {
    const { currentPage, pageSize } = call.fields
    const homework = paginate(getRequestedHomework(call), currentPage, pageSize)
    return {
      userMessageList: homework.map((post) => toHomeworkRow(call, post)),
      homeworkAdmin: isModerator(call),
    }
  },

  // The app sends likes to a different endpoint for the lessons of a camp.
  praiseLesson: (call) => likeHomework(call, call.fields.homeworkId),
  saveZarvicMessageLike: (call) => likeHomework(call, call.fields.messageId),

  /** Lets a moderator comment on homework, feature it or hide it. */
  getTeamHomeworkFunction: (call) => {
    requireModerator(call)
    const runAction = findByKey(MODERATOR_ACTIONS, call.fields.type) ?? rejectRequest('操作不存在')
    runAction(call, requireHomework(call, call.fields.homeworkId))
    return true
  },
})
