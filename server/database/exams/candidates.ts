import { EXAM_MODE, EXAM_STATE, VOUCHER_STATE, type ExamOption } from '../../../src/apis/records/exams'
import { awardCertificate, beforeLoadingHonors } from '../circle/honors'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { getOrCreate } from '../../core/lists'
import { DAY } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import { orders, registerOrderSeeds, type Order } from '../payment/orders'
import { findIdentity } from '../training/identities'
import { createSeedOrder } from '../payment/seedOrders'
import { bank, type Question } from './bank'
import { ONLINE_EXAM, type Exam } from './exams'

/** How far each user has come with the exams: vouchers, registrations, papers, and the certificate. */

/** The `kind` of an order that pays for a registration. */
export const EXAM_ORDER = 'exam'
export const PASS_MARK = 60
export const DIPLOMA_TITLE = '家庭健康指导师证书'

interface Voucher {
  /** In cents. */
  amount: number
  expires: number
  /** The class for which the user got the voucher. */
  activity: string
  used?: boolean
}

/** The part of an order that only exams have. */
export type Registration = { name: string; idCard: string; itemIds: number[]; voucher?: Voucher }
export const registrationOf = (order: Order) => order.details as Registration

interface Paper {
  questions: Question[]
  /** The result of the paper that was submitted last. */
  result?: { score: number; wrong: Array<{ question: Question; chosen: ExamOption[] }> }
}

interface Candidate {
  vouchers: Voucher[]
  /** Ids of items that the user has bought outside the app. */
  earlierItems: number[]
  /** The latest papers by `EXAM_MODE`. */
  papers: Map<number, Paper>
  /** How many papers the user has received. It decides which questions come next. */
  paperCount: number
  /** The user has claimed the certificate. */
  certified?: boolean
}

const createCandidate = (): Candidate => ({ vouchers: [], earlierItems: [], papers: new Map(), paperCount: 0 })

export function candidateOf(db: Database, userId: number): Candidate {
  return getOrCreate(candidates(db), userId, createCandidate)
}

export function getExamOrders(db: Database, userId: number): Order[] {
  candidates(db) // Creates the seed orders.
  return orders(db).filter((order) => order.kind === EXAM_ORDER && order.userId === userId)
}

export const findUnpaidOrder = (db: Database, userId: number) =>
  getExamOrders(db, userId).find(({ state }) => state === 'unpaid')

const getPaidOrders = (db: Database, userId: number) =>
  getExamOrders(db, userId).filter(({ state }) => state === 'paid')

export const getBoughtItemIds = (db: Database, userId: number) => [
  ...candidateOf(db, userId).earlierItems,
  ...getPaidOrders(db, userId).flatMap((order) => registrationOf(order).itemIds),
]

/** Lets the user's unpaid order expire, as it does after half an hour. */
export function expireExamOrder(db: Database, userId: number) {
  const order = findUnpaidOrder(db, userId)
  if (order) order.expiresAt = db.now()
}

export function getVoucherState(db: Database, { used, expires }: Voucher) {
  if (used) return VOUCHER_STATE.USED
  return expires > db.now() ? VOUCHER_STATE.VALID : VOUCHER_STATE.EXPIRED
}

/** Vouchers can only be used for the online exam. */
export const getVouchers = (db: Database, userId: number, exam: Exam) =>
  exam === ONLINE_EXAM ? candidateOf(db, userId).vouchers : []

export const findValidVoucher = (db: Database, userId: number, exam: Exam) =>
  getVouchers(db, userId, exam).find((voucher) => getVoucherState(db, voucher) === VOUCHER_STATE.VALID)

export const hasPassed = (paper?: Paper) => (paper?.result?.score ?? 0) >= PASS_MARK

