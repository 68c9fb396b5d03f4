/**
 * Exams that lead to a certificate. Users register for an exam, pay for it, and practice with a bank of questions.
 *
 * Field names are the server's. The server may send any number as a string, whatever the types say. Convert it with
 * `Number()` before comparing it with `===`.
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { AudioListRow } from './catalogue'
import type { ServerTime } from './common'
import type { ClientConfigField } from './trainingOrders'

export const EXAM_KIND = {
  /** The exam has one or more items: subjects for which users register separately. They take the exam elsewhere. */
  ON_SITE: 1,
  /** There is a single fee, and users take the exam in the app. */
  ONLINE: 2,
} as const
export type ExamKind = (typeof EXAM_KIND)[keyof typeof EXAM_KIND]

/**
 * How far the user has come with an exam. The states are in this order, so `state >= REGISTERED` means that the user
 * has registered.
 */
export const EXAM_STATE = {
  /** The user can register. For an online exam, the user has a valid voucher, which reduces the price. */
  OPEN: 1,
  /** Only for online exams: the user can register, but has no voucher. */
  OPEN_WITHOUT_VOUCHER: 2,
  REGISTERED: 3,
  PASSED: 4,
  CERTIFIED: 5,
} as const
export type ExamState = (typeof EXAM_STATE)[keyof typeof EXAM_STATE]

/**
 * Users practice with the question bank and take the mock exam (模拟考试) as often as they like. Only the formal exam
 * counts.
 */
export const EXAM_MODE = { PRACTICE: 0, MOCK: 1, FORMAL: 2 } as const

/** `ISSUED`: the response contains the questions. `FINISHED`: the user has submitted the paper. */
export const PAPER_STATE = { NOT_OPEN: 0, ISSUED: 1, FINISHED: 2 } as const
export const EXAM_QUESTION_TYPE = { SINGLE: 1, MULTIPLE: 2, TRUE_FALSE: 3 } as const
export type ExamQuestionType = (typeof EXAM_QUESTION_TYPE)[keyof typeof EXAM_QUESTION_TYPE]

/** The `status` of a `PracticeEntry`. */
export const PRACTICE_STATUS = { UNANSWERED: 0, ANSWERED: 1 } as const
export const VOUCHER_STATE = { VALID: 1, USED: 2, EXPIRED: 3 } as const

/**
 * The `userOrder` of a `CertExamOrder`. `HAS_UNPAID_ORDER`: the server has created no order, because the user still has
 * an unpaid one.
 */
export const ORDER_OUTCOME = { CREATED: 0, HAS_UNPAID_ORDER: 1 } as const

export interface ExamOption {
  id: number | string
  label: string
}

/** JSON of an `ExamOption[]`. */
type ExamOptionsJson = string

export interface CertExamQuestion {
  id: number
  type: CodeOf<typeof EXAM_QUESTION_TYPE>
  questionName?: string
  options?: ExamOptionsJson
  /** The right options. */
  answers?: ExamOptionsJson
  /** The options that the user has chosen. */
  userAnswers?: ExamOptionsJson
}

export interface CertExamPaper {
  state?: CodeOf<typeof PAPER_STATE>
  titleList?: CertExamQuestion[]
}

/** How the user has answered a question in practice. */
export interface PracticeEntry {
  status?: CodeOf<typeof PRACTICE_STATUS>
  isRight?: boolean | number
  /** The options that the user has chosen. */
  userAnswer?: ExamOptionsJson
}

export interface PracticeQuestionList {
  /** One entry for each question of the bank, in its order. */
  userExamQuestionList?: PracticeEntry[]
  /** The number of questions in the bank. */
  count?: number
  questionBankId?: number
  /** The question at which the user continues, counted from 1. */
  userAnswerIndex?: number
  wrongCount?: number
  rightCount?: number
}

/** The response to a request for one question of the bank: the question, or one of the two flags below. */
export interface PracticeQuestion extends Partial<CertExamQuestion> {
  /** Whether the server has replaced the question bank since the app loaded it. */
  questionBankChange?: boolean
  /** Whether the requested number is beyond the last question. */
  last?: boolean
}

export interface CertExamResult {
  /** Whether the user has passed. */
  status?: boolean | number
  score?: number
  /** The questions that the user answered wrongly. */
  userExamQuestionList?: CertExamQuestion[]
}

/** An exam in the list of exams. */
export interface CertExamSummary {
  id: number
  title?: string
  /** The URL of a single picture, despite the name. */
  imgList?: string
}

export interface CertExamDetail {
  activityType?: CodeOf<typeof EXAM_KIND>
  examState?: CodeOf<typeof EXAM_STATE>
  /** The picture at the top of the page. */
  imgEntry?: string
  /** HTML. */
  entryDesc?: string
  /** The QR code of the chat group for the candidates. */
  imgQw?: string
  titleShare?: string
  shareDesc?: string
  imgShare?: string
}

/** What users register and pay for: a subject of an exam on site, or a whole online exam. */
export interface CertExamSubject {
  itemId: number
  itemName?: string
  entryPrice?: Amount
  /** How much the user's voucher reduces the price. Vouchers are only valid for the online exam, which has one item. */
  couponPrice?: Amount
  /** The original price, which is shown crossed out. */
  scribingPrice?: Amount
  /** `OPEN` if the user can register for the item, or `REGISTERED`. */
  examState?: CodeOf<typeof EXAM_STATE>
}

/** What the app needs to know before a user fills in the registration form. */
export interface CertExamPreCheck {
  activityType?: CodeOf<typeof EXAM_KIND>
  phoneNumber?: string
  realName?: string
  idNumber?: string
  clientConfigVoList?: ClientConfigField[]
  itemPriceList?: CertExamSubject[]
  /** The amount of the voucher, as in the single item of the online exam. */
  couponPrice?: Amount
  /** The number of the user's unpaid order, if there is one. */
  orderCode?: string
}

export interface CertExamOrder {
  userOrder?: CodeOf<typeof ORDER_OUTCOME>
  orderCode?: string
  orderId?: number
  totalPrice?: Amount
}

export interface CertExamUnpaidOrder {
  orderCode: string
  certExamId: number
  /** The time that is left to pay, in seconds. 0 if the order has expired. */
  surplusTime?: number
  price?: Amount
  name?: string
  phoneNumber?: string
  idNumber?: string
}

/** A voucher (抵扣券), which the server calls a coupon. */
export interface CertExamCoupon {
  couponPrice?: Amount
  /** In one of the forms that `parseTime` reads. */
  expireTime?: ServerTime
  /** The class for which the user got the voucher. */
  activityTitle?: string
  state?: CodeOf<typeof VOUCHER_STATE>
}

export interface CertExamCouponList {
  /** The title of the exam. */
  certTitle?: string
  /** How vouchers can be used, as HTML. */
  couponDesc?: string
  praCertCouponVoList?: CertExamCoupon[]
}

/** Where users can download the teaching materials. */
export interface CertCourseware {
  storageAddress?: string
  password?: string
}

interface LearningZoneLesson extends AudioListRow {
  hasVideo?: boolean
  /** 1 if the user has played the lesson. */
  userReadStatus?: number
  /** 1 if the user owns the lesson. */
  isBuy?: number
}

/** One page of the audio lessons (学习专区) that help users to prepare for the exam. */
export interface LearningZonePage {
  total?: number
  audioList?: LearningZoneLesson[]
}

// The platform's names for these types.
export type {
  LearningZonePage as LearningZoneAudio,
  CertExamSummary as CertExamListItem,
  CertExamSubject as CertExamItem,
}
