import type { StudyMedal } from '@/apis/records/circle'

/** As the medal's own page numbers them. */
export const MEDAL = { STUDY: 1, SOUVENIR: 2 } as const

/** How much of the way to its next level a medal has come, below 1; nothing where there is no next one. */
export function progressOf({ medalPlan = 0, medalNorm = 0 }: StudyMedal): number | undefined {
  const share = medalPlan / medalNorm
  return share < 1 ? share : undefined
}