export function getExamState(db: Database, userId: number, exam: Exam) {
  if (exam !== ONLINE_EXAM) {
    const boughtIds = getBoughtItemIds(db, userId)
    const hasAllItems = exam.items.every(({ id }) => boughtIds.includes(id))
    return hasAllItems ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN
  }
  const isRegistered = getPaidOrders(db, userId).some(({ subject }) => subject === exam.id)
  if (!isRegistered) {
    return findValidVoucher(db, userId, exam) ? EXAM_STATE.OPEN : EXAM_STATE.OPEN_WITHOUT_VOUCHER
  }
  const { papers, certified } = candidateOf(db, userId)
  if (certified) return EXAM_STATE.CERTIFIED
  return hasPassed(papers.get(EXAM_MODE.FORMAL)) ? EXAM_STATE.PASSED : EXAM_STATE.REGISTERED
}

const formalExam = defineTable(() => ({ isOpen: true }))

export const canTakeFormalExam = (db: Database, userId: number) =>
  formalExam(db).isOpen && getExamState(db, userId, ONLINE_EXAM) >= EXAM_STATE.REGISTERED

/** Ends the formal exam for all users, as the platform's staff may do at any time. */
export function closeFormalExam(db: Database) {
  formalExam(db).isOpen = false
}

export function claimDiploma(db: Database, userId: number) {
  candidateOf(db, userId).certified = true
  awardDiploma(db, userId, db.now())
}

const awardDiploma = (db: Database, userId: number, claimedAt: number) =>
  awardCertificate(db, userId, {
    title: DIPLOMA_TITLE,
    activity: ONLINE_EXAM.title,
    awardedAt: claimedAt,
    claimedAt,
  })

const candidates = defineTable((db) => {
  const allCandidates = new Map<number, Candidate>()
  const inDays = (days: number) => db.now() + days * DAY

  function seedCandidate(user: SeedUserKey, fields: Partial<Candidate>) {
    allCandidates.set(getSeedUser(db, user).userId, { ...createCandidate(), ...fields })
  }
  /** Without `paidDaysAgo`, the order is unpaid. */
  function seedExamOrder(user: SeedUserKey, paidDaysAgo?: number) {
    const { userId } = getSeedUser(db, user)
    const { id: subject, title, picture, items } = ONLINE_EXAM
    const details: Registration = { ...findIdentity(db, userId)!, itemIds: [items[0].id] }
    const product = { kind: EXAM_ORDER, subject, title, picture, price: items[0].price, details }
    createSeedOrder(db, { id: db.createId(), userId, ...product }, paidDaysAgo)
  }

  const questions = bank(db).questions.slice(0, 10)
  function createPaper(mistakeCount: number): Paper {
    const wrong = questions.slice(1, 1 + mistakeCount).map((question) => {
      const wrongOption = question.options.find((option) => !question.rightOptions.includes(option))!
      return { question, chosen: [wrongOption] }
    })
    return { questions, result: { score: 100 - 10 * mistakeCount, wrong } }
  }
  const createPassedPapers = () =>
    new Map<number, Paper>([
      [EXAM_MODE.MOCK, createPaper(5)],
      [EXAM_MODE.FORMAL, createPaper(1)],
    ])

  seedCandidate(0, {
    earlierItems: [21],
    vouchers: [
      { amount: 20_000, expires: inDays(45), activity: '亲子沟通实战班 第3期' },
      { amount: 10_000, expires: inDays(10), activity: '儿童睡眠实战班 第8期', used: true },
      { amount: 5000, expires: inDays(-30), activity: '家庭营养实战班 第5期' },
    ],
  })
  seedExamOrder(1, 3)
  seedExamOrder(9)
  seedExamOrder(10, 12)
  seedCandidate(10, { papers: createPassedPapers() })
  seedExamOrder(11, 40)
  seedCandidate(11, { papers: createPassedPapers(), certified: true })
  awardDiploma(db, getSeedUser(db, 'certifiedExaminee').userId, inDays(-30))
  return allCandidates
})
registerOrderSeeds(candidates)
beforeLoadingHonors(candidates)
