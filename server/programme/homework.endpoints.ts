import type { HomeworkRow } from '@/apis/records/practice'
import type { ResourceType } from '@/apis/records/programme'
import { requireOwnStudent, requireOpenContent } from './access'
import { studyRecords } from '../database/programme/books'
import type { Content } from '../database/programme/periods'
import { countFish, findSubmission, submitHomework, getStepKey, type Homework } from '../database/programme/study'
import { findForbiddenWords, requireWriter } from '../database/circle/conduct'
import { advanceMedal } from '../database/circle/honours'
import { getCommentsAndReplies } from '../database/circle/posts'
import { defineEndpoints, throwError, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import type { Student } from '../database/practice/runs'

/** The numbers of the older endpoints. Meetings and reframe trainings have the same one. */
const LEGACY_TYPES: Partial<Record<ResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}
const MIN_LENGTH = 100
const MAX_LENGTH = 5000

/** The content for which a homework is written. */
function requireAssignment(call: Call) {
  const { zarvicContentId, courseId, type } = call.fields
  const isMatch = ({ homework, resourceType, resourceId }: Content) =>
    (homework || resourceType === 'REFRAME_TRAINING') &&
    resourceId === Number(courseId) &&
    String(LEGACY_TYPES[resourceType]) === type
  return requireOpenContent(call, zarvicContentId, isMatch)
}

const ALREADY_SUBMITTED = '作业已提交，不能重复提交'
const isSubmitted = (call: Call) => Boolean(findSubmission(studyRecords(call.db).homework, requireAssignment(call)))

function requireText(call: Call): string {
  const text = call.fields.content?.trim() || throwError(1, '请先填写作业内容')
  return text.length > MAX_LENGTH ? throwError(1, `作业最多${MAX_LENGTH}字`) : text
}

/** Some servers use these names for the fields below. */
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
  createTime: inMilliseconds(homework.time),
  recommend: homework.post.picked,
  fishCount: countFish(homework),
  replyCount: getCommentsAndReplies(homework.post).length,
})
const compareNewestFirst = (a: Homework, b: Homework) => b.time - a.time

export default defineEndpoints({
  getHomeworkDraft: (call) =>
    studyRecords(call.db).drafts.get(getStepKey(requireAssignment(call))) ?? {
      homeworkDraft: undefined,
      sensitiveWord: undefined,
    },

  saveHomeworkDraft: (call) => {
    if (isSubmitted(call)) throwError(1, ALREADY_SUBMITTED)
    const draft = { homeworkDraft: requireText(call), sensitiveWord: [] }
    studyRecords(call.db).drafts.set(getStepKey(requireAssignment(call)), draft)
  },

  saveHomework: (call) => {
    const { db, fields } = call
    // `message` doesn't always mean that the text contains forbidden words.
    if (isSubmitted(call)) return { message: ALREADY_SUBMITTED }
    const assignment = requireAssignment(call)
    const text = requireText(call)
    const { userId } = requireWriter(call)
    if (assignment.content.homework && text.length < MIN_LENGTH) throwError(1, `作业至少${MIN_LENGTH}字`)
    const sensitiveWord = findForbiddenWords(text)
    if (sensitiveWord.length) {
      studyRecords(db).drafts.set(getStepKey(assignment), { homeworkDraft: text, sensitiveWord })
      return { message: '内容中有不合适的词语，请修改后再提交' }
    }
    submitHomework(db, studyRecords(db), assignment, { content: text, unlisted: fields.postRight === '0' })
    advanceMedal(db, userId, 'homework')
    return { message: '' }
  },

  courseHomeworkList: (call) => {
    const { featuredOnly, currentPage, pageSize } = call.fields
    const { student, content } = requireAssignment(call)
    const isClassmate = (author: Student) =>
      author === student || (student.classId && author.classId === student.classId)
    const all = studyRecords(call.db)
      .homework.filter((row) => row.content === content && row.post.state !== 0 && isClassmate(row.student))
      .sort(compareNewestFirst)
    const featured = all.filter(({ post }) => post.picked)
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
    const ownHomework = studyRecords(call.db)
      .homework.filter((row) => row.student === student)
      .sort(compareNewestFirst)
    const homeworkList = paginate(ownHomework, currentPage, pageSize).map(({ id, content }) => ({
      homeworkId: id,
      courseId: content.resourceId,
      scheduleId: content.dayId,
      resourceType: LEGACY_TYPES[content.resourceType],
    }))
    return { homeworkList, total: ownHomework.length }
  },
})
