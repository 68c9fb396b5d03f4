import type { Amount } from '@/utils/prices'
import type { AudioListPage } from './catalogue'
import type { ClientConfigField } from './training'

/** `ITEMS`: the member picks subjects and sits them elsewhere. `ONLINE`: one fee, and the paper is sat in the app. */
export const EXAM_KIND = { ITEMS: 1, ONLINE: 2 } as const
export const EXAM_STATE = { OPEN: 1, OPEN_WITHOUT_VOUCHER: 2, REGISTERED: 3, PASSED: 4, CERTIFIED: 5 } as const
export const EXAM_MODE = { PRACTICE: 0, MOCK: 1, FORMAL: 2 } as const
export const PAPER_STATE = { NOT_OPEN: 0, ISSUED: 1, FINISHED: 2 } as const
export const QUESTION_TYPE = { SINGLE: 1, MULTIPLE: 2, TRUE_FALSE: 3 } as const
export const VOUCHER_STATE = { VALID: 1, USED: 2, EXPIRED: 3 } as const

export interface ExamOption {
  id: number | string
  label: string
}

/** Options and answers are JSON texts of lists of `ExamOption`. */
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
  /** 1 once it is answered. */
  status?: number
  isRight?: boolean | number
  userAnswer?: string
}

export interface PracticeQuestionList {
  userExamQuestionList?: PracticeEntry[]
  count?: number
  questionBankId?: number
  /** Where practice goes on, counted from 1. */
  userAnswerIndex?: number
  wrongCount?: number
  rightCount?: number
}

/** A question, or why there is none: the bank was replaced, or the position lies past its end. */
export type PracticeQuestion = Partial<CertExamQuestion> & { questionBankChange?: boolean; last?: boolean }

export interface CertExamResult {
  /** Passed. */
  status?: boolean | number
  score?: number
  /** Those that were answered wrongly. */
  userExamQuestionList?: CertExamQuestion[]
}

export interface CertExamListItem {
  id: number
  title?: string
  /** One picture. */
  imgList?: string
}

export interface CertExamDetail {
  activityType?: number
  examState?: number
  imgEntry?: string
  entryDesc?: string
  /** The code of the candidates' chat group. */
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
  scribingPrice?: Amount
  /** Only `EXAM_STATE.OPEN` can be chosen. */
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
  /** Of an order that waits to be paid. */
  orderCode?: string
}

export interface CertExamOrder {
  /** 1: an earlier order still waits, and no new one was made. */
  userOrder?: number
  orderCode?: string
  orderId?: number
  totalPrice?: Amount
}

export interface CertExamUnpaidOrder {
  orderCode: string
  certExamId: number
  /** In seconds. */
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
