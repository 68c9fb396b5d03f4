import { getZarvicLearningOverview } from '@/apis/programme'
import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { correctClock } from './clock'

/** Loads everything that the student learns in a period, and sets the programme's clock to the server's date. */
export async function loadLearningOverview(activityId: number): Promise<ZarvicLearningOverview | null> {
  const overview = await getZarvicLearningOverview({ activityId })
  if (overview) correctClock(overview)
  return overview
}
