/*
 * Turns what a student has stored in the study records into shapes that can be sent. Homework,
 * reframe answers and survey answers become one list with a common shape, in which each record
 * carries its own rule about who may view it. Building the list applies no such rule, so callers
 * have to ask `canView` before they show a record to someone. The enrollment profile is separate
 * and comes from a map by student id.
 */
import type { ProfileResponse, ProfileFields, RecordResponse, RecordType } from '@/apis/records/programme'
import { escapeHtml } from '@/utils/html'
import { formatChinaTime } from '../core/time'
import { isCadre } from './access'
import { studyRecords } from '../database/programme/books'
import { questionnaire } from '../database/programme/exercises'
import type { Content, Period } from '../database/programme/periods'
import { getRecordType, type SurveyAnswer } from '../database/programme/study'
import type { Complete } from '../core/endpoints'
import type { Database } from '../core/database'
import { findClass, ROLES, type Student } from '../database/practice/runs'

/** What a student has submitted, as the class can see it. */

interface StudentRecord {
  id: number
  type: RecordType
  content: Content
  time: number
  /**
   * Reads the stored row at the time of the call, whereas `details` holds values copied when the
   * list was built.
   */
  canView(viewer: Student): boolean
  details: Complete<Details>
}
type Details = Pick<RecordResponse, 'circlePostId' | 'body' | 'sharedWithClass' | 'answers'>
/**
 * Each kind of record spreads this first and then overwrites its own fields, so all four keys are
 * present.
 */
const NO_DETAILS = { circlePostId: undefined, body: undefined, sharedWithClass: undefined, answers: undefined }

function toSurveyAnswers({ answers }: SurveyAnswer) {
  // Answers belong to topics by position: `answers[0]` is for the first topic, which gets the id
  // 1. With options A, B and C, the answer `[0, 2]` becomes "A、C". A missing answer turns into an
  // empty string and is filtered out, but the number 0 stays, since it can be an index or a score.
  return questionnaire.topics.map(({ title, type, value: options }, i) => {
    // A topic with several answers has a list of option indexes.
    const topicAnswers = [answers[i] ?? ''].flat().filter((answer) => answer !== '')
    const texts = topicAnswers.map((answer) => {
      if (options) return options[Number(answer)]
      return type === 'score' ? `${answer} 分` : answer
    })
    return { id: i + 1, question: title, answer: texts.join('、') || '未作答' }
  })
}

/** The server stores the text of a homework as HTML. */
const toHtml = (text: string) => `<p>${escapeHtml(text).replace(/\r?\n/g, '<br/>')}</p>`

/** The latest record comes first. */
export function getRecords(db: Database, student: Student): StudentRecord[] {
  const { homework, reframes, surveys } = studyRecords(db)
  // Compares object identity, so a copy of the student with the same id would match nothing.
  const isOwn = (row: { student: Student }) => row.student === student
  const records: StudentRecord[] = [
    ...homework.filter(isOwn).map((row) => ({
      ...row,
      type: getRecordType(row),
      // The viewer doesn't matter here: the state of the post decides for everyone, including the
      // author.
      canView: () => row.post.state !== 0,
      details: { ...NO_DETAILS, circlePostId: row.post.postId, body: toHtml(row.post.content) },
    })),
    ...reframes.filter(isOwn).map((row) => ({
      ...row,
      type: 'REFRAME_ANSWER' as const,
      canView: (viewer: Student) => viewer === student || row.shared,
      details: {
        ...NO_DETAILS,
        sharedWithClass: row.shared,
        answers: [
          { id: 1, question: '有没有别的可能', answer: row.otherPossibilities },
          { id: 2, question: '能不能换句话说', answer: row.newExpression },
        ],
      },
    })),
    ...surveys.filter(isOwn).map((row) => ({
      ...row,
      type: 'SURVEY' as const,
      canView: (viewer: Student) => viewer === student || isCadre(viewer),
      details: { ...NO_DETAILS, answers: toSurveyAnswers(row) },
    })),
  ]
  // Sorts the new array, not the stored ones. Records with equal times stay in the order homework,
  // reframes, surveys.
  return records.sort((a, b) => b.time - a.time)
}

export const toRecordSummary = ({ type, content, time }: StudentRecord) => ({
  type,
  title: content.title,
  submittedAt: formatChinaTime(time),
  learningDate: formatChinaTime(content.openAt).slice(0, 10),
})

/** The student's place in the class. */
export const describeStudent = (db: Database, student: Student) => ({
  avatarUrl: student.avatar,
  roleName: ROLES[student.roleId],
  className: findClass(db, student)?.name,
  groupName: student.groupNo,
})

const EMPTY_PROFILE: Complete<ProfileFields> = {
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

export function toProfileResponse(db: Database, { run }: Period, student: Student): Complete<ProfileResponse> {
  const profile = studyRecords(db).profiles.get(student.id)
  // The order of the spreads matters: submitted fields replace the empty ones, and fields left out
  // of the profile remain `undefined`.
  return {
    ...EMPTY_PROFILE,
    ...profile?.fields,
    activityId: run.id,
    studentId: student.id,
    periodName: run.name,
    submitted: profile !== undefined,
    updatedAt: profile && formatChinaTime(profile.time),
  }
}
