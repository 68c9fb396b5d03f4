import type { ItemId } from './player'

/** What a student of the programme earns: the exam, the licence, points and a place in the ranking. */

export interface ZarvicExamStatus {
  latestAttemptId?: ItemId
  latestScore?: number
  latestCorrectCount?: number
  latestQuestionCount?: number
  latestPassScore?: number
  latestPassed?: boolean
  everPassed?: boolean
  bestScore?: number
}

export interface ZarvicExamQuestion {
  id: ItemId
  type?: string
  questionName?: string
  /** How many options can be selected. */
  maxLength?: number
  options?: Array<{ id: ItemId; label?: string }>
}

export interface ZarvicExamPaper {
  /** JSON text of the questions. */
  questionContent: string
  version: ItemId
  passScore?: number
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

export type LicenseStatus = 'ISSUED' | 'NOT_ELIGIBLE' | 'NOT_CONFIGURED' | 'PENDING' | 'REVOKED_BY_ADMIN'

/** The texts on a licence, and the picture on which they are drawn. */
export interface CertificateData {
  name?: string
  periodName?: string
  issuedAt?: string
  issuer?: string
  templateLayout?: string
  templateUrl?: string
}

export interface LicenseResponse {
  activityId: number
  studentId: number
  status: LicenseStatus
  points?: number
  threshold?: number
  latestScore?: number
  everPassed?: boolean
  canAttempt?: boolean
  certificate?: CertificateData & { diplomaId: number; certificateNo?: string; imageUrl?: string }
}

export interface ZarvicPointsRule {
  type: string
  title?: string
  tag?: string
  description?: string
  points?: number
}
export interface ZarvicPointsRecord extends ZarvicPointsRule {
  id: ItemId
  time?: string
}

export interface PointsResponse {
  activityId: number
  myStudentId: number
  points: number
  threshold?: number
  examPassScore?: number
  periodName?: string
  total?: number
  rank?: number
  participantCount?: number
  hasMore: boolean
  nextCursor?: number
  records: ZarvicPointsRecord[]
  rules: ZarvicPointsRule[]
}

interface Ranked {
  id: ItemId
  rank?: number
  points?: number
}
export interface RankingResponse {
  activityId: number
  myStudentId: number
  myRank?: number
  myPoints?: number
  participantCount?: number
  updatedAt?: string
  groupsAvailable?: boolean
  individuals: Array<Ranked & { name?: string; avatarUrl?: string }>
  groups: Array<Ranked & { classId?: number; className?: ItemId; teamNo?: number; name?: ItemId; memberCount?: number }>
}
