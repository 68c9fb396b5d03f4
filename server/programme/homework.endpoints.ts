/**
 * The endpoints for the homework of the class programme: drafts, submissions, and lists of the homework of the user and
 * of the whole class.
 *
 * These endpoints come from the older practical classes. So besides the id of the content item (`zarvicContentId`), the
 * app sends the id of its resource (`courseId`) and a number for the type of the resource (`type`). All three have to
 * match.
 */

import type { HomeworkRow } from '@/apis/records/practiceHomework'
import type { ZarvicResourceType } from '@/apis/records/programme'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { findForbiddenWords, requireWriter } from '../database/circle/conduct'
import { getCommentsAndReplies } from '../database/circle/comments'
import { isHidden } from '../database/circle/posts'
import type { Student } from '../database/practice/activities'
import { countFish, submitHomework } from '../database/programme/homework'
import type { ContentItem } from '../database/programme/periods'
import { findSubmission, getStudyKey, type Homework, type StudentItem } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isReframeForm } from '../database/programme/syllabus'
import { requireEnrollmentWithOwnId, requireOpenItem } from './access'

/** Meetings and reframe forms share a number. Resources without a number have no homework. */
const RESOURCE_TYPE_NUMBERS: Partial<Record<ZarvicResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}
const MIN_LENGTH = 100
const MAX_LENGTH = 5000
const ALREADY_SUBMITTED_MESSAGE = '作业已提交，不能重复提交'

export default defineEndpoints({
  getHomeworkDraft: (call) => {
    const draft = getStudyRecords(call.db).homeworkDrafts.get(getStudyKey(requireHomeworkItem(call)))
    return draft ?? { homeworkDraft: undefined, sensitiveWord: undefined }
  },

  saveHomeworkDraft: (call) => {
    const studentItem = requireHomeworkItem(call)
    const study = getStudyRecords(call.db)
    if (findSubmission(study.submittedHomework, studentItem)) return throwRejection(ALREADY_SUBMITTED_MESSAGE)
    study.homeworkDrafts.set(getStudyKey(studentItem), { homeworkDraft: requireText(call), sensitiveWord: [] })
  },

  /**
   * Submits homework. If the `message` in the response isn't empty, the homework wasn't accepted, and the message says
   * why.
   */
  saveHomework: (call) => {
    const { db, fields } = call
    const studentItem = requireHomeworkItem(call)
    const study = getStudyRecords(db)
    if (findSubmission(study.submittedHomework, studentItem)) return { message: ALREADY_SUBMITTED_MESSAGE }

    const text = requireText(call)
    requireWriter(call)
    const isTooShort = text.length < MIN_LENGTH && !isReframeForm(studentItem.contentItem)
    if (isTooShort) return throwRejection(`作业至少${MIN_LENGTH}字`)
    const forbiddenWords = findForbiddenWords(text)
    if (forbiddenWords.length) {
      // The app reads the words from the draft, and shows them to the student.
      study.homeworkDrafts.set(getStudyKey(studentItem), { homeworkDraft: text, sensitiveWord: forbiddenWords })
      return { message: '内容中有不合适的词语，请修改后再提交' }
    }
    // With this `postRight`, the homework doesn't appear in the lists of the learning circle.
    const isUnlisted = fields.postRight === '0'
    submitHomework(db, study, studentItem, { content: text, isUnlisted })
    return { message: '' }
  },

  /** The homework that the user's class has submitted for a content item. */
  courseHomeworkList: (call) => {
    const { featuredOnly, currentPage, pageSize } = call.fields
    const classHomework = getClassHomework(call.db, requireHomeworkItem(call))
    const featuredHomework = classHomework.filter(({ post }) => post.isFeatured)
    const requestedHomework = featuredOnly === 'true' ? featuredHomework : classHomework
    return {
      homeworkDetailList: paginate(requestedHomework, currentPage, pageSize).map(toHomeworkRow),
      total: requestedHomework.length,
      // Other versions of the real server use these names for `total`.
      totalCount: undefined,
      homeworkTotal: undefined,
      featuredTotal: featuredHomework.length,
      allTotal: classHomework.length,
    }
  },

  getMyHomeworkList: (call) => {
    const { currentPage, pageSize } = call.fields
    const { student } = requireEnrollmentWithOwnId(call)
    const { submittedHomework } = getStudyRecords(call.db)
    const ownHomework = submittedHomework.filter((homework) => homework.student === student).sort(compareNewestFirst)
    const homeworkList = paginate(ownHomework, currentPage, pageSize).map(({ id, contentItem }) => ({
      homeworkId: id,
      courseId: contentItem.resourceId,
      scheduleId: contentItem.dayId,
      resourceType: RESOURCE_TYPE_NUMBERS[contentItem.resourceType],
    }))
    return { homeworkList, total: ownHomework.length }
  },
})

/** Returns the user as a student, and the content item for which the homework is written. */
function requireHomeworkItem(call: Call): StudentItem {
  const { zarvicContentId, courseId, type } = call.fields
  return requireOpenItem(call, zarvicContentId, (contentItem: ContentItem) => {
    const { hasHomework, resourceId, resourceType } = contentItem
    const takesHomework = hasHomework || isReframeForm(contentItem)
    const typeNumber = RESOURCE_TYPE_NUMBERS[resourceType]
    return takesHomework && resourceId === Number(courseId) && typeNumber === Number(type)
  })
}

function requireText(call: Call): string {
  const text = call.fields.content?.trim()
  if (!text) return throwRejection('请先填写作业内容')
  if (text.length > MAX_LENGTH) return throwRejection(`作业最多${MAX_LENGTH}字`)
  return text
}

/** Returns the homework of the student's class, the newest first. Students without a class see only their own. */
function getClassHomework(db: Database, { student, contentItem }: StudentItem): Homework[] {
  const isInClass = (author: Student) =>
    author === student || (student.classId !== undefined && author.classId === student.classId)
  const { submittedHomework } = getStudyRecords(db)
  return submittedHomework
    .filter((homework) => homework.contentItem === contentItem && isInClass(homework.student))
    .filter(({ post }) => !isHidden(post))
    .sort(compareNewestFirst)
}

const compareNewestFirst = (a: Homework, b: Homework) => b.submittedAt - a.submittedAt

/** Other versions of the real server use these names for some fields of a row. The mock server sends none of them. */
const UNUSED_FIELDS = {
  id: undefined,
  nickName: undefined,
  avatarUrl: undefined,
  headImg: undefined,
  homeworkContent: undefined,
  submittedAt: undefined,
  createDate: undefined,
  recommended: undefined,
}

const toHomeworkRow = (homework: Homework): Complete<HomeworkRow> => ({
  ...UNUSED_FIELDS,
  homeworkId: homework.id,
  studentId: homework.student.id,
  circlePostId: homework.post.postId,
  studentName: homework.student.name,
  studentImg: homework.student.avatar,
  content: homework.post.content,
  createTime: sendAsMilliseconds(homework.submittedAt),
  recommend: Number(homework.post.isFeatured),
  fishCount: countFish(homework),
  replyCount: getCommentsAndReplies(homework.post).length,
})
