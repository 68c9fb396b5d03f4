/** What the mock server stores about a user who takes exams: vouchers, registrations and papers. */

import type { ExamOption } from '../../../src/apis/records/exams'
import type { Order } from '../payment/orders'
import type { Question } from './questionSeeds'

/** The `kind` of an order that pays for a registration. */
export const EXAM_ORDER_KIND = 'exam'

/** A voucher, which reduces the price of the online exam. */
export interface Voucher {
  /** In cents. */
  amount: number
  /** In ms. */
  expiresAt: number
  /** The title of the class for which the user got the voucher. */
  classTitle: string
  isUsed?: boolean
}

/**
 * What an order for an exam contains in its `details`. This is a type, because an interface couldn't be assigned to
 * `details`.
 */
export type Registration = {
  /** The name and the identity number that the user has entered. */
  name: string
  idCard: string
  /** The items of the exam that the user buys. */
  itemIds: number[]
  voucher?: Voucher
}

/** Returns the registration that an order pays for. The order has to be of the kind `EXAM_ORDER_KIND`. */
export const getRegistration = (order: Order) => order.details as Registration

interface WrongAnswer {
  question: Question
  chosenOptions: ExamOption[]
}
export interface ExamResult {
  score: number
  wrongAnswers: WrongAnswer[]
}

/** The user's progress in the mock exam or in the formal exam. */
export interface ExamProgress {
  /** The questions that the user has received most recently. The server accepts only answers to these questions. */
  latestPaper: Question[]
  /** The result of the last submission. It belongs to an earlier paper if the user has started again since then. */
  result?: ExamResult
}

/** A user's vouchers and exams. Every user has such a record, even before they register for an exam. */
export interface Candidate {
  vouchers: Voucher[]
  /** Ids of exam items that the user has bought outside the app. */
  itemIdsBoughtElsewhere: number[]
  /** The user's progress by `EXAM_MODE`. Without an entry, the user has received no paper yet. */
  progress: Map<number, ExamProgress>
  /** How many papers the user has received. It decides which questions come next. */
  paperCount: number
  hasClaimedCertificate: boolean
}

export const createCandidate = (): Candidate => ({
  vouchers: [],
  itemIdsBoughtElsewhere: [],
  progress: new Map(),
  paperCount: 0,
  hasClaimedCertificate: false,
})
