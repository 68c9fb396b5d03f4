import { EXAM_MODE, type CertExamResult } from '@/apis/records/exams'

export type ResultStep = 'review' | 'retake' | 'claim'

/** What a member can do after a paper, in the order of the rows. */
export function stepsAfter(
  mode: number,
  { status: passed, userExamQuestionList: wrong }: CertExamResult,
): ResultStep[] {
  if (passed && mode === EXAM_MODE.FORMAL) return ['claim']
  return passed && !wrong?.length ? ['retake'] : ['review', 'retake']
}
