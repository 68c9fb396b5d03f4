/*
 * Keeps each member's standing in the exams and derives from it what they may do next. The
 * `candidates` slice holds vouchers, papers and the certified flag, whereas registrations are
 * orders in the payment subject, read back by kind and member. `examStateOf` joins the two into
 * one state, on which `maySitFormal` rests. Making the slice also writes seeded orders and a
 * certificate elsewhere, so it has to be made before those are read.
 */
import { EXAM_MODE, EXAM_STATE, VOUCHER_STATE, type ExamOption } from '../../../src/apis/records/exams'
import { awardCertificate, beforeShowingHonours } from '../circle/honours'
import { seeded, type Seeded } from '../../core/members'
import { keptIn } from '../../core/rows'
import { DAY } from '../../core/time'
import { slice, type World } from '../../core/world'
import { orders, seedsOrders, type Order } from '../payment/orders'
import { identityOf } from '../training/identities'
import { seedOrder } from '../training/tickets'
import { bank, type Question } from './bank'
import { ONLINE_EXAM, type Exam } from './exams'

/** How far each member has come: vouchers, registrations, papers and the certificate. */

export const EXAM_ORDER = 'exam'
/**
 * Inclusive: a score of exactly 60 passes.
 */
export const PASS_MARK = 60

interface Voucher {
  amount: number
  expires: number
  activity: string
  used?: boolean
}

/** What an exam's order keeps as its `more`. */
export type Registration = { name: string; idCard: string; itemIds: number[]; voucher?: Voucher }
/**
 * An unchecked cast, so pass it only orders of the kind `EXAM_ORDER`.
 */
export const registrationOf = (order: Order) => order.more as Registration

interface Paper {
  questions: Question[]
  /** Of the last one that was handed in. */
  result?: { score: number; wrong: Array<{ question: Question; chosen: ExamOption[] }> }
}

interface Candidate {
  vouchers: Voucher[]
  /** Subjects that were bought before the app sold them. */
  earlierItems: number[]
  /** By `EXAM_MODE`. */
  papers: Map<number, Paper>
  /** Counts the papers issued, so that the next has other questions. */
  sittings: number
  certified?: boolean
}

/**
 * A function, so that no two candidates share the same arrays or map.
 */
const newCandidate = (): Candidate => ({ vouchers: [], earlierItems: [], papers: new Map(), sittings: 0 })

export const DIPLOMA_TITLE = '家庭健康指导师证书'
const awardDiploma = (world: World, userId: number, claimed: number) =>
  awardCertificate(world, userId, {
    title: DIPLOMA_TITLE,
    activity: ONLINE_EXAM.title,
    awarded: claimed,
    claimed,
  })

const candidates = slice((world) => {
  const all = new Map<number, Candidate>()
  // Replaces what the member had, so everything seeded for one member belongs in a single call.
  const seed = (who: Seeded, own: Partial<Candidate>) =>
    all.set(seeded(world, who).userId, { ...newCandidate(), ...own })
  const inDays = (days: number) => world.now() + days * DAY
  const questions = bank(world).questions.slice(0, 10)
  // The first question is always right and the mistakes follow it, each costing ten points:
  // `sat(5)` scores 50 and fails, `sat(1)` scores 90 and passes. With ten questions there is room
  // for nine mistakes.
  function sat(mistakes: number): Paper {
    // Chooses the first option that isn't right, so each of these questions needs at least one
    // wrong option.
    const wrong = questions
      .slice(1, 1 + mistakes)
      .map((question) => ({ question, chosen: [question.options.find((one) => !question.right.includes(one))!] }))
    return { questions, result: { score: 100 - 10 * mistakes, wrong } }
  }
  const passed = () =>
    new Map<number, Paper>([
      [EXAM_MODE.MOCK, sat(5)],
      [EXAM_MODE.FORMAL, sat(1)],
    ])
  function order(who: Seeded, daysAgo?: number) {
    const { userId } = seeded(world, who)
    const { id: subject, title, picture, items } = ONLINE_EXAM
    // The member must already have an identity, or the order lacks name and card. Only the first
    // item is bought, without a voucher.
    const more: Registration = { ...identityOf(world, userId)!, itemIds: [items[0].id] }
    const ware = { kind: EXAM_ORDER, subject, title, picture, price: items[0].price, more }
    seedOrder(world, { id: world.id(), userId, ...ware }, daysAgo)
  }

  // One voucher for each state: valid, used though it has ten days left, and expired.
  seed(0, {
    earlierItems: [21],
    vouchers: [
      { amount: 20_000, expires: inDays(45), activity: '亲子沟通实战班 第3期' },
      { amount: 10_000, expires: inDays(10), activity: '儿童睡眠实战班 第8期', used: true },
      { amount: 5000, expires: inDays(-30), activity: '家庭营养实战班 第5期' },
    ],
  })
  order(1, 3)
  order(9)
  order(10, 12)
  seed(10, { papers: passed() })
  order(11, 40)
  seed(11, { papers: passed(), certified: true })
  // Awards directly, because `certify` would ask for this slice while it is still being made. The
  // date falls after the order of 40 days ago.
  awardDiploma(world, seeded(world, 11).userId, inDays(-30))
  return all
})
// Whoever reads orders or honours first needs the seeds written by then, so both subjects are
// handed the slice.
seedsOrders(candidates)
beforeShowingHonours(candidates)

