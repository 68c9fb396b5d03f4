/** How the exam page shows scores. The texts are empty if the server's numbers are missing or make no sense. */

import type { ZarvicExamResult } from '@/apis/records/achievements'
import { isIntegerBetween } from '@/features/programme/values'

/** Returns the score that the student needs, such as `60分`. */
export const formatPassScore = (score?: number) => (isIntegerBetween(score, 0, 100) ? `${score}分` : '')

/** Returns how many answers are correct, such as `18/20题`. */
export function formatCorrectCount({ correctCount, questionCount }: ZarvicExamResult): string {
  const areCountsValid = isIntegerBetween(questionCount, 1) && isIntegerBetween(correctCount, 0, questionCount)
  return areCountsValid ? `${correctCount}/${questionCount}题` : ''
}
