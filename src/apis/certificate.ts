/** Endpoints for the certificate exam: registration, practice questions and the exam itself. */

import { endpoint } from './endpoint'
import type {
  CertCourseware,
  CertExamCouponList,
  CertExamDetail,
  CertExamListItem,
  CertExamOrder,
  CertExamPaper,
  CertExamPreCheck,
  CertExamResult,
  CertExamUnpaidOrder,
  LearningZoneAudio,
  PracticeQuestion,
  PracticeQuestionList,
} from './records/exams'

export const showLearningState = endpoint<boolean>('/practice/cert/showLearningState')
export const getLearningList = endpoint<LearningZoneAudio>('/practice/cert/getLearningList')
export const couponList = endpoint<CertExamCouponList>('/practice/cert/exam/coupon/list')
export const examRegistrationPreCheck = endpoint<CertExamPreCheck>('/practice/cert/exam/entry/check')
export const examRegistrationDetail = endpoint<CertExamDetail>('/practice/cert/exam/entry/detail')
export const examRegistrationOrder = endpoint<CertExamOrder>('/practice/cert/exam/order/create')
export const examRegistrationPayDetail = endpoint<CertExamUnpaidOrder | null>('/practice/cert/exam/entry/order/toPay')
export const examRegistrationCancelOrder = endpoint('/practice/cert/exam/entry/order/cancel')
export const examRegistrationNotice = endpoint<string>('/practice/cert/exam/examDesc')
export const practiceCertExamGetPaper = endpoint<CertExamPaper>('/practice/cert/get/exam/paper')
export const practiceCertQuestionDetail = endpoint<PracticeQuestion>('/practice/cert/question/detail')
export const practiceCertQuestionList = endpoint<PracticeQuestionList>('/practice/cert/question/list')
export const practiceCertSubmitExamPaper = endpoint('/practice/cert/submit/exam/paper')
export const practiceCertUserAnswer = endpoint<{ isRight?: boolean | number }>('/practice/cert/user/answer/question')
export const practiceCertUserExamResult = endpoint<CertExamResult>('/practice/cert/user/exam/result')
export const examRegistrationList = endpoint<CertExamListItem[]>('/practice/cert/exam/entry/page')
export const getCertCourseware = endpoint<CertCourseware>('/practice/cert/courseware')
export const generatePracticeExamDiploma = endpoint('/vlmr/study/practice/generateExamDiploma')
