import { getZarvicLearningOverview, probeLegacyScope } from '@/apis/practice'
import { isProgrammePeriod, PROGRAMME } from '@/features/programme/contents'
import { shouldFallbackToLegacyPractice } from '@/features/programme/errors'

/** Whose home a run has. Where that can't be found out it is the programme's, which can say what went wrong. */
export async function resolveZarvicEntry(activityId: number, strategyId?: string): Promise<'programme' | 'class'> {
  if (!activityId || (strategyId && Number(strategyId) !== PROGRAMME.strategyId)) return 'class'
  try {
    return isProgrammePeriod(await getZarvicLearningOverview({ activityId }, probeLegacyScope)) ? 'programme' : 'class'
  } catch (error) {
    return shouldFallbackToLegacyPractice(error) ? 'class' : 'programme'
  }
}
