/**
 * The learning days of the class programme, whose brand name is Zarvic, and what its students learn and do there. The
 * students are parents. The programme runs several times. Each run is called a period (期). `programmeClass.ts` and
 * `programmeRecords.ts` are about the students of a class and what they have submitted.
 *
 * Field names are the server's. There, a period is an "activity", the enrollment profile an "intake questionnaire", and
 * any other questionnaire a "survey". Times are ISO 8601 strings.
 */

import type { ItemId } from './common'

// Learning days and their contents

/** What a content item is for the students. Most types have one `ZarvicResourceType`, and some have several. */
export type ZarvicContentType =
  | 'INTAKE_QUESTIONNAIRE'
  /** A meeting. */
  | 'LIVE_REMINDER'
  /** An exercise in which students look for another explanation of what their child does. */
  | 'REFRAME_TRAINING'
  /** A lesson. */
  | 'COURSE'
  | 'FINAL_EXAM'
  | 'SURVEY'

type LessonType = 'COURSE' | 'VIDEO' | 'AUDIO' | 'IMG_TEXT'

/** How a content item is stored. Together with its `ZarvicContentType`, this decides which page opens. */
export type ZarvicResourceType =
  | LessonType
  | 'QUESTIONNAIRE'
  | 'REFRAME_SCENE'
  /** The older form of `REFRAME_SCENE`, which is submitted as homework. */
  | 'REFRAME_TRAINING'
  /** An exam of the older exam system. */
  | 'EXAM'
  | 'ZARVIC_EXAM'
  | 'MEETING'

export type CompletionStatus = 'NOT_STARTED' | 'IN_PROGRESS' | 'COMPLETED'
export type HomeworkStatus = 'NOT_SUBMITTED' | 'DRAFT' | 'SUBMITTED' | 'COMMENTED'

/** A content item of a learning day, such as a lesson or a meeting. */
export interface ZarvicContent {
  id: number
  type: ZarvicContentType
  resourceType?: ZarvicResourceType
  resourceId?: ItemId
  /** The id of the learning day in the older endpoints. */
  legacyScheduleId?: ItemId
  resourceName?: string
  /** Settings that the editors enter as free text. Read them with `normalizeZarvicResourceConfig`. */
  resourceConfig?: unknown
  openAt?: string
  completionStatus?: CompletionStatus
  homeworkEnabled?: boolean
  homeworkStatus?: HomeworkStatus
}

export interface ZarvicLearningDay {
  id: ItemId
  date?: string
  learningDayNumber?: number
  status?: 'LOCKED' | 'AVAILABLE' | 'IN_PROGRESS' | 'COMPLETED'
  /** Whether the student has done everything that is due on this day. */
  noPendingTasks?: boolean
  /**
   * `null` or empty if the day has no subject. If the field is missing, the day belongs to the subject that lists it.
   */
  subjectId?: ItemId | null
  /** The name and the description of the subject. If they are missing, the app takes those of the `ZarvicSubject`. */
  subjectName?: string
  subjectGrowthDescription?: string
  contents?: ZarvicContent[]
}

export interface ZarvicSubject {
  id: ItemId
  name: string
  /** What students learn in the subject, in a few words. */
  growthDescription?: string
  status?: 'EMPTY' | 'AVAILABLE' | 'IN_PROGRESS' | 'COMPLETED'
  learningDays?: Array<{ id: ItemId }>
}

/** Everything that a student learns in a period. */
export interface ZarvicLearningOverview {
  activityId?: number
  studentId?: number
  /** Identifies the programme among all practical classes. */
  strategyId?: number
  /** `ZARVIC` for the programme. Practical classes of other kinds have other values. */
  deliveryMode?: string
  periodName?: string
  currentLearningDayId?: ItemId | null
  nextLearningDayAt?: string
  subjects?: ZarvicSubject[]
  learningDays?: ZarvicLearningDay[]
}

// Lessons and exercises

/** What the app tells the server while it plays a lesson. `STATUS` reports nothing, and only asks for the progress. */
export type PlaybackReport = 'STATUS' | 'START' | 'PLAYING' | 'PAUSED' | 'ENDED'

/** How far the student has come with a lesson. */
export interface ZarvicMediaProgress {
  completed: boolean
  requiredSeconds: number
  listenedSeconds: number
}

/** A family scene in which the student looks for another explanation and for better words. */
export interface ZarvicTrainingScene {
  contentId: number
  title?: string
  categoryName?: string
  sceneDescription?: string
  /** How somebody in the scene first reacted. Some scenes have a list of thoughts instead. */
  firstReactionText?: string
  firstReactions?: Array<string | null>
  /** An example of another explanation. */
  possibilityReference?: string
  /** An example of better words. */
  expressionReference?: string
  /** Something to try at home. */
  actionText?: string
  /** The student's answers: the JSON of an object with the texts `otherPossibilities` and `newExpression`. */
  answersJson?: string
}

// The enrollment profile

export type ProfileKey =
  | 'name'
  | 'teacher'
  | 'occupation'
  | 'age'
  | 'family'
  /** The period in which the student first took part, as text. */
  | 'firstSession'
  /** How many times the student has repeated the programme. */
  | 'repeatCount'
  | 'problem'
  | 'expectation'
  | 'childName'
  | 'childAge'
  | 'childGrade'
export type ProfileFields = Partial<Record<ProfileKey, string | number | null>>
export interface ZarvicProfileResponse extends ProfileFields {
  activityId?: number
  studentId?: number
  periodName?: string
  submitted?: boolean
  updatedAt?: string
}

// The handbook

export interface ZarvicHandbookResponse {
  activityId: number
  /** Whether the staff have written a handbook for the period. */
  configured: boolean
  html?: string
}
