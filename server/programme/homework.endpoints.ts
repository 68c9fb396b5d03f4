import type { HomeworkRow } from '@/apis/records/practice'
import type { ZarvicResourceType } from '@/apis/records/programme'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { findForbiddenWords, requireWriter } from '../database/circle/conduct'
import { addMedalProgress } from '../database/circle/honors'
import { getCommentsAndReplies, isHidden } from '../database/circle/posts'
import type { Student } from '../database/practice/activities'
import { countFish, submitHomework } from '../database/programme/homework'
import type { Content } from '../database/programme/periods'
import { findSubmission, getStudyKey, type Homework } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireOpenContent, requireOwnStudent } from './access'

/**
 * The homework of the class programme: drafts, submissions, and lists of the homework of the user and of the whole
 * class. These endpoints come from the older practical classes, which identify a content item by its resource and a
 * number for the resource type.
 */

/** Meetings and reframe forms have the same number. Resources without a number have no homework. */
const LEGACY_RESOURCE_TYPES: Partial<Record<ZarvicResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}
const MIN_LENGTH = 100
const MAX_LENGTH = 5000
const ALREADY_SUBMITTED = '作业已提交，不能重复提交'

export default defineEndpoints({
  getHomeworkDraft: (call) => {
    const draft = getStudyRecords(call.db).homeworkDrafts.get(getStudyKey(requireAssignment(call)))
    return draft ?? { homeworkDraft: undefined, sensitiveWord: undefined }
  },

  saveHomeworkDraft: (call) => {
    const assignment = requireAssignment(call)
    const study = getStudyRecords(call.db)
    if (findSubmission(study.homework, assignment)) rejectRequest(ALREADY_SUBMITTED)
    study.homeworkDrafts.set(getStudyKey(assignment), { homeworkDraft: requireText(call), sensitiveWord: [] })
  },

  /** If the response contains a `message`, the homework was not accepted. */
  saveHomework: (call) => {
    const { db, fields } = call
    const assignment = requireAssignment(call)
    const study = getStudyRecords(db)
    if (findSubmission(study.homework, assignment)) return { message: ALREADY_SUBMITTED }

    const text = requireText(call)
    const { userId } = requireWriter(call)
    const hasMinLength = assignment.content.hasHomework // The older reframe form has no minimum length.
    if (hasMinLength && text.length < MIN_LENGTH) rejectRequest(`作业至少${MIN_LENGTH}字`)
    const sensitiveWord = findForbiddenWords(text)
    if (sensitiveWord.length) {
      study.homeworkDrafts.set(getStudyKey(assignment), { homeworkDraft: text, sensitiveWord })
      return { message: '内容中有不合适的词语，请修改后再提交' }
    }
    // With this `postRight`, the homework doesn't appear in the lists of the learning circle.
    const isUnlisted = fields.postRight === '0'
    submitHomework(db, study, assignment, { content: text, isUnlisted })
    addMedalProgress(db, userId, 'homework')
    return { message: '' }
  },

  /** The homework that the user's class has submitted for a content item. */
  courseHomeworkList: (call) => {
    const { featuredOnly, currentPage, pageSize } = call.fields
    const { student, content } = requireAssignment(call)
    const isInClass = (author: Student) =>
      author === student || (student.classId !== undefined && author.classId === student.classId)
    const all = getStudyRecords(call.db)
      .homework.filter((homework) => homework.content === content && isInClass(homework.student))
      .filter(({ post }) => !isHidden(post))
      .sort(compareNewestFirst)
    const featured = all.filter(({ post }) => post.isFeatured)
    const requestedList = featuredOnly === 'true' ? featured : all
    return {
      homeworkDetailList: paginate(requestedList, currentPage, pageSize).map(toHomeworkRow),
      total: requestedList.length,
      totalCount: undefined,
      homeworkTotal: undefined,
      featuredTotal: featured.length,
      allTotal: all.length,
    }
  },

  getMyHomeworkList: (call) => {
    const { currentPage, pageSize } = call.fields
    const { student } = requireOwnStudent(call)
    const ownHomework = getStudyRecords(call.db)
      .homework.filter((homework) => homework.student === student)
      .sort(compareNewestFirst)
    const homeworkList = paginate(ownHomework, currentPage, pageSize).map(({ id, content }) => ({
      homeworkId: id,
      courseId: content.resourceId,
      scheduleId: content.dayId,
      resourceType: LEGACY_RESOURCE_TYPES[content.resourceType],
    }))
    return { homeworkList, total: ownHomework.length }
  },
})

/** Returns the content item for which the homework is written. */
function requireAssignment(call: Call) {
  const { zarvicContentId, courseId, type } = call.fields
  const isExpected = ({ hasHomework, resourceType, resourceId }: Content) => {
    const takesHomework = hasHomework || resourceType === 'REFRAME_TRAINING'
    const legacyType = String(LEGACY_RESOURCE_TYPES[resourceType])
    return takesHomework && resourceId === Number(courseId) && legacyType === type
  }
  return requireOpenContent(call, zarvicContentId, isExpected)
}

function requireText(call: Call): string {
  const text = call.fields.content?.trim() || rejectRequest('请先填写作业内容')
  return text.length > MAX_LENGTH ? rejectRequest(`作业最多${MAX_LENGTH}字`) : text
}

const compareNewestFirst = (a: Homework, b: Homework) => b.submittedAt - a.submittedAt

/** Other names for the fields of a row, which some versions of the real server use. */
const ALTERNATIVE_FIELDS = {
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
  ...ALTERNATIVE_FIELDS,
  homeworkId: homework.id,
  studentId: homework.student.id,
  circlePostId: homework.post.postId,
  studentName: homework.student.name,
  studentImg: homework.student.avatar,
  content: homework.post.content,
  createTime: inMilliseconds(homework.submittedAt),
  recommend: Number(homework.post.isFeatured),
  fishCount: countFish(homework),
  replyCount: getCommentsAndReplies(homework.post).length,
})
