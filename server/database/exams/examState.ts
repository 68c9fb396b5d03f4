/**
 * How far a user has come with an exam. The online exam consists of a mock exam for practice, and of the formal exam,
 * which leads to the certificate.
 */

import { EXAM_MODE, EXAM_STATE, type ExamState } from '../../../src/apis/records/exams'
import { defineTable, type Database } from '../../core/database'
import type { ExamProgress } from './candidateRecord'
import { getCandidate } from './candidates'
import { ONLINE_EXAM, type Exam } from './exams'
import { getBoughtItemIds } from './registrations'
import { findValidVoucher } from './vouchers'

/** The lowest score with which users pass, out of 100. */
export const PASS_MARK = 60

export const hasPassed = (progress: ExamProgress | undefined) => (progress?.result?.score ?? 0) >= PASS_MARK

export function getExamState(db: Database, userId: number, exam: Exam): ExamState {
  if (exam === ONLINE_EXAM) return getOnlineExamState(db, userId)
  return hasBoughtAllItems(db, userId, exam) ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN
}

function getOnlineExamState(db: Database, userId: number): ExamState {
  if (!hasBoughtAllItems(db, userId, ONLINE_EXAM)) {
    return findValidVoucher(db, userId, ONLINE_EXAM) ? EXAM_STATE.OPEN : EXAM_STATE.OPEN_WITHOUT_VOUCHER
  }
  if (getCandidate(db, userId).hasClaimedCertificate) return EXAM_STATE.CERTIFIED
  return hasPassedFormalExam(db, userId) ? EXAM_STATE.PASSED : EXAM_STATE.REGISTERED
}

/** Whether the user has bought all items of an exam, which can take several orders. Until then, the exam stays open. */
function hasBoughtAllItems(db: Database, userId: number, exam: Exam): boolean {
  const boughtIds = getBoughtItemIds(db, userId)
  return exam.items.every(({ id }) => boughtIds.includes(id))
}

export const hasPassedFormalExam = (db: Database, userId: number) =>
  hasPassed(getCandidate(db, userId).progress.get(EXAM_MODE.FORMAL))

const getFormalExamSettings = defineTable(() => ({ isOpen: true }))

/** Ends the formal exam for all users, as the platform's staff may do at any time. */
export function closeFormalExam(db: Database) {
  getFormalExamSettings(db).isOpen = false
}

export const canTakeFormalExam = (db: Database, userId: number) =>
  getFormalExamSettings(db).isOpen && hasBoughtAllItems(db, userId, ONLINE_EXAM)
