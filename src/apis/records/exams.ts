import type { Amount } from '@/utils/prices'
import type { AudioListPage } from './catalogue'
import type { ClientConfigField } from './training'

/**
 * Exams with which users get a certificate. Users register for an exam, pay for it, and practice with a bank of
 * questions.
 *
 * The field names are the server's. All numbers may also arrive as strings.
 */

/**
 * `ITEMS`: the user registers for one or more subjects, and takes the exam elsewhere. `ONLINE`: there is a single fee,
 * and the user takes the exam in the app.
 */
export const EXAM_KIND = { ITEMS: 1, ONLINE: 2 } as const
/**
 * How far the user has come with an exam. The states are in this order, so `state >= REGISTERED` means that the user
 * has registered. Users with a valid voucher are in the state `OPEN`, and all others in `OPEN_WITHOUT_VOUCHER`.
 */
export const EXAM_STATE = { OPEN: 1, OPEN_WITHOUT_VOUCHER: 2, REGISTERED: 3, PASSED: 4, CERTIFIED: 5 } as const
/**
 * Users practice with the question bank and take the mock exam (模拟考试) as often as they like. Only the formal exam
 * counts.
 */
export const EXAM_MODE = { PRACTICE: 0, MOCK: 1, FORMAL: 2 } as const
/** `ISSUED`: the response contains the questions. `FINISHED`: the user has submitted the paper. */
export const PAPER_STATE = { NOT_OPEN: 0, ISSUED: 1, FINISHED: 2 } as const
export const EXAM_QUESTION_TYPE = { SINGLE: 1, MULTIPLE: 2, TRUE_FALSE: 3 } as const
export const VOUCHER_STATE = { VALID: 1, USED: 2, EXPIRED: 3 } as const

export interface ExamOption {
  id: number | string
  label: string
}

/** `options`, `answers` and `userAnswers` are JSON strings that contain an `ExamOption[]`. */
export interface CertExamQuestion {
  id: number
  /** One of `EXAM_QUESTION_TYPE`. */
  type: number
  questionName?: string
  options?: string
  /** The right options. */
  answers?: string
  /** The options that the user has chosen. */
  userAnswers?: string
}

export interface CertExamPaper {
  /** One of `PAPER_STATE`. */
  state?: number
  titleList?: CertExamQuestion[]
}

/** How the user has answered a question in practice. */
export interface PracticeEntry {
  /** 1 if the question is answered. */
  status?: number
  isRight?: boolean | number
  /** A JSON string that contains an `ExamOption[]`. */
  userAnswer?: string
}

export interface PracticeQuestionList {
  /** One entry for each question of the bank, in its order. */
  userExamQuestionList?: PracticeEntry[]
  count?: number
  questionBankId?: number
  /** The number of the question with which the user goes on, counted from 1. */
  userAnswerIndex?: number
  wrongCount?: number
  rightCount?: number
}

/** A question of the bank. Without a question, one of the two additional fields is `true`. */
export interface PracticeQuestion extends Partial<CertExamQuestion> {
  /** The server has replaced the question bank since the app has loaded it. */
  questionBankChange?: boolean
  /** The requested question would come after the last one. */
  last?: boolean
}

export interface CertExamResult {
  /** Whether the user has passed. */
  status?: boolean | number
  score?: number
  /** The questions that the user answered wrongly. */
  userExamQuestionList?: CertExamQuestion[]
}

export interface CertExamListItem {
  id: number
  title?: string
  /** The URL of a single picture, despite the name. */
  imgList?: string
}

export interface CertExamDetail {
  /** One of `EXAM_KIND`. */
  activityType?: number
  /** One of `EXAM_STATE`. */
  examState?: number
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

/** A part of an exam for which users can register on its own. */
export interface CertExamItem {
  itemId: number
  itemName?: string
  entryPrice?: Amount
  /** The amount by which the user's voucher reduces the price. */
  couponPrice?: Amount
  /** The original price, which is shown crossed out. */
  scribingPrice?: Amount
  /** The user can only register for items with `EXAM_STATE.OPEN`. */
  examState?: number
}

/** What the app needs to know before a user fills in the registration form. */
export interface CertExamPreCheck {
  /** One of `EXAM_KIND`. */
  activityType?: number
  phoneNumber?: string
  realName?: string
  idNumber?: string
  clientConfigVoList?: ClientConfigField[]
  itemPriceList?: CertExamItem[]
  /** The amount of the voucher that the server will use. */
  couponPrice?: Amount
  /** The number of the user's unpaid order, if there is one. */
  orderCode?: string
}

export interface CertExamOrder {
  /** 1 if the user has an unpaid order, so that the server has created no new one. */
  userOrder?: number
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
  expireTime?: number | string
  /** The class for which the user got the voucher. */
  activityTitle?: string
  /** One of `VOUCHER_STATE`. */
  state?: number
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

type Audio = NonNullable<AudioListPage['audioList']>[number]
interface LearningZoneLesson extends Audio {
  hasVideo?: boolean
  /** 1 if the user has played the lesson. */
  userReadStatus?: number
  /** 1 if the user owns the lesson. */
  isBuy?: number
}
export interface LearningZoneAudio {
  total?: number
  audioList?: LearningZoneLesson[]
}
