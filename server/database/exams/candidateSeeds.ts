/** Seed data: users in every state of an exam. `docs/exploring.md` lists them. */

import { EXAM_MODE } from '../../../src/apis/records/exams'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { placeSeedOrder, type SeedOrderFields } from '../payment/seedOrders'
import { findIdentity } from '../training/identities'
import {
  createCandidate,
  EXAM_ORDER_KIND,
  type Candidate,
  type ExamProgress,
  type Registration,
} from './candidateRecord'
import { awardExamCertificate } from './examCertificate'
import { CHILD_SLEEP_ITEM_ID, ONLINE_EXAM } from './exams'
import { getPaperQuestions, gradePaper } from './questionBank'
import type { Question } from './questionSeeds'

/** Creates the orders with which users have registered for the online exam. */
export function seedExamOrders(db: Database) {
  /** Adds a user's order for the online exam. Without `paidDaysAgo`, the order is unpaid. */
  function seedOrder(user: SeedUserKey, { paidDaysAgo }: { paidDaysAgo?: number } = {}) {
    const { userId } = getSeedUser(db, user)
    const [item] = ONLINE_EXAM.items
    // The user needs an identity in the training data. Spreading `undefined` doesn't throw, so
    // without one the registration would silently lack its name and identity number.
    const details: Registration = { ...findIdentity(db, userId)!, itemIds: [item.id] }
    const order: SeedOrderFields = {
      id: db.createId(),
      userId,
      kind: EXAM_ORDER_KIND,
      productId: ONLINE_EXAM.id,
      title: ONLINE_EXAM.title,
      picture: ONLINE_EXAM.picture,
      price: item.price,
      details,
    }
    placeSeedOrder(db, order, paidDaysAgo)
  }
  seedOrder('teamLeader', { paidDaysAgo: 3 })
  seedOrder('unpaidExaminee')
  seedOrder('passedExaminee', { paidDaysAgo: 12 })
  // Paid before the certificate, which is dated 30 days ago.
  seedOrder('certifiedExaminee', { paidDaysAgo: 40 })
}

export function seedExamCertificates(db: Database) {
  awardExamCertificate(db, getSeedUser(db, 'certifiedExaminee').userId, db.now() - 30 * DAY)
}

/**
 * Only users whose record differs from an empty one get an entry here. The users `teamLeader` and
 * `unpaidExaminee` have orders, but no entry.
 */
export function createSeedCandidates(db: Database): Map<number, Candidate> {
  const candidates = new Map<number, Candidate>()
  // Each call starts from a new empty record, so users don't share arrays or maps. A given field
  // replaces the default as a whole.
  const addCandidate = (user: SeedUserKey, fields: Partial<Candidate>) =>
    candidates.set(getSeedUser(db, user).userId, { ...createCandidate(), ...fields })
  // Negative numbers give times in the past.
  const daysFromNow = (days: number) => db.now() + days * DAY

  // One voucher for each case: the first can be used, the second is used but hasn't expired, and
  // the third expired 30 days ago without being used.
  addCandidate('main', {
    itemIdsBoughtElsewhere: [CHILD_SLEEP_ITEM_ID],
    vouchers: [
      { amount: 20_000, expiresAt: daysFromNow(45), classTitle: '亲子沟通实战班 第3期' },
      { amount: 10_000, expiresAt: daysFromNow(10), classTitle: '儿童睡眠实战班 第8期', isUsed: true },
      { amount: 5000, expiresAt: daysFromNow(-30), classTitle: '家庭营养实战班 第5期' },
    ],
  })
  addCandidate('passedExaminee', createFinishedExams(db))
  // Calls `createFinishedExams` again instead of reusing the result above, because both users
  // would otherwise share one `progress` map, and a change for one would show up for the other.
  addCandidate('certifiedExaminee', { ...createFinishedExams(db), hasClaimedCertificate: true })
  return candidates
}

/** Returns the exams of a user who has failed the mock exam, and then passed the formal exam with one wrong answer. */
function createFinishedExams(db: Database): Pick<Candidate, 'progress' | 'paperCount'> {
  const progress = new Map([
    [EXAM_MODE.MOCK, createProgress(db, { paperIndex: 0, wrongCount: 5 })], // 50 of 100 points
    [EXAM_MODE.FORMAL, createProgress(db, { paperIndex: 1, wrongCount: 1 })], // 90 of 100 points
  ])
  // The papers 0 and 1 are taken, so the count is 2, which is also the index after them.
  return { progress, paperCount: 2 }
}

/**
 * Answers the first `wrongCount` questions wrongly and the others rightly, then has `gradePaper`
 * compute the result. So the score and the list of wrong answers come from the same grading and
 * can't contradict each other.
 */
function createProgress(
  db: Database,
  { paperIndex, wrongCount }: { paperIndex: number; wrongCount: number },
): ExamProgress {
  const questions = getPaperQuestions(db, paperIndex)
  // The answers are in the order of the questions, one array of options for each.
  const answers = questions.map((question, index) =>
    index < wrongCount ? [findWrongOption(question)] : question.rightOptions,
  )
  return { latestPaper: questions, result: gradePaper(questions, answers) }
}

/**
 * Returns the first option that isn't right: C if A and B are right. At least one option has to be
 * wrong, or else the result is `undefined` in spite of the `!`. This single option is a wrong
 * answer to multiple-choice questions too.
 */
function findWrongOption({ options, rightOptions }: Question) {
  const rightIds = rightOptions.map(({ id }) => id)
  return options.find(({ id }) => !rightIds.includes(id))!
}
