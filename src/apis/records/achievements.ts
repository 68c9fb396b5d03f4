import type { ItemId } from './common'

/**
 * What a student earns in the class programme, whose brand name is Zarvic: the result of the final exam, the license
 * (驾照), study points and a place in the ranking. The programme is taught in periods. The id of a period is the
 * `activityId`, and a student has another `studentId` in each period. Field names are the server's.
 */

// Exam

export interface ZarvicExamStatus {
  /** Missing or empty if the student hasn't submitted an attempt yet. The next five fields are about this attempt. */
  latestAttemptId?: ItemId
  latestScore?: number
  latestCorrectCount?: number
  latestQuestionCount?: number
  latestPassScore?: number
  latestPassed?: boolean
  /** The student has passed with any attempt of this period. */
  everPassed?: boolean
  bestScore?: number
}

export interface ZarvicExamQuestion {
  id: ItemId
  /** `select` or `judgment`. The app leaves out questions of any other type. */
  type?: string
  /** The text of the question. */
  questionName?: string
  /** How many options can be selected. */
  maxLength?: number
  options?: Array<{ id: ItemId; label?: string }>
}

export interface ZarvicExamPaper {
  /** A list of `ZarvicExamQuestion`, as JSON. */
  questionContent: string
  /** The app sends it back with the answers. */
  version: ItemId
  passScore?: number
  /** The study points of the student. */
  points?: number | string
}

export interface ZarvicExamResult {
  attemptId?: ItemId
  score?: number
  passed?: boolean
  correctCount?: number
  questionCount?: number
  passScore?: number
}

// License

/**
 * `NOT_ELIGIBLE`: the student lacks points or hasn't passed the exam. `NOT_CONFIGURED`: there is no license for the period.
 * `PENDING`: the license has been earned, but not issued yet.
 */
export type LicenseStatus = 'ISSUED' | 'NOT_ELIGIBLE' | 'NOT_CONFIGURED' | 'PENDING' | 'REVOKED_BY_ADMIN'

/** The texts on a license, and the picture on which they are drawn. */
export interface LicenseContent {
  /** The name of the student. */
  name?: string
  periodName?: string
  /** Begins with a date such as `2024-03-05`. */
  issuedAt?: string
  issuer?: string
  /** Empty for the app's own picture, `FIXED_V4` for the one in `templateUrl`. */
  templateLayout?: string
  templateUrl?: string
}

export interface ZarvicLicenseResponse {
  activityId: number
  studentId: number
  status: LicenseStatus
  /** The study points of the student, and how many the license requires. */
  points?: number
  threshold?: number
  latestScore?: number
  /** The student has passed the exam with any attempt of this period. */
  everPassed?: boolean
  /** The student can take the exam now. */
  canAttempt?: boolean
  /** Only valid with the status `ISSUED`. `imageUrl` is a picture of the finished license, if the server has one. */
  certificate?: LicenseContent & { diplomaId: number; certificateNo?: string; imageUrl?: string }
}

// Study points

/** How students get points. The order of the rules is that on the screen. */
export interface ZarvicPointsRule {
  /** What the points are for, such as `homework`. */
  type: string
  title?: string
  /** A short label. */
  tag?: string
  description?: string
  points?: number
}

/** Points that the student has got, or lost. */
export interface ZarvicPointsRecord extends ZarvicPointsRule {
  id: ItemId
  /** Shown as it is. */
  time?: string
}

/** The points of a student, with one page of the records. */
export interface ZarvicPointsResponse {
  activityId: number
  myStudentId: number
  points: number
  /** The points that the license requires. Missing if there is no license for the period. */
  threshold?: number
  examPassScore?: number
  periodName?: string
  /** The number of all records. */
  total?: number
  /** The student's place in the ranking. */
  rank?: number
  participantCount?: number
  hasMore: boolean
  /** Identifies the next page. Only set if there is one. */
  nextCursor?: number
  records: ZarvicPointsRecord[]
  rules: ZarvicPointsRule[]
}

// Ranking

interface Ranked {
  id: ItemId
  rank?: number
  points?: number
}
export interface ZarvicRankingResponse {
  activityId: number
  myStudentId: number
  myRank?: number
  myPoints?: number
  participantCount?: number
  updatedAt?: string
  /** The response is only valid if this is true. */
  groupsAvailable?: boolean
  individuals: Array<Ranked & { name?: string; avatarUrl?: string }>
  groups: Array<Ranked & { classId?: number; className?: ItemId; teamNo?: number; name?: ItemId; memberCount?: number }>
}
