/**
 * What users can do on the detail page of an exam. This depends on the kind of exam, and on how far the user has come.
 */

import { EXAM_KIND, EXAM_STATE, type CertExamDetail } from '@/apis/records/exams'

interface MainButton {
  /** Empty if there is nothing that the user can do. */
  text: string
  /** Without an action, the button can't be tapped. */
  action?: 'register' | 'openGuide' | 'openResult' | 'openCertificate'
}

export function getMainButton(exam: CertExamDetail): MainButton {
  const state = Number(exam.examState)
  const canRegister = state === EXAM_STATE.OPEN || state === EXAM_STATE.OPEN_WITHOUT_VOUCHER
  if (canRegister) return { text: '立即报名', action: 'register' }
  if (!isOnlineExam(exam)) return { text: state === EXAM_STATE.REGISTERED ? '已报名' : '' }
  switch (state) {
    case EXAM_STATE.REGISTERED:
      return { text: '去考试', action: 'openGuide' }
    case EXAM_STATE.PASSED:
      return { text: '查看证书', action: 'openResult' } // There the user can claim the certificate.
    case EXAM_STATE.CERTIFIED:
      return { text: '查看证书', action: 'openCertificate' }
    default:
      return { text: '' }
  }
}

export const isOnlineExam = ({ activityType }: { activityType?: number }) => Number(activityType) === EXAM_KIND.ONLINE

/**
 * Whether the user has registered for the exam, or already taken it. The states are numbered in the order in which the
 * user reaches them.
 */
export const isRegistered = ({ examState }: CertExamDetail) => Number(examState) >= EXAM_STATE.REGISTERED

/** Whether the user may join the chat group of the exam. `imgQw` is the QR code of the group. */
export const canJoinChatGroup = (exam: CertExamDetail) =>
  isOnlineExam(exam) && isRegistered(exam) && Boolean(exam.imgQw)

/** Whether the user can pay for the exam with vouchers. With the state `OPEN`, the user has a valid one. */
export const canUseVouchers = (exam: CertExamDetail) => isOnlineExam(exam) && Number(exam.examState) === EXAM_STATE.OPEN
