import { push } from '@/navigation'

export const EXAM_MODE = { PRACTICE: 0, MOCK: 1, FORMAL: 2 } as const

/** The way into the question bank or an exam. `backPage` names where its pages lead back to. */
export const openCertExamEntry = ({ type, backPage }: { type: number | string; backPage: string }) =>
  push(`pages/profile/exam/${Number(type) === EXAM_MODE.PRACTICE ? 'questionBank' : 'examination'}`, { type, backPage })
