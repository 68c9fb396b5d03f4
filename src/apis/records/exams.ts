import type { Amount } from '@/utils/prices'
import type { AudioListPage } from './catalogue'
import type { ClientConfigField } from './training'

/**
 * `ITEMS`: the user registers for one or more subjects, and takes the exam elsewhere. `ONLINE`: there is a single fee, and the
 * user takes the exam in the app.
 */
export const EXAM_KIND = { ITEMS: 1, ONLINE: 2 } as const
/** How far the user has come with an exam. */
export const EXAM_STATE = { OPEN: 1, OPEN_WITHOUT_VOUCHER: 2, REGISTERED: 3, PASSED: 4, CERTIFIED: 5 } as const
export const EXAM_MODE = { PRACTICE: 0, MOCK: 1, FORMAL: 2 } as const
/** `ISSUED`: the response contains the questions. `FINISHED`: the user has submitted the paper. */
export const PAPER_STATE = { NOT_OPEN: 0, ISSUED: 1, FINISHED: 2 } as const
export const QUESTION_TYPE = { SINGLE: 1, MULTIPLE: 2, TRUE_FALSE: 3 } as const
export const VOUCHER_STATE = { VALID: 1, USED: 2, EXPIRED: 3 } as const

export interface ExamOption {
  id: number | string
  label: string
}

/** `options`, `answers` and `userAnswers` are JSON texts of `ExamOption[]`. */
export interface CertExamQuestion {
  id: number
  type: number
  questionName?: string
  options?: string
  answers?: string
  userAnswers?: string
}

export interface CertExamPaper {
  state?: number
  titleList?: CertExamQuestion[]
}

export interface PracticeEntry {
  /** 1 if the question is answered. */
  status?: number
  isRight?: boolean | number
  userAnswer?: string
}

export interface PracticeQuestionList {
  userExamQuestionList?: PracticeEntry[]
  count?: number
  questionBankId?: number
  /** The question with which the user goes on, counted from 1. */
  userAnswerIndex?: number
  wrongCount?: number
  rightCount?: number
}

/**
 * A question, or the reason why there is none. `questionBankChange`: the bank was replaced. `last`: the requested position is
 * after the last question.
 */
export type PracticeQuestion = Partial<CertExamQuestion> & { questionBankChange?: boolean; last?: boolean }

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
  activityType?: number
  examState?: number
  imgEntry?: string
  entryDesc?: string
  /** The QR code of the chat group for the candidates. */
  imgQw?: string
  titleShare?: string
  shareDesc?: string
  imgShare?: string
}

export interface CertExamItem {
  itemId: number
  itemName?: string
  entryPrice?: Amount
  couponPrice?: Amount
  /** The original price, which is shown crossed out. */
  scribingPrice?: Amount
  /** The user can only register for items with `EXAM_STATE.OPEN`. */
  examState?: number
}

export interface CertExamPreCheck {
  activityType?: number
  phoneNumber?: string
  realName?: string
  idNumber?: string
  clientConfigVoList?: ClientConfigField[]
  itemPriceList?: CertExamItem[]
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

export interface CertExamCoupon {
  couponPrice?: Amount
  expireTime?: number | string
  activityTitle?: string
  state?: number
}

export interface CertExamCouponList {
  certTitle?: string
  couponDesc?: string
  praCertCouponVoList?: CertExamCoupon[]
}

export interface CertCourseware {
  storageAddress?: string
  password?: string
}

type Audio = NonNullable<AudioListPage['audioList']>[number]
export interface LearningZoneAudio {
  total?: number
  audioList?: Array<Audio & { hasVideo?: boolean; userReadStatus?: number; isBuy?: number }>
}
