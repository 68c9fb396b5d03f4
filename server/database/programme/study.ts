import type { HomeworkDraft } from '@/apis/records/practice'
import type { CompletionStatus, ZarvicContentType, ProfileFields } from '@/apis/records/programme'
import type { Complete } from '../../core/endpoints'
import type { Post } from '../circle/post'
import type { Student } from '../practice/activities'
import { awardPoints, type Ledger, type PointType } from './ledger'
import type { Content } from './periods'

/**
 * What students have done in the class programme. This file defines the records, and how students complete content
 * items. Homework is in `homework.ts`, and the database's table in `studyRecords.ts`.
 */

/** A content item as one student studies it. */
export interface StudentContent {
  student: Student
  content: Content
}

/** Something that a student has submitted for a content item. */
interface Submission extends StudentContent {
  id: number
  submittedAt: number
}
export interface Homework extends Submission {
  /**
   * The post of the learning circle that contains the text and the comments. Its field `isFeatured` marks featured
   * homework.
   */
  post: Post
  hasCoachComment: boolean
  fishGifts: Array<{ giver: Student; count: number }>
}
/** What a parent has written about a conflict with a child: another explanation of it, and better words. */
interface ReframeAnswer extends Submission {
  otherPossibilities: string
  newExpression: string
  isSharedWithClass: boolean
}
export interface QuestionnaireAnswer extends Submission {
  /** One answer for each topic of the questionnaire, in the same order. */
  answers: unknown[]
}
export interface ExamAttempt extends Submission {
  /** The app creates this id and sends the same one again when it repeats a request. */
  submissionId: string
  score: number
  correctCount: number
}
export interface ListeningRecord {
  /** The seconds of the recording that the student has listened to. */
  listenedSeconds: Set<number>
  /** The app's last report, if the recording was playing at that time. */
  playingReport?: { position: number; reportedAt: number }
}

export class StudyRecords {
  private lastId = 600_000
  /** Returns an id for a new record. Ids are unique across all kinds of records. */
  createId = () => ++this.lastId

  homework: Homework[] = []
  reframeAnswers: ReframeAnswer[] = []
  questionnaireAnswers: QuestionnaireAnswer[] = []
  examAttempts: ExamAttempt[] = []
  ledger: Ledger = []
  /** The number of points that students need for the license, by the id of the period. */
  requiredPoints = new Map<number, number>()

  // These maps use the keys of `getStudyKey`.
  completionStatuses = new Map<string, CompletionStatus>()
  homeworkDrafts = new Map<string, Complete<HomeworkDraft>>()
  listening = new Map<string, ListeningRecord>()

  // These maps use the ids of students.
  profiles = new Map<number, { fields: ProfileFields; submittedAt: number }>()
  /** The days on which a student has signed in. */
  signIns = new Map<number, Set<number>>()
}

export const getStudyKey = ({ student, content }: StudentContent) => `${student.id} ${content.id}`

export const findSubmission = <T extends Submission>(submissions: T[], { student, content }: StudentContent) =>
  submissions.find((submission) => submission.student === student && submission.content === content)

export const getCompletionStatus = (study: StudyRecords, studentContent: StudentContent) =>
  study.completionStatuses.get(getStudyKey(studentContent)) ?? 'NOT_STARTED'

/** Does nothing if the student has started or completed the content item before. */
export function startContent(study: StudyRecords, studentContent: StudentContent) {
  if (getCompletionStatus(study, studentContent) !== 'NOT_STARTED') return
  study.completionStatuses.set(getStudyKey(studentContent), 'IN_PROGRESS')
}

/** Content items of other types give no points when they are completed. */
const POINT_TYPES: Partial<Record<ZarvicContentType, PointType>> = {
  COURSE: 'course',
  REFRAME_TRAINING: 'reframe',
  INTAKE_QUESTIONNAIRE: 'profile',
  FINAL_EXAM: 'exam',
}

/** Marks a content item as completed, and awards the points for it. */
export function completeContent(study: StudyRecords, { student, content }: StudentContent, completedAt: number) {
  study.completionStatuses.set(getStudyKey({ student, content }), 'COMPLETED')
  const pointType = POINT_TYPES[content.type]
  if (!pointType) return
  awardPoints(study.ledger, student, {
    type: pointType,
    sourceId: content.id,
    description: content.title,
    earnedAt: completedAt,
  })
}
