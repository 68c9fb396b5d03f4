import { EXAM_MODE, EXAM_STATE } from '../../../src/apis/records/exams'
import { defineTable, type Database } from '../../core/database'
import { getCandidate, type ExamProgress } from './candidates'
import { ONLINE_EXAM, type Exam } from './exams'
import { findValidVoucher, getBoughtItemIds, getPaidExamOrders } from './registrations'

/** How far a user has come with an exam, and whether the formal exam can be taken. */

/** Users pass with this score. The highest score is 100. */
export const PASS_MARK = 60

export const hasPassed = (progress: ExamProgress | undefined) => (progress?.result?.score ?? 0) >= PASS_MARK

/** Returns one of `EXAM_STATE`. */
export function getExamState(db: Database, userId: number, exam: Exam): number {
  return exam === ONLINE_EXAM ? getOnlineExamState(db, userId) : getItemExamState(db, userId, exam)
}

/** Users can register for the items one after the other, so the exam stays open until they have bought all of them. */
function getItemExamState(db: Database, userId: number, exam: Exam) {
  const boughtIds = getBoughtItemIds(db, userId)
  const hasAllItems = exam.items.every(({ id }) => boughtIds.includes(id))
  return hasAllItems ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN
}

function getOnlineExamState(db: Database, userId: number) {
  const isRegistered = getPaidExamOrders(db, userId).some(({ productId }) => productId === ONLINE_EXAM.id)
  if (!isRegistered) {
    return findValidVoucher(db, userId, ONLINE_EXAM) ? EXAM_STATE.OPEN : EXAM_STATE.OPEN_WITHOUT_VOUCHER
  }
  const { progress, hasClaimedCertificate } = getCandidate(db, userId)
  if (hasClaimedCertificate) return EXAM_STATE.CERTIFIED
  return hasPassed(progress.get(EXAM_MODE.FORMAL)) ? EXAM_STATE.PASSED : EXAM_STATE.REGISTERED
}

const getFormalExam = defineTable(() => ({ isOpen: true }))

/** Ends the formal exam for all users, as the platform's staff may do at any time. */
export function closeFormalExam(db: Database) {
  getFormalExam(db).isOpen = false
}

export function canTakeFormalExam(db: Database, userId: number): boolean {
  const isRegistered = getExamState(db, userId, ONLINE_EXAM) >= EXAM_STATE.REGISTERED
  return getFormalExam(db).isOpen && isRegistered
}

export const hasPassedFormalExam = (db: Database, userId: number) =>
  getExamState(db, userId, ONLINE_EXAM) >= EXAM_STATE.PASSED
