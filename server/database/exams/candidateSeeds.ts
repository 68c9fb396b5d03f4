/** Seed data: users in every state of an exam. `docs/exploring.md` lists them. */

import { EXAM_MODE } from '../../../src/apis/records/exams'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { createSeedOrder } from '../payment/seedOrders'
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

/** Creates the orders with which users have registered for the online exam. */
export function seedExamOrders(db: Database) {
  /** Without `paidDaysAgo`, the order is unpaid. */
  function seedOrder(user: SeedUserKey, paidDaysAgo?: number) {
    const { userId } = getSeedUser(db, user)
    const { id: productId, title, picture, items } = ONLINE_EXAM
    const [{ id: itemId, price }] = items
    const details: Registration = { ...findIdentity(db, userId)!, itemIds: [itemId] }
    createSeedOrder(
      db,
      { id: db.createId(), userId, kind: EXAM_ORDER_KIND, productId, title, picture, price, details },
      paidDaysAgo,
    )
  }
  seedOrder('teamLeader', 3)
  seedOrder('unpaidExaminee')
  seedOrder('passedExaminee', 12)
  seedOrder('certifiedExaminee', 40)
}

export function createSeedCandidates(db: Database): Map<number, Candidate> {
  const candidates = new Map<number, Candidate>()
  const addCandidate = (user: SeedUserKey, fields: Partial<Candidate>) =>
    candidates.set(getSeedUser(db, user).userId, { ...createCandidate(), ...fields })
  const daysFromNow = (days: number) => db.now() + days * DAY

  addCandidate('main', {
    itemIdsBoughtElsewhere: [CHILD_SLEEP_ITEM_ID],
    vouchers: [
      { amount: 20_000, expiresAt: daysFromNow(45), classTitle: '亲子沟通实战班 第3期' },
      { amount: 10_000, expiresAt: daysFromNow(10), classTitle: '儿童睡眠实战班 第8期', isUsed: true },
      { amount: 5000, expiresAt: daysFromNow(-30), classTitle: '家庭营养实战班 第5期' },
    ],
  })
  addCandidate('passedExaminee', createFinishedExams(db))
  addCandidate('certifiedExaminee', { ...createFinishedExams(db), hasClaimedCertificate: true })
  awardExamCertificate(db, getSeedUser(db, 'certifiedExaminee').userId, daysFromNow(-30))
  return candidates
}

/** The user has failed the mock exam, and then passed the formal exam with one wrong answer. */
function createFinishedExams(db: Database): Pick<Candidate, 'progress' | 'paperCount'> {
  const progress = new Map([
    [EXAM_MODE.MOCK, createProgress(db, { paperIndex: 0, wrongCount: 5 })],
    [EXAM_MODE.FORMAL, createProgress(db, { paperIndex: 1, wrongCount: 1 })],
  ])
  return { progress, paperCount: progress.size }
}

function createProgress(
  db: Database,
  { paperIndex, wrongCount }: { paperIndex: number; wrongCount: number },
): ExamProgress {
  const questions = getPaperQuestions(db, paperIndex)
  const answers = questions.map(({ options, rightOptions }, index) => {
    const wrongOption = options.find((option) => !rightOptions.includes(option))!
    return index < wrongCount ? [wrongOption] : rightOptions
  })
  return { latestPaper: questions, result: gradePaper(questions, answers) }
}
