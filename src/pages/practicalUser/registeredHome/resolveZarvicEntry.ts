import { getZarvicLearningOverview, probeLegacyScope } from '@/apis/programme'
import { isProgrammePeriod, PROGRAMME } from '@/features/programme/period'
import { belongsToOrdinaryClass } from '@/features/programme/errors'

/**
 * The ids of activities that are known not to belong to the class programme. This never changes. Without this list, a
 * lost connection would lead the students of an ordinary class to the programme.
 */
const ordinaryActivityIds = new Set<number>()

/**
 * Finds out which home page an activity has: that of the class programme (Zarvic), or that of an ordinary practical
 * class. `strategyId` is the id of the class in the query of the page. If it isn't that of the programme, the server
 * isn't asked. Resolves with `programme` if the request fails, because the programme's home page can show the error.
 */
export async function resolveZarvicEntry(
  activityId: number,
  strategyId?: string,
): Promise<'programme' | 'ordinaryClass'> {
  if (!activityId || ordinaryActivityIds.has(activityId)) return 'ordinaryClass'
  const isOrdinary = await isOrdinaryActivity(activityId, strategyId)
  if (!isOrdinary) return 'programme'
  ordinaryActivityIds.add(activityId)
  return 'ordinaryClass'
}

async function isOrdinaryActivity(activityId: number, strategyId?: string): Promise<boolean> {
  if (strategyId && Number(strategyId) !== PROGRAMME.strategyId) return true
  try {
    const overview = await getZarvicLearningOverview({ activityId }, probeLegacyScope)
    return !isProgrammePeriod(overview)
  } catch (error) {
    return belongsToOrdinaryClass(error)
  }
}
