import { EXAM_MODE, type ExamOption } from '../../../src/apis/records/exams'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { awardCertificate, registerCertificateAwarder } from '../circle/honors'
import { registerTableWithOrders, type Order } from '../payment/orders'
import { createSeedOrder } from '../payment/seedOrders'
import { findIdentity } from '../training/identities'
import { ONLINE_EXAM } from './exams'
import { getQuestionBank } from './questionBank'
import type { Question } from './questionSeeds'

/** What the server stores about users who take exams: their vouchers, registrations and papers. */

/** The `kind` of an order that pays for a registration. */
export const EXAM_ORDER = 'exam'
export const EXAM_CERTIFICATE_TITLE = '家庭健康指导师证书'

/** Reduces the price of the online exam. */
export interface Voucher {
  /** In cents. */
  amount: number
  expiresAt: number
  /** The title of the class for which the user got the voucher. */
  classTitle: string
  isUsed?: boolean
}

/**
 * What an order for an exam contains in its `details`. The name and the identity number are those that the user has
 * entered.
 */
export type Registration = { name: string; idCard: string; itemIds: number[]; voucher?: Voucher }
export const getRegistration = (order: Order) => order.details as Registration

interface WrongAnswer {
  question: Question
  chosenOptions: ExamOption[]
}

/** The user's progress in the mock exam or in the formal exam. */
export interface ExamProgress {
  /** The questions that the user has received most recently. The server accepts only answers to these questions. */
  latestPaper: Question[]
  /** The result of the last submission. It belongs to an earlier paper if the user has started again since then. */
  result?: { score: number; wrongAnswers: WrongAnswer[] }
}

interface Candidate {
  vouchers: Voucher[]
  /** Ids of exam items that the user has bought outside the app. */
  itemIdsBoughtElsewhere: number[]
  /** The keys are values of `EXAM_MODE`. */
  progress: Map<number, ExamProgress>
  /** How many papers the user has received. It decides which questions come next. */
  paperCount: number
  hasClaimedCertificate: boolean
}

const createCandidate = (): Candidate => ({
  vouchers: [],
  itemIdsBoughtElsewhere: [],
  progress: new Map(),
  paperCount: 0,
  hasClaimedCertificate: false,
})

/** By user id. Loading this table also creates the orders and certificates of the seed data. */
export const getCandidates = defineTable((db) => {
  seedOrders(db)
  return seedCandidates(db)
})
registerTableWithOrders(getCandidates)
registerCertificateAwarder(getCandidates)

export const getCandidate = (db: Database, userId: number): Candidate =>
  getOrCreate(getCandidates(db), userId, createCandidate)

export function claimExamCertificate(db: Database, userId: number) {
  getCandidate(db, userId).hasClaimedCertificate = true
  awardExamCertificate(db, userId, db.now())
}

const awardExamCertificate = (db: Database, userId: number, claimedAt: number) =>
  awardCertificate(db, userId, {
    title: EXAM_CERTIFICATE_TITLE,
    activityName: ONLINE_EXAM.title,
    awardedAt: claimedAt,
    claimedAt,
  })

function seedOrders(db: Database) {
  /** Without `paidDaysAgo`, the order is unpaid. */
  function seedOrder(user: SeedUserKey, paidDaysAgo?: number) {
    const { userId } = getSeedUser(db, user)
    const { id: productId, title, picture, items } = ONLINE_EXAM
    const [{ id: itemId, price }] = items
    const details: Registration = { ...findIdentity(db, userId)!, itemIds: [itemId] }
    createSeedOrder(
      db,
      { id: db.createId(), userId, kind: EXAM_ORDER, productId, title, picture, price, details },
      paidDaysAgo,
    )
  }
  seedOrder('teamLeader', 3)
  seedOrder('unpaidExaminee')
  seedOrder('passedExaminee', 12)
  seedOrder('certifiedExaminee', 40)
}

function seedCandidates(db: Database): Map<number, Candidate> {
  const seeds = new Map<number, Candidate>()
  const addCandidate = (user: SeedUserKey, fields: Partial<Candidate>) =>
    seeds.set(getSeedUser(db, user).userId, { ...createCandidate(), ...fields })
  const inDays = (days: number) => db.now() + days * DAY

  const ITEM_ID_CHILD_SLEEP = 21
  addCandidate('main', {
    itemIdsBoughtElsewhere: [ITEM_ID_CHILD_SLEEP],
    vouchers: [
      { amount: 20_000, expiresAt: inDays(45), classTitle: '亲子沟通实战班 第3期' },
      { amount: 10_000, expiresAt: inDays(10), classTitle: '儿童睡眠实战班 第8期', isUsed: true },
      { amount: 5000, expiresAt: inDays(-30), classTitle: '家庭营养实战班 第5期' },
    ],
  })
  addCandidate('passedExaminee', { progress: createPassedExams(db) })
  addCandidate('certifiedExaminee', { progress: createPassedExams(db), hasClaimedCertificate: true })
  awardExamCertificate(db, getSeedUser(db, 'certifiedExaminee').userId, inDays(-30))
  return seeds
}

/** The user has failed the mock exam, and passed the formal exam with one wrong answer. */
function createPassedExams(db: Database): Map<number, ExamProgress> {
  const questions = getQuestionBank(db).questions.slice(0, 10)
  function createProgress(wrongCount: number): ExamProgress {
    const wrongAnswers = questions.slice(1, 1 + wrongCount).map((question) => {
      const wrongOption = question.options.find((option) => !question.rightOptions.includes(option))!
      return { question, chosenOptions: [wrongOption] }
    })
    return { latestPaper: questions, result: { score: 100 - 10 * wrongCount, wrongAnswers } }
  }
  return new Map([
    [EXAM_MODE.MOCK, createProgress(5)],
    [EXAM_MODE.FORMAL, createProgress(1)],
  ])
}
