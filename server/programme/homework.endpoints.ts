import type { HomeworkRow } from '@/apis/records/practice'
import type { ResourceType } from '@/apis/records/programme'
import { attendAsSelf, attendContent } from './access'
import { books } from '../world/programme/books'
import type { Content } from '../world/programme/periods'
import { fishOf, handedAt, handIn, placeOf, type Homework } from '../world/programme/study'
import { refusedWordsIn, writer } from '../world/circle/conduct'
import { advanceMedal } from '../world/circle/honours'
import { answersTo } from '../world/circle/posts'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { inMs } from '../core/time'
import type { Student } from '../world/practice/runs'

/** Meeting homework and the older reframe form share a number; the content tells them apart. */
const OLDER_NUMBERS: Partial<Record<ResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}
const SHORTEST = 100
const LONGEST = 5000

function assignment(call: Call) {
  const { zarvicContentId, courseId, type } = call.fields
  const fits = ({ homework, resourceType, resourceId }: Content) =>
    (homework || resourceType === 'REFRAME_TRAINING') &&
    resourceId === Number(courseId) &&
    String(OLDER_NUMBERS[resourceType]) === type
  return attendContent(call, zarvicContentId, fits)
}

const HANDED_IN = '作业已提交，不能重复提交'
const isHandedIn = (call: Call) => handedAt(books(call.world).homework, assignment(call))

function writing(call: Call) {
  const step = assignment(call)
  const text = call.fields.content?.trim() || refuse(1, '请先填写作业内容')
  return text.length > LONGEST ? refuse(1, `作业最多${LONGEST}字`) : { step, text }
}

/** Older servers call some fields by these names. */
const OTHER_SPELLINGS = {
  id: undefined,
  nickName: undefined,
  avatarUrl: undefined,
  headImg: undefined,
  homeworkContent: undefined,
  submittedAt: undefined,
  createDate: undefined,
  recommended: undefined,
}
const rowOf = (homework: Homework): Said<HomeworkRow> => ({
  ...OTHER_SPELLINGS,
  homeworkId: homework.id,
  studentId: homework.student.id,
  circlePostId: homework.post.postId,
  studentName: homework.student.name,
  studentImg: homework.student.avatar,
  content: homework.post.content,
  createTime: inMs(homework.time),
  recommend: homework.post.picked,
  fishCount: fishOf(homework),
  replyCount: answersTo(homework.post).length,
})
const newestFirst = (a: Homework, b: Homework) => b.time - a.time

export default family({
  getHomeworkDraft: (call) =>
    books(call.world).drafts.get(placeOf(assignment(call))) ?? { homeworkDraft: undefined, sensitiveWord: undefined },

  saveHomeworkDraft: (call) => {
    if (isHandedIn(call)) refuse(1, HANDED_IN)
    const { step, text } = writing(call)
    books(call.world).drafts.set(placeOf(step), { homeworkDraft: text, sensitiveWord: [] })
  },

  saveHomework: (call) => {
    const { world, fields } = call
    // Not every refusal in words is about the text's own.
    if (isHandedIn(call)) return { message: HANDED_IN }
    const { step, text } = writing(call)
    const { userId } = writer(call)
    if (step.content.homework && text.length < SHORTEST) refuse(1, `作业至少${SHORTEST}字`)
    const sensitiveWord = refusedWordsIn(text)
    if (sensitiveWord.length) {
      books(world).drafts.set(placeOf(step), { homeworkDraft: text, sensitiveWord })
      return { message: '内容中有不合适的词语，请修改后再提交' }
    }
    handIn(world, books(world), step, { content: text, unlisted: fields.postRight === '0' })
    advanceMedal(world, userId, 'homework')
    return { message: '' }
  },

  courseHomeworkList: (call) => {
    const { featuredOnly, currentPage, pageSize } = call.fields
    const { student, content } = assignment(call)
    const fromClass = (one: Student) => one === student || (student.classId && one.classId === student.classId)
    const all = books(call.world)
      .homework.filter((one) => one.content === content && one.post.state !== 0 && fromClass(one.student))
      .sort(newestFirst)
    const featured = all.filter(({ post }) => post.picked)
    const asked = featuredOnly === 'true' ? featured : all
    return {
      homeworkDetailList: pageOf(asked, currentPage, pageSize).map(rowOf),
      total: asked.length,
      totalCount: undefined,
      homeworkTotal: undefined,
      featuredTotal: featured.length,
      allTotal: all.length,
    }
  },

  getMyHomeworkList: (call) => {
    const { student } = attendAsSelf(call)
    const mine = books(call.world).homework.filter((one) => one.student === student)
    const homeworkList = pageOf(mine.sort(newestFirst), call.fields.currentPage, call.fields.pageSize).map(
      ({ id, content }) => ({
        homeworkId: id,
        courseId: content.resourceId,
        scheduleId: content.dayId,
        resourceType: OLDER_NUMBERS[content.resourceType],
      }),
    )
    return { homeworkList, total: mine.length }
  },
})
