import { EXAM_MODE, type CertExamResult } from '@/apis/records/exams'

/** What the user can do after an exam: look at the wrong answers, take the exam again, or claim the certificate. */
export type ResultAction = 'review' | 'retake' | 'claim'

export function getResultActions(mode: number, result: CertExamResult): ResultAction[] {
  const { status: hasPassed, userExamQuestionList: wrongAnswers } = result
  if (hasPassed && mode === EXAM_MODE.FORMAL) return ['claim']
  if (hasPassed && !wrongAnswers?.length) return ['retake']
  return ['review', 'retake']
}
