/**
 * How the class programme differs from other practical classes. The programme is called Zarvic, and the server's codes
 * for it start with `ZV_`. One run of the programme is called a period. The server calls it an activity, so its id is
 * the `activityId`.
 */

import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { isPositiveInteger } from './values'

/** The programme is a practical class with pages of its own. Only its periods have both of these values. */
export const PROGRAMME = { strategyId: 4, deliveryMode: 'ZARVIC' } as const

export const isProgrammePeriod = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  overview?.deliveryMode === PROGRAMME.deliveryMode && Number(overview.strategyId) === PROGRAMME.strategyId

/**
 * Whether the overview belongs to a period of the programme. This is stricter than `isProgrammePeriod`: the ids have to
 * be numbers, not strings that contain numbers. The tab "我的" uses this, because it compares the `activityId` with that
 * of the page.
 */
export const isTargetContext = (overview?: ZarvicLearningOverview | null): overview is ZarvicLearningOverview =>
  isProgrammePeriod(overview) && isPositiveInteger(overview.activityId) && overview.strategyId === PROGRAMME.strategyId
