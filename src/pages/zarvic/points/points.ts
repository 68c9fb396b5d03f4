/**
 * The study points of a student in a period, which is one run of the class programme. Students need a certain number of
 * points for their license.
 */

import { zarvicPoints } from '@/apis/programme'
import type { ZarvicPointsResponse } from '@/apis/records/achievements'
import { INVALID_REQUEST, ZarvicError } from '@/features/programme/errors'
import { isPositiveInteger } from '@/features/programme/values'
import { toList } from '@/utils/lists'
import { clamp } from '@/utils/numbers'

export const INVALID_POINTS = 'ZV_POINTS_RESPONSE_INVALID'

/**
 * Loads and checks the student's points and one page of the records, with the newest first. For any page except the
 * first, `cursor` is the `nextCursor` of the previous page.
 */
export async function loadPointsPage(activityId: number, cursor?: number, pageSize?: number) {
  if (!isPositiveInteger(activityId)) throw new ZarvicError(INVALID_REQUEST)
  const response = await zarvicPoints({ activityId, beforeId: cursor, pageSize })
  const isValid = response?.activityId === activityId && hasRequiredFields(response) && isCursorValid(response, cursor)
  if (!isValid) throw new ZarvicError(INVALID_POINTS)
  const { rank, participantCount } = response
  return {
    ...response,
    // `toList` removes empty rows.
    records: toList(response.records),
    rules: toList(response.rules),
    rankingText: rank && participantCount ? `本期第 ${rank} 名 / ${participantCount} 人` : '',
  }
}
export type ZarvicPointsPage = Awaited<ReturnType<typeof loadPointsPage>>

const hasRequiredFields = ({ myStudentId, records, rules, points }: ZarvicPointsResponse) =>
  isPositiveInteger(myStudentId) && Array.isArray(records) && Array.isArray(rules) && typeof points === 'number'

/**
 * Checks the cursor for the next page. It has to be smaller than the previous one, because the app would otherwise load
 * the same records again and again.
 */
function isCursorValid({ hasMore, nextCursor }: ZarvicPointsResponse, previousCursor?: number): boolean {
  if (hasMore === false) return true
  if (hasMore !== true || !isPositiveInteger(nextCursor)) return false
  const isFirstPage = previousCursor === undefined
  return isFirstPage || nextCursor < previousCursor
}

/**
 * Returns how close the student is to the license, or `undefined` if the staff haven't set the required number of
 * points yet. They can also set 0.
 */
export function getLicenseProgress({ points, threshold }: Pick<ZarvicPointsResponse, 'points' | 'threshold'>) {
  // A missing threshold becomes NaN. `null` would become 0, but the request layer removes such fields from responses.
  const requiredPoints = Number(threshold)
  if (!Number.isFinite(requiredPoints) || requiredPoints < 0) return undefined
  return {
    requiredPoints,
    isReached: points >= requiredPoints,
    percent: requiredPoints > 0 ? clamp((points / requiredPoints) * 100, 0, 100) : 100,
  }
}

// The platform's name for this function.
export { loadPointsPage as getZarvicPoints }
