import type { ProfileAnswer, ProfileFields, RecordAnswer, RecordType } from '@/apis/records/programme'
import { escapeHtml } from '@/utils/html'
import { chinaTime } from '../core/time'
import { isCadre } from './access'
import { books } from '../world/programme/books'
import { questionnaire } from '../world/programme/exercises'
import type { Content, Period } from '../world/programme/periods'
import { recordTypeOf, type SurveyAnswer } from '../world/programme/study'
import type { Said } from '../core/family'
import type { World } from '../core/world'
import { classOf, ROLES, type Student } from '../world/practice/runs'

/** What a student has handed in, as the class gets to see it. */

interface StudentRecord {
  id: number
  type: RecordType
  content: Content
  time: number
  mayRead(viewer: Student): boolean
  details: Said<Details>
}
type Details = Pick<RecordAnswer, 'circlePostId' | 'body' | 'sharedWithClass' | 'answers'>
const NO_DETAILS = { circlePostId: undefined, body: undefined, sharedWithClass: undefined, answers: undefined }

function surveyRows({ answers }: SurveyAnswer) {
  return questionnaire.topics.map(({ title, type, value }, i) => {
    const given = [answers[i] ?? ''].flat().filter((one) => one !== '')
    const words = given.map((one) => (value ? value[Number(one)] : type === 'score' ? `${one} 分` : one))
    return { id: i + 1, question: title, answer: words.join('、') || '未作答' }
  })
}

/** What was typed is kept as HTML. */
const asHtml = (text: string) => `<p>${escapeHtml(text).replace(/\r?\n/g, '<br/>')}</p>`

/** The newest first. */
export function recordsOf(world: World, student: Student): StudentRecord[] {
  const { homework, reframes, surveys } = books(world)
  const own = (row: { student: Student }) => row.student === student
  const records: StudentRecord[] = [
    ...homework.filter(own).map((row) => ({
      ...row,
      type: recordTypeOf(row),
      mayRead: () => row.post.state !== 0,
      details: { ...NO_DETAILS, circlePostId: row.post.postId, body: asHtml(row.post.content) },
    })),
    ...reframes.filter(own).map((row) => ({
      ...row,
      type: 'REFRAME_ANSWER' as const,
      mayRead: (viewer: Student) => viewer === student || row.shared,
      details: {
        ...NO_DETAILS,
        sharedWithClass: row.shared,
        answers: [
          { id: 1, question: '有没有别的可能', answer: row.otherPossibilities },
          { id: 2, question: '能不能换句话说', answer: row.newExpression },
        ],
      },
    })),
    ...surveys.filter(own).map((row) => ({
      ...row,
      type: 'SURVEY' as const,
      mayRead: (viewer: Student) => viewer === student || isCadre(viewer),
      details: { ...NO_DETAILS, answers: surveyRows(row) },
    })),
  ]
  return records.sort((a, b) => b.time - a.time)
}

export const headOf = ({ type, content, time }: StudentRecord) => ({
  type,
  title: content.title,
  submittedAt: chinaTime(time),
  learningDate: chinaTime(content.openAt).slice(0, 10),
})

/** Who a student is in the class. */
export const standingOf = (world: World, student: Student) => ({
  avatarUrl: student.avatar,
  roleName: ROLES[student.roleId],
  className: classOf(world, student)?.name,
  groupName: student.groupNo,
})

const UNFILLED: Said<ProfileFields> = {
  name: undefined,
  teacher: undefined,
  occupation: undefined,
  age: undefined,
  family: undefined,
  firstSession: undefined,
  repeatCount: undefined,
  problem: undefined,
  expectation: undefined,
  childName: undefined,
  childAge: undefined,
  childGrade: undefined,
}

export function profileRow(world: World, { run }: Period, student: Student): Said<ProfileAnswer> {
  const saved = books(world).profiles.get(student.id)
  return {
    ...UNFILLED,
    ...saved?.fields,
    activityId: run.id,
    studentId: student.id,
    periodName: run.name,
    submitted: saved !== undefined,
    updatedAt: saved && chinaTime(saved.time),
  }
}
