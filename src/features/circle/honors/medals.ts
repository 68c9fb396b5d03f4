import type { StudyMedal } from '@/apis/records/awards'

/** The query `type` of the page that shows a medal. */
export const MEDAL_TYPE = { STUDY: 1, SOUVENIR: 2 } as const

/**
 * Returns how close the user is to the medal's next level, from 0 to 1, or `undefined` if there is no higher level. The
 * server's `medalPlan` is the user's progress, and `medalNorm` is the progress that the next level requires.
 */
export function getLevelProgress({ medalPlan = 0, medalNorm = 0 }: StudyMedal): number | undefined {
  const progress = medalPlan / medalNorm
  return progress < 1 ? progress : undefined
}
