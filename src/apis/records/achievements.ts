/**
 * What a student earns in the class programme, whose brand name is Zarvic: the result of the final exam, the license
 * (驾照), study points and a place in the ranking.
 *
 * The programme runs several times. Each run is called a period (期), and `activityId` is the id of the period. A
 * student has a different `studentId` in each period. Field names are the server's. The server also calls the license a
 * "certificate" or a "diploma".
 */

import type { ItemId } from './common'

// Exam

export interface ZarvicExamStatus {
  /** Missing or empty if the student hasn't submitted an attempt yet. */
  latestAttemptId?: ItemId
  latestScore?: number
  latestCorrectCount?: number
  latestQuestionCount?: number
  latestPassScore?: number
  latestPassed?: boolean
  /** Whether the student has passed with any attempt of this period. */
  everPassed?: boolean
  bestScore?: number
}

export interface ZarvicExamQuestion {
  id: ItemId
  /** `select` to choose options, or `judgment` for true or false. The app leaves out questions of any other type. */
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
  /** The version of the questions. The app sends it back with the answers. */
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

export type LicenseStatus =
  | 'ISSUED'
  /** The student lacks points or hasn't passed the exam. */
  | 'NOT_ELIGIBLE'
  /** There is no license for this period. */
  | 'NOT_CONFIGURED'
  /** The student has earned the license, but the staff haven't issued it yet. */
  | 'PENDING'
  | 'REVOKED_BY_ADMIN'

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

interface IssuedLicense extends LicenseContent {
  diplomaId: number
  certificateNo?: string
  /** A picture of the finished license, if the server has one. */
  imageUrl?: string
}

export interface ZarvicLicenseResponse {
  activityId: number
  studentId: number
  status: LicenseStatus
  /** The study points of the student. */
  points?: number
  /** How many study points the license requires. */
  threshold?: number
  latestScore?: number
  /** Whether the student has passed the exam with any attempt of this period. */
  everPassed?: boolean
  /** Whether the student can take the exam now. */
  canAttempt?: boolean
  /** The license. Only valid with the status `ISSUED`. */
  certificate?: IssuedLicense
}

// Study points

/** A rule of the programme: what students get points for. */
export interface ZarvicPointsRule {
  /** What the points are for, such as `homework`. */
  type: string
  title?: string
  /** A short label. */
  tag?: string
  description?: string
  points?: number
}

/** Points that the student has got or lost, with the fields of the rule behind them. */
export interface ZarvicPointsRecord extends ZarvicPointsRule {
  id: ItemId
  /** Already formatted by the server. */
  time?: string
}

/** The points of a student, with one page of the records. */
export interface ZarvicPointsResponse {
  activityId: number
  /** The `studentId` of the current user in this period. */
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
  /** In the order in which the page shows them. */
  rules: ZarvicPointsRule[]
}

// Ranking

/** What students and groups have in common in a ranking. */
interface Ranked {
  id: ItemId
  rank?: number
  points?: number
}
interface RankedStudent extends Ranked {
  name?: string
  avatarUrl?: string
}

/** A group of students in a class. The server sends some names as numbers. */
interface RankedGroup extends Ranked {
  classId?: number
  className?: string | number
  teamNo?: number
  name?: string | number
  memberCount?: number
}

export interface ZarvicRankingResponse {
  activityId: number
  /** The `studentId` of the current user in this period. */
  myStudentId: number
  myRank?: number
  myPoints?: number
  participantCount?: number
  updatedAt?: string
  /** Unless this is true, the app rejects the whole response, and not only `groups`. */
  groupsAvailable?: boolean
  individuals: RankedStudent[]
  groups: RankedGroup[]
}
