/*
 * Derives the main button and several yes-or-no answers from an exam's kind and state. Open states
 * lead to registration for every kind, before the table is consulted by kind and then state.
 */
import { EXAM_KIND, EXAM_STATE, type CertExamDetail } from '@/apis/records/exams'

/** What an exam's page offers, by how far the member has come. */

interface MainButton {
  text: string
  does?: 'register' | 'guide' | 'result' | 'certificate'
}

const REGISTERED: Record<number, Record<number, MainButton | undefined> | undefined> = {
  [EXAM_KIND.ITEMS]: { [EXAM_STATE.REGISTERED]: { text: '已报名' } },
  [EXAM_KIND.ONLINE]: {
    [EXAM_STATE.REGISTERED]: { text: '去考试', does: 'guide' },
    [EXAM_STATE.PASSED]: { text: '查看证书', does: 'result' },
    [EXAM_STATE.CERTIFIED]: { text: '查看证书', does: 'certificate' },
  },
}

export function mainButton({ activityType = 0, examState }: CertExamDetail): MainButton {
  const state = Number(examState)
  if (state === EXAM_STATE.OPEN || state === EXAM_STATE.OPEN_WITHOUT_VOUCHER)
    return { text: '立即报名', does: 'register' }
  // A kind or state outside the table gets empty text and no action, as `PASSED` does for
  // `EXAM_KIND.ITEMS`.
  return REGISTERED[activityType]?.[state] ?? { text: '' }
}

export const isOnline = ({ activityType }: { activityType?: number }) => Number(activityType) === EXAM_KIND.ONLINE
/**
 * Relies on later states having higher numbers. An undefined state becomes NaN, which compares as
 * false.
 */
export const isRegistered = ({ examState }: CertExamDetail) => Number(examState) >= EXAM_STATE.REGISTERED
export const hasGroup = (exam: CertExamDetail) => isOnline(exam) && isRegistered(exam) && Boolean(exam.imgQw)
export const offersVouchers = (exam: CertExamDetail) => isOnline(exam) && Number(exam.examState) === EXAM_STATE.OPEN
