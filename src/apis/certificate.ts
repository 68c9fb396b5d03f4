import { POST, type Fields } from '@/apis/http'

export const showLearningState = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/showLearningState', body)
export const getLearningList = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/getLearningList', body)

export const couponList = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/exam/coupon/list', body)
export const examRegistrationPreCheck = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/exam/entry/check', body)
export const examRegistrationDetail = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/exam/entry/detail', body)
export const examRegistrationOrder = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/exam/order/create', body)
export const examRegistrationPayDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/cert/exam/entry/order/toPay', body)
export const examRegistrationCancelOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/cert/exam/entry/order/cancel', body)
export const examRegistrationNotice = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/exam/examDesc', body)
export const practiceCertExamGetPaper = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/get/exam/paper', body)
export const practiceCertQuestionDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/cert/question/detail', body)
export const practiceCertQuestionList = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/question/list', body)
export const practiceCertSubmitExamPaper = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/cert/submit/exam/paper', body)
export const practiceCertUserAnswer = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/cert/user/answer/question', body)
export const practiceCertUserExamResult = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/cert/user/exam/result', body)
export const examRegistrationList = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/exam/entry/page', body)
export const getCertCourseware = <T = unknown>(body?: Fields) => POST<T>('/practice/cert/courseware', body)
