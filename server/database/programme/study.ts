import type { HomeworkDraft } from '@/apis/records/practice'
import type { CompletionStatus, ContentType, HomeworkStatus, ProfileFields, RecordType } from '@/apis/records/programme'
import { sumBy } from '../../core/lists'
import { awardPoints, type Ledger, type PointType } from './ledger'
import { findLesson, type Content } from './periods'
import { FORUM } from '../circle/forums'
import type { About, Post } from '../circle/post'
import { addComment, publishPost } from '../circle/posts'
import type { Complete } from '../../core/endpoints'
import type { Database } from '../../core/database'
import { readsOf } from '../lessons/content'
import type { Student } from '../practice/runs'

/** What students have done in the programme. `books.ts` contains the database's records. */

/** Something that a student has submitted. */
interface Submission {
  id: number
  student: Student
  content: Content
  time: number
}
/** The post contains the text, the comments, and whether the homework is featured. */
export interface Homework extends Submission {
  post: Post
  /** A coach has commented on it. */
  reviewed: boolean
  fish: Array<{ from: Student; count: number }>
}
interface ReframeAnswer extends Submission {
  otherPossibilities: string
  newExpression: string
  shared: boolean
}
export interface SurveyAnswer extends Submission {
  /** In the order of the topics. */
  answers: unknown[]
}
export interface Attempt extends Submission {
  /** An id from the app. If it arrives twice, both are the same attempt. */
  submissionId: string
  score: number
  correctCount: number
}
export interface ListeningRecord {
  /** The seconds of the recording that the student has listened to. */
  seconds: Set<number>
  /** The last report, if the sound was playing then. */
  playing?: { position: number; time: number }
}

export class Study {
  private lastId = 600_000
  /** Returns a new id. All records share one sequence. */
  id = () => ++this.lastId
  homework: Homework[] = []
  reframes: ReframeAnswer[] = []
  surveys: SurveyAnswer[] = []
  attempts: Attempt[] = []
  ledger: Ledger = []
  /** By `placeOf`. */
  progress = new Map<string, CompletionStatus>()
  drafts = new Map<string, Complete<HomeworkDraft>>()
  listened = new Map<string, ListeningRecord>()
  /** By the student's id. */
  profiles = new Map<number, { fields: ProfileFields; time: number }>()
  /** The days on which a student has signed in, by the student's id. */
  signIns = new Map<number, Set<number>>()
}

/** A content as one student studies it. */
export interface Step {
  student: Student
  content: Content
}
export const getStepKey = ({ student, content }: Step) => `${student.id} ${content.id}`
export const findSubmission = <T extends Submission>(rows: T[], { student, content }: Step) =>
  rows.find((row) => row.student === student && row.content === content)

export const getCompletionStatus = (study: Study, step: Step) => study.progress.get(getStepKey(step)) ?? 'NOT_STARTED'

export function getHomeworkStatus(study: Study, step: Step): HomeworkStatus {
  const homework = findSubmission(study.homework, step)
  if (homework) return homework.reviewed ? 'COMMENTED' : 'SUBMITTED'
  return study.drafts.has(getStepKey(step)) ? 'DRAFT' : 'NOT_SUBMITTED'
}

/** Does nothing if the student has started or completed the content before. */
export function startContent(study: Study, step: Step) {
  if (getCompletionStatus(study, step) === 'NOT_STARTED') study.progress.set(getStepKey(step), 'IN_PROGRESS')
}

const POINT_TYPES: Partial<Record<ContentType, PointType>> = {
  COURSE: 'course',
  REFRAME_TRAINING: 'reframe',
  INTAKE_QUESTIONNAIRE: 'profile',
  FINAL_EXAM: 'exam',
}

/** Also awards the points for the content. */
export function completeContent(study: Study, step: Step, time: number) {
  const { id: source, type, title: description } = step.content
  study.progress.set(getStepKey(step), 'COMPLETED')
  const pointType = POINT_TYPES[type]
  if (pointType) awardPoints(study.ledger, step.student, { type: pointType, source, description, time })
}

export const getRecordType = ({ content: { type } }: Homework): RecordType =>
  type === 'LIVE_REMINDER' || type === 'REFRAME_TRAINING' ? type : 'COURSE'

const POST_KINDS: Record<string, number> = { course: 1, article: 2, video: 4 }
/** The lesson that a homework's post links to. */
function getLinkedLesson(db: Database, { type, resourceId }: Content): About | undefined {
  const lesson = type === 'COURSE' ? findLesson(resourceId) : undefined
  if (!lesson) return undefined
  const { kind, id, title: name, cover: picture } = lesson
  return { type: POST_KINDS[kind], id, name, picture, learners: readsOf(db, lesson) }
}

/**
 * The difference between the id of a homework and that of its post. It is fixed, so that links to seed data stay valid.
 */
const POST_ID_OFFSET = 100_000

/** The older reframe form is submitted as homework too. That completes its content. */
export function submitHomework(
  db: Database,
  study: Study,
  step: Step,
  postFields: Pick<Post, 'content'> & Partial<Post>,
): Homework {
  const { student, content } = step
  const id = study.id()
  const post = publishPost(db, {
    postId: id + POST_ID_OFFSET,
    userId: student.userId,
    forumId: FORUM.HOMEWORK,
    about: getLinkedLesson(db, content),
    ...postFields,
  })
  const time = post.writtenAt
  const homework = { id, student, content, time, post, reviewed: false, fish: [] }
  study.homework.push(homework)
  study.drafts.delete(getStepKey(step))
  if (content.type === 'REFRAME_TRAINING') completeContent(study, step, time)
  else awardPoints(study.ledger, student, { type: 'homework', source: content.id, description: content.title, time })
  return homework
}

/** A coach comments on a homework. */
export function addCoachComment(
  db: Database,
  study: Study,
  homework: Homework,
  coach: Student,
  text: string,
  time = db.now(),
) {
  const award = { source: homework.id, description: homework.content.title, time }
  addComment(db, homework.post, { userId: coach.userId, content: text, writtenAt: time })
  homework.reviewed = true
  awardPoints(study.ledger, homework.student, { ...award, type: 'reviewed' })
  awardPoints(study.ledger, coach, { ...award, type: 'review' })
}

export function giveFish(study: Study, homework: Homework, from: Student, count: number, time: number) {
  homework.fish.push({ from, count })
  awardPoints(study.ledger, homework.student, {
    type: 'fish',
    source: study.id(),
    description: `来自${from.name}`,
    time,
    times: count,
  })
}
export const countFish = ({ fish }: Homework) => sumBy(fish, ({ count }) => count)
