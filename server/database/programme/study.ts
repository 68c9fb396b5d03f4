/**
 * What students have done in the class programme. This file defines the records, and how students complete content
 * items. `homework.ts` submits homework, and `studyRecords.ts` stores the records in the database.
 */

import type { PracticeHomeworkDraft } from '@/apis/records/practiceHomework'
import type { CompletionStatus, ProfileFields, ZarvicContentType } from '@/apis/records/programme'
import type { Complete } from '../../core/endpoints'
import type { Post } from '../circle/post'
import type { Student } from '../practice/activities'
import { awardPoints, type Ledger, type PointType } from './ledger'
import type { ContentItem } from './periods'

/** A student, and a content item that the student works on. */
export interface StudentItem {
  student: Student
  contentItem: ContentItem
}

/** Something that a student has submitted for a content item. */
interface Submission extends StudentItem {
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
  fishGifts: FishGift[]
}
export interface FishGift {
  giver: Student
  count: number
}

/** What a parent has written about a conflict with a child: another explanation of it, and better words. */
interface ReframeAnswer extends Submission {
  otherPossibilities: string
  newExpression: string
  isSharedWithClass: boolean
}
export interface QuestionnaireAnswer extends Submission {
  /** One answer for each question, in the same order. */
  answers: unknown[]
}
export interface ExamAttempt extends Submission {
  /** The app creates this id and sends the same one again when it repeats a request. */
  submissionId: string
  questionCount: number
  correctCount: number
  /** In percent. */
  score: number
}

/** How far a recording has been played, and when the app reported that. */
export interface PlaybackReport {
  positionSeconds: number
  reportedAt: number
}
export interface ListeningRecord {
  /** The seconds of the recording that the student has listened to. */
  listenedSeconds: Set<number>
  /** The app's last report. Missing if the recording wasn't playing at that time. */
  lastPlayingReport?: PlaybackReport
}

/** Identifies a student and a content item. `getStudyKey` creates it. */
type StudyKey = string

export class StudyRecords {
  /** The ids of the records begin above those of students, such as 401001, and so differ from them. */
  private lastId = 600_000
  /** Returns an id for a new record. Ids are unique across all kinds of records. */
  createId = () => ++this.lastId

  submittedHomework: Homework[] = []
  reframeAnswers: ReframeAnswer[] = []
  questionnaireAnswers: QuestionnaireAnswer[] = []
  examAttempts: ExamAttempt[] = []
  ledger: Ledger = []
  /** The number of points that students need for the license, by the id of the period. */
  requiredPoints = new Map<number, number>()

  completionStatuses = new Map<StudyKey, CompletionStatus>()
  homeworkDrafts = new Map<StudyKey, Complete<PracticeHomeworkDraft>>()
  listeningRecords = new Map<StudyKey, ListeningRecord>()

  profilesByStudentId = new Map<number, { fields: ProfileFields; submittedAt: number }>()
}

export const getStudyKey = ({ student, contentItem }: StudentItem): StudyKey => `${student.id} ${contentItem.id}`

export const findSubmission = <T extends Submission>(submissions: T[], { student, contentItem }: StudentItem) =>
  submissions.find((submission) => submission.student === student && submission.contentItem === contentItem)

export const getCompletionStatus = (study: StudyRecords, studentItem: StudentItem) =>
  study.completionStatuses.get(getStudyKey(studentItem)) ?? 'NOT_STARTED'

/** Marks a content item as started, unless the student has started or completed it before. */
export function startItem(study: StudyRecords, studentItem: StudentItem) {
  if (getCompletionStatus(study, studentItem) !== 'NOT_STARTED') return
  study.completionStatuses.set(getStudyKey(studentItem), 'IN_PROGRESS')
}

/** The points for completing a content item, by its type. Items of other types give no points. */
const POINT_TYPES: Partial<Record<ZarvicContentType, PointType>> = {
  COURSE: 'course',
  REFRAME_TRAINING: 'reframe',
  INTAKE_QUESTIONNAIRE: 'profile',
  FINAL_EXAM: 'exam',
}

/**
 * Marks a content item as completed, and awards the points for it. Students can complete an item again, but get the
 * points only once.
 */
export function completeItem(study: StudyRecords, { student, contentItem }: StudentItem, completedAt: number) {
  study.completionStatuses.set(getStudyKey({ student, contentItem }), 'COMPLETED')
  const pointType = POINT_TYPES[contentItem.type]
  if (!pointType) return
  awardPoints(study.ledger, student, {
    type: pointType,
    sourceId: contentItem.id,
    sourceName: contentItem.title,
    earnedAt: completedAt,
  })
}
