/**
 * How far a user has come with an exam. The online exam consists of a mock exam for practice, and of the formal exam,
 * which leads to the certificate.
 */

import { EXAM_MODE, EXAM_STATE } from '../../../src/apis/records/exams'
import { defineTable, type Database } from '../../core/database'
import type { ExamProgress } from './candidateRecord'
import { getCandidate } from './candidates'
import { ONLINE_EXAM, type Exam } from './exams'
import { findValidVoucher, getBoughtItemIds, getPaidExamOrders } from './registrations'

/** The lowest score with which users pass, out of 100. */
export const PASS_MARK = 60

export const hasPassed = (progress: ExamProgress | undefined) => (progress?.result?.score ?? 0) >= PASS_MARK

/** Returns one of `EXAM_STATE`. */
export function getExamState(db: Database, userId: number, exam: Exam): number {
  return exam === ONLINE_EXAM ? getOnlineExamState(db, userId) : getOnSiteExamState(db, userId, exam)
}

/** Users can register for the items one after the other, so the exam stays open until they have bought all of them. */
function getOnSiteExamState(db: Database, userId: number, exam: Exam) {
  const boughtIds = getBoughtItemIds(db, userId)
  const hasAllItems = exam.items.every(({ id }) => boughtIds.includes(id))
  return hasAllItems ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN
}

function getOnlineExamState(db: Database, userId: number) {
  if (!isRegisteredForOnlineExam(db, userId)) {
    return findValidVoucher(db, userId, ONLINE_EXAM) ? EXAM_STATE.OPEN : EXAM_STATE.OPEN_WITHOUT_VOUCHER
  }
  if (getCandidate(db, userId).hasClaimedCertificate) return EXAM_STATE.CERTIFIED
  return hasPassedFormalExam(db, userId) ? EXAM_STATE.PASSED : EXAM_STATE.REGISTERED
}

const isRegisteredForOnlineExam = (db: Database, userId: number) =>
  getPaidExamOrders(db, userId).some(({ productId }) => productId === ONLINE_EXAM.id)

export const hasPassedFormalExam = (db: Database, userId: number) =>
  hasPassed(getCandidate(db, userId).progress.get(EXAM_MODE.FORMAL))

/** The same for all users. */
const getFormalExamStatus = defineTable(() => ({ isOpen: true }))

/** Ends the formal exam for all users, as the platform's staff may do at any time. */
export function closeFormalExam(db: Database) {
  getFormalExamStatus(db).isOpen = false
}

export const canTakeFormalExam = (db: Database, userId: number) =>
  getFormalExamStatus(db).isOpen && isRegisteredForOnlineExam(db, userId)
