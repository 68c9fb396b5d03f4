import { EXAM_MODE, type CertExamResult } from '@/apis/records/exams'

/** What a user can do after an exam. `review` shows the wrong answers, and `claim` claims the certificate. */
export type ResultAction = 'review' | 'retake' | 'claim'

export function getResultActions(mode: number, result: CertExamResult): ResultAction[] {
  const { status: hasPassed, userExamQuestionList: wrongAnswers } = result
  if (hasPassed && mode === EXAM_MODE.FORMAL) return ['claim']
  if (hasPassed && !wrongAnswers?.length) return ['retake']
  return ['review', 'retake']
}
