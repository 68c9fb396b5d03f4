import { getZarvicLearningOverview, probeLegacyScope } from '@/apis/practice'
import { isProgrammePeriod, PROGRAMME } from '@/features/programme/contents'
import { shouldFallbackToLegacyPractice } from '@/features/programme/errors'

/** Runs that are known to be ordinary classes: that never changes, and a lost answer would lead their students away. */
const classes = new Set<number>()

async function isClass(activityId: number, strategyId?: string): Promise<boolean> {
  if (strategyId && Number(strategyId) !== PROGRAMME.strategyId) return true
  try {
    return !isProgrammePeriod(await getZarvicLearningOverview({ activityId }, probeLegacyScope))
  } catch (error) {
    return shouldFallbackToLegacyPractice(error)
  }
}

/** Whose home a run has. Where that can't be found out it is the programme's, which can say what went wrong. */
export async function resolveZarvicEntry(activityId: number, strategyId?: string): Promise<'programme' | 'class'> {
  if (!activityId || classes.has(activityId)) return 'class'
  if (!(await isClass(activityId, strategyId))) return 'programme'
  classes.add(activityId)
  return 'class'
}
