/**
 * Endpoints for the certificate exam, its registration and its practice. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type {
  CertCourseware,
  CertExamCouponList,
  CertExamDetail,
  CertExamSummary,
  CertExamOrder,
  CertExamPaper,
  CertExamPreCheck,
  CertExamResult,
  CertExamUnpaidOrder,
  LearningZonePage,
  PracticeQuestion,
  PracticeQuestionList,
} from './records/exams'

// The page of the exams

/** The exams that a user can register for. */
export const examRegistrationList = endpoint<CertExamSummary[]>('/practice/cert/exam/entry/page')
/** Whether the page also has a learning zone. */
export const showLearningState = endpoint<boolean>('/practice/cert/showLearningState')
/** The audio lessons of the learning zone. */
export const getLearningList = endpoint<LearningZonePage>('/practice/cert/getLearningList')
/** Where to download the learning material. */
export const getCertCourseware = endpoint<CertCourseware>('/practice/cert/courseware')

// Registration

export const examRegistrationDetail = endpoint<CertExamDetail>('/practice/cert/exam/entry/detail')
/** The rules of the exam. */
export const examRegistrationNotice = endpoint<string>('/practice/cert/exam/examDesc')
/** The user's vouchers for the exam. */
export const couponList = endpoint<CertExamCouponList>('/practice/cert/exam/coupon/list')
/** What the registration form needs: the user's details, and what they have already bought. */
export const examRegistrationPreCheck = endpoint<CertExamPreCheck>('/practice/cert/exam/entry/check')
/** Registers, and creates the order. */
export const examRegistrationOrder = endpoint<CertExamOrder>('/practice/cert/exam/order/create')
/** The order that the user hasn't paid yet. */
export const examRegistrationPayDetail = endpoint<CertExamUnpaidOrder | null>('/practice/cert/exam/entry/order/toPay')
export const examRegistrationCancelOrder = endpoint('/practice/cert/exam/entry/order/cancel')

// Practice questions

export const practiceCertQuestionList = endpoint<PracticeQuestionList>('/practice/cert/question/list')
export const practiceCertQuestionDetail = endpoint<PracticeQuestion>('/practice/cert/question/detail')
/** Answers a question. Returns whether the answer is right. */
export const practiceCertUserAnswer = endpoint<{ isRight?: boolean | number }>('/practice/cert/user/answer/question')

// The exam itself, in spite of "practice" in the names

/** The questions of the exam. */
export const practiceCertExamGetPaper = endpoint<CertExamPaper>('/practice/cert/get/exam/paper')
export const practiceCertSubmitExamPaper = endpoint('/practice/cert/submit/exam/paper')
export const practiceCertUserExamResult = endpoint<CertExamResult>('/practice/cert/user/exam/result')
/** Issues the certificate to a user who has passed. */
export const generatePracticeExamDiploma = endpoint('/vlmr/study/practice/generateExamDiploma')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  examRegistrationList as getExams,
  examRegistrationOrder as registerForExam,
  examRegistrationPayDetail as getUnpaidExamOrder,
  examRegistrationPreCheck as getRegistrationForm,
}
