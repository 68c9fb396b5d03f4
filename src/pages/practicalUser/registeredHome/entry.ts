import { getZarvicLearningOverview, probeLegacyScope } from '@/apis/practice'
import { isProgrammePeriod, PROGRAMME } from '@/features/programme/contents'
import { shouldFallbackToLegacyPractice } from '@/features/programme/errors'

/**
 * Activities that are known to be ordinary classes. That never changes, and if a later request for it failed, their students
 * would be led to the wrong home page.
 */
const knownClassIds = new Set<number>()

/**
 * Finds out which home page an activity has: that of the class programme, or that of an ordinary class. If this fails, it is
 * the programme's, which can show the error.
 */
export async function resolveZarvicEntry(activityId: number, strategyId?: string): Promise<'programme' | 'class'> {
  if (!activityId || knownClassIds.has(activityId)) return 'class'
  const isClass = await isOrdinaryClass(activityId, strategyId)
  if (!isClass) return 'programme'
  knownClassIds.add(activityId)
  return 'class'
}

async function isOrdinaryClass(activityId: number, strategyId?: string): Promise<boolean> {
  if (strategyId && Number(strategyId) !== PROGRAMME.strategyId) return true
  try {
    const overview = await getZarvicLearningOverview({ activityId }, probeLegacyScope)
    return !isProgrammePeriod(overview)
  } catch (error) {
    return shouldFallbackToLegacyPractice(error)
  }
}
