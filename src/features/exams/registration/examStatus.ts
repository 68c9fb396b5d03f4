import { EXAM_KIND, EXAM_STATE, type CertExamDetail } from '@/apis/records/exams'
import type { Product } from '@/services/purchase'

/**
 * What users can do on the detail page of an exam. This depends on the kind of exam, and on how far the user has come.
 */

interface MainButton {
  text: string
  /** Without an action, the button can't be tapped. */
  action?: 'register' | 'openGuide' | 'openResult' | 'openCertificate'
}

export function getMainButton({ activityType: kind = 0, examState }: CertExamDetail): MainButton {
  const state = Number(examState)
  const canRegister = state === EXAM_STATE.OPEN || state === EXAM_STATE.OPEN_WITHOUT_VOUCHER
  if (canRegister) return { text: '立即报名', action: 'register' }
  return BUTTONS_AFTER_REGISTRATION[kind]?.[state] ?? { text: '' }
}

/** By `EXAM_KIND` and `EXAM_STATE`. */
const BUTTONS_AFTER_REGISTRATION: Record<number, Record<number, MainButton | undefined> | undefined> = {
  [EXAM_KIND.ITEMS]: { [EXAM_STATE.REGISTERED]: { text: '已报名' } },
  [EXAM_KIND.ONLINE]: {
    [EXAM_STATE.REGISTERED]: { text: '去考试', action: 'openGuide' },
    [EXAM_STATE.PASSED]: { text: '查看证书', action: 'openResult' },
    [EXAM_STATE.CERTIFIED]: { text: '查看证书', action: 'openCertificate' },
  },
}

export const isOnlineExam = ({ activityType }: { activityType?: number }) => Number(activityType) === EXAM_KIND.ONLINE

export const isRegistered = ({ examState }: CertExamDetail) => Number(examState) >= EXAM_STATE.REGISTERED

/** Whether the exam has a chat group that the user may join. `imgQw` is the QR code of the group. */
export const hasChatGroup = (exam: CertExamDetail) => isOnlineExam(exam) && isRegistered(exam) && Boolean(exam.imgQw)

export const canUseVouchers = (exam: CertExamDetail) => isOnlineExam(exam) && Number(exam.examState) === EXAM_STATE.OPEN

export const toExamProduct = (id: number | string): Product => ({ kind: 'exam', id, name: '考试报名' })
