import type { ItemId } from './player'

export type ContentType =
  'INTAKE_QUESTIONNAIRE' | 'LIVE_REMINDER' | 'REFRAME_TRAINING' | 'COURSE' | 'FINAL_EXAM' | 'SURVEY'
type LessonType = 'COURSE' | 'VIDEO' | 'AUDIO' | 'IMG_TEXT'
export type ResourceType =
  LessonType | 'QUESTIONNAIRE' | 'REFRAME_SCENE' | 'REFRAME_TRAINING' | 'EXAM' | 'ZARVIC_EXAM' | 'MEETING'
export type CompletionStatus = 'NOT_STARTED' | 'IN_PROGRESS' | 'COMPLETED'
export type HomeworkStatus = 'NOT_SUBMITTED' | 'DRAFT' | 'SUBMITTED' | 'COMMENTED'

/** One item of study on a learning day. */
export interface ZarvicContent {
  id: number
  type: ContentType
  resourceType?: ResourceType
  resourceId?: ItemId
  /** The schedule under which the older practice endpoints know the resource. */
  legacyScheduleId?: ItemId
  resourceName?: string
  /** What the editors have typed. Read it with `normalizeZarvicResourceConfig`. */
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
  noPendingTasks?: boolean
  /**
   * `null` or empty if the day has no subject. If the field is missing, the day belongs to the subject that lists it.
   */
  subjectId?: ItemId | null
  subjectName?: string
  subjectGrowthDescription?: string
  contents?: ZarvicContent[]
}

export interface ZarvicSubject {
  id: ItemId
  name: string
  growthDescription?: string
  status?: 'EMPTY' | 'AVAILABLE' | 'IN_PROGRESS' | 'COMPLETED'
  learningDays?: Array<{ id: ItemId }>
}

/** Everything that a student learns in a period. */
export interface ZarvicLearningOverview {
  activityId?: number
  studentId?: number
  strategyId?: number
  deliveryMode?: string
  periodName?: string
  currentLearningDayId?: ItemId | null
  nextLearningDayAt?: string
  subjects?: ZarvicSubject[]
  learningDays?: ZarvicLearningDay[]
}

export type PlaybackState = 'STATUS' | 'START' | 'PLAYING' | 'PAUSED' | 'ENDED'
export interface ZarvicMediaProgress {
  completed: boolean
  requiredSeconds: number
  listenedSeconds: number
}

export interface ZarvicTrainingScene {
  contentId: number
  title?: string
  categoryName?: string
  sceneDescription?: string
  firstReactionText?: string
  firstReactions?: Array<string | null>
  possibilityReference?: string
  expressionReference?: string
  actionText?: string
  /** JSON text with `otherPossibilities` and `newExpression`. */
  answersJson?: string
}

export type ProfileKey =
  | 'name'
  | 'teacher'
  | 'occupation'
  | 'age'
  | 'family'
  | 'firstSession'
  | 'repeatCount'
  | 'problem'
  | 'expectation'
  | 'childName'
  | 'childAge'
  | 'childGrade'
export type ProfileFields = Partial<Record<ProfileKey, string | number | null>>
export interface ProfileResponse extends ProfileFields {
  activityId?: number
  studentId?: number
  periodName?: string
  submitted?: boolean
  updatedAt?: string
}

/** Many classes and groups are named by a number alone. */
type NameOrNumber = string | number | null

export interface ClassResponse {
  activityId: number
  myStudentId: number
  classId: number
  periodName?: string
  className?: NameOrNumber
  groupCount?: number
  canManagePersonnel?: boolean
  managementUserId?: number
  canViewHandbook?: boolean
  canViewCompletion?: boolean
  members: Array<{
    id: number
    name?: string
    avatarUrl?: string
    roleId?: ItemId
    roleName?: string
    groupName?: NameOrNumber
  }>
}

type HomeworkRecordType = 'COURSE' | 'LIVE_REMINDER' | 'REFRAME_TRAINING'
/** The types of records that have a page of their own. */
export type RecordType = HomeworkRecordType | 'REFRAME_ANSWER' | 'SURVEY'

export interface RecordRow {
  id: ItemId
  /** The id with which the record's page is opened. */
  sourceId?: number
  activityId: number
  type: RecordType | 'FINAL_EXAM'
  title?: string
  submittedAt?: string
  learningDate?: string
  completed?: boolean
  latestScore?: number
  canViewDetail?: boolean
}

export interface StudentResponse {
  activityId: number
  studentId: number
  name?: string
  avatarUrl?: string
  roleName?: string
  className?: NameOrNumber
  groupName?: NameOrNumber
  joinedAt?: string
  canViewProfile?: boolean
  records: RecordRow[]
}

interface ZarvicRecordAnswer {
  id: ItemId
  question?: string
  answer?: string
}

export interface RecordResponse {
  activityId: number
  recordId: number
  type: RecordType
  title?: string
  studentName?: string
  submittedAt?: string
  learningDate?: string
  avatarUrl?: string
  className?: NameOrNumber
  roleName?: string
  groupName?: NameOrNumber
  /** The post of the learning circle in which a homework and its comments are stored. */
  circlePostId?: number
  myStudentId?: number
  authorStudentId?: number
  body?: string
  sharedWithClass?: boolean
  answers?: ZarvicRecordAnswer[]
}

export interface HandbookResponse {
  activityId: number
  configured: boolean
  html?: string
}

export type CompletionList = 'INCOMPLETE' | 'COMPLETED'
type CompletionEmptyReason = 'NO_DAY' | 'NO_ASSIGNMENT' | 'NOT_OPEN'
export interface ZarvicCompletionOption {
  id: number
  label: string
  available: boolean
}

/** One page of the students who have completed an assignment, or of those who haven't. */
export interface CompletionResponse {
  activityId: number
  classId: number
  status: CompletionList
  page: number
  pageSize: number
  groupNo?: number
  dayId?: number
  contentId?: number
  periodName?: string
  className?: NameOrNumber
  updatedAt: string
  days: ZarvicCompletionOption[]
  assignments: ZarvicCompletionOption[]
  groups: ZarvicCompletionOption[]
  emptyReason?: CompletionEmptyReason
  total?: number
  completed?: number
  incomplete?: number
  completionRate?: number
  members: Array<{ id: number; name: string; avatarUrl?: string; groupNo: number; groupName?: string }>
}

export interface FishQuota {
  /** How many fish the user has. */
  fishBalance?: number
  /** How many of them the user can still give to this homework. */
  fishUsable?: number
}
