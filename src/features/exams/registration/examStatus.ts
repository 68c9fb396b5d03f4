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
type ButtonsByState = Partial<Record<number, MainButton>>

/** The buttons for each `EXAM_KIND`, and there for each `EXAM_STATE`. In other states, there is nothing to do. */
const BUTTONS_AFTER_REGISTRATION: Partial<Record<number, ButtonsByState>> = {
  [EXAM_KIND.ON_SITE]: { [EXAM_STATE.REGISTERED]: { text: '已报名' } },
  [EXAM_KIND.ONLINE]: {
    [EXAM_STATE.REGISTERED]: { text: '去考试', action: 'openGuide' },
    [EXAM_STATE.PASSED]: { text: '查看证书', action: 'openResult' },
    [EXAM_STATE.CERTIFIED]: { text: '查看证书', action: 'openCertificate' },
  },
}

export function getMainButton({ activityType, examState }: CertExamDetail): MainButton {
  const kind = Number(activityType)
  const state = Number(examState)
  const canRegister = state === EXAM_STATE.OPEN || state === EXAM_STATE.OPEN_WITHOUT_VOUCHER
  if (canRegister) return { text: '立即报名', action: 'register' }
  return BUTTONS_AFTER_REGISTRATION[kind]?.[state] ?? { text: '' }
}

export const isOnlineExam = ({ activityType }: { activityType?: number }) => Number(activityType) === EXAM_KIND.ONLINE

/** True also after the exam, because the states are numbered in the order in which the user reaches them. */
export const isRegistered = ({ examState }: CertExamDetail) => Number(examState) >= EXAM_STATE.REGISTERED

/** Whether the user may join the chat group of the exam. `imgQw` is the QR code of the group. */
export const canJoinChatGroup = (exam: CertExamDetail) =>
  isOnlineExam(exam) && isRegistered(exam) && Boolean(exam.imgQw)

export const canUseVouchers = (exam: CertExamDetail) => isOnlineExam(exam) && Number(exam.examState) === EXAM_STATE.OPEN