/**
 * Callers change what they get, as `certify` does, so it has to be the kept object and not a copy.
 */
export function candidateOf(world: World, userId: number): Candidate {
  return keptIn(candidates(world), userId, newCandidate)
}

export function examOrdersOf(world: World, userId: number): Order[] {
  // Called for its effect: without it the first look would miss the seeded orders.
  candidates(world)
  return orders(world).filter((order) => order.kind === EXAM_ORDER && order.userId === userId)
}

export const openOrderOf = (world: World, userId: number) =>
  examOrdersOf(world, userId).find(({ state }) => state === 'unpaid')

const paidOrdersOf = (world: World, userId: number) =>
  examOrdersOf(world, userId).filter(({ state }) => state === 'paid')

/**
 * May name an item twice, which is harmless where it is only searched.
 */
export const boughtItemsOf = (world: World, userId: number) => [
  ...candidateOf(world, userId).earlierItems,
  ...paidOrdersOf(world, userId).flatMap((order) => registrationOf(order).itemIds),
]

export function voucherState(world: World, { used, expires }: Voucher) {
  // Comes before the date, so a used voucher stays used after it expires.
  if (used) return VOUCHER_STATE.USED
  return expires > world.now() ? VOUCHER_STATE.VALID : VOUCHER_STATE.EXPIRED
}

/**
 * Compares the object itself: a copy of the online exam would get no vouchers.
 */
export const vouchersFor = (world: World, userId: number, exam: Exam) =>
  exam === ONLINE_EXAM ? candidateOf(world, userId).vouchers : []

/**
 * The first valid one in the order kept, not the largest or the next to expire.
 */
export const usableVoucher = (world: World, userId: number, exam: Exam) =>
  vouchersFor(world, userId, exam).find((one) => voucherState(world, one) === VOUCHER_STATE.VALID)

/**
 * A missing paper and one not handed in both count as 0.
 */
export const isPass = ({ result }: Partial<Paper> = {}) => (result?.score ?? 0) >= PASS_MARK

export function examStateOf(world: World, userId: number, exam: Exam) {
  const { papers, certified } = candidateOf(world, userId)
  if (exam !== ONLINE_EXAM) {
    const bought = boughtItemsOf(world, userId)
    // Having bought some of the items is not enough; the exam stays open until all are bought.
    return exam.items.every(({ id }) => bought.includes(id)) ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN
  }
  // Only a paid order counts here; `earlierItems` don't register anybody for the online exam.
  const registered = paidOrdersOf(world, userId).some(({ subject }) => subject === exam.id)
  if (!registered) return usableVoucher(world, userId, exam) ? EXAM_STATE.OPEN : EXAM_STATE.OPEN_WITHOUT_VOUCHER
  if (certified) return EXAM_STATE.CERTIFIED
  return isPass(papers.get(EXAM_MODE.FORMAL)) ? EXAM_STATE.PASSED : EXAM_STATE.REGISTERED
}

/**
 * Doesn't look at the score, which is for the caller to settle. The flag drives `examStateOf`; the
 * award adds the certificate itself.
 */
export function certify(world: World, userId: number) {
  candidateOf(world, userId).certified = true
  awardDiploma(world, userId, world.now())
}

const formalExam = slice(() => ({ open: true }))

/**
 * Compares numbers, so the order of the values in `EXAM_STATE` decides who may sit.
 */
export const maySitFormal = (world: World, userId: number) =>
  formalExam(world).open && examStateOf(world, userId, ONLINE_EXAM) >= EXAM_STATE.REGISTERED

/** What the staff do once the exam's days are over. */
export function closeFormalExam(world: World) {
  // Holds for every member of this world.
  formalExam(world).open = false
}

/** What time does to an order that nobody pays. */
export function expireExamOrder(world: World, userId: number) {
  // Moves the closing time to now and leaves the state alone; without an open order nothing
  // happens.
  const order = openOrderOf(world, userId)
  if (order) order.closes = world.now()
}
