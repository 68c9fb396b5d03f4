import type { StudyMedal } from '@/apis/records/circle'

/** How much of the way to its next level a medal has come, below 1; nothing where there is no next one. */
export function progressOf({ medalPlan = 0, medalNorm = 0 }: StudyMedal): number | undefined {
  const share = medalPlan / medalNorm
  return share < 1 ? share : undefined
}
