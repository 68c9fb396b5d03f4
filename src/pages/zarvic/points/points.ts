import { zarvicPoints } from '@/apis/practice'
import type { PointsResponse } from '@/apis/records/achievements'
import { ZarvicError } from '@/features/programme/errors'
import { isNumericId } from '@/features/programme/values'
import { toList } from '@/utils/lists'
import { clamp } from '@/utils/numbers'

export const INVALID_POINTS = 'ZV_POINTS_RESPONSE_INVALID'

/**
 * Loads the student's points and one page of their records, newest first. `beforeId` is the `nextCursor` of the
 * previous page.
 */
export async function getZarvicPoints(activityId: number, beforeId?: number, pageSize?: number) {
  if (!isNumericId(activityId)) throw new ZarvicError('ZV_REQUEST_INVALID')
  const response = await zarvicPoints({ activityId, beforeId, pageSize })
  if (response?.activityId !== activityId || !isValidResponse(response, beforeId)) {
    throw new ZarvicError(INVALID_POINTS)
  }
  const { rank, participantCount } = response
  const ranking = rank && participantCount ? `本期第 ${rank} 名 / ${participantCount} 人` : ''
  return { ...response, records: toList(response.records), rules: toList(response.rules), ranking }
}
export type ZarvicPointsPage = Awaited<ReturnType<typeof getZarvicPoints>>

function isValidResponse(response: PointsResponse, beforeId = Infinity): boolean {
  const { myStudentId, records, rules, points, hasMore, nextCursor } = response
  if (!isNumericId(myStudentId) || !Array.isArray(records) || !Array.isArray(rules) || typeof points !== 'number')
    return false
  if (hasMore === false) return true
  // A cursor that doesn't decrease would load the same records again and again.
  return hasMore === true && Number.isSafeInteger(nextCursor) && nextCursor! > 0 && nextCursor! < beforeId
}

/** How close the student is to the points needed for the licence. `undefined` if the period has no such limit. */
export function getLicenseProgress({ points, threshold }: Pick<PointsResponse, 'points' | 'threshold'>) {
  const requiredPoints = Number(threshold)
  if (!Number.isFinite(requiredPoints) || requiredPoints < 0) return undefined
  return {
    requiredPoints,
    isReached: points >= requiredPoints,
    percent: requiredPoints ? clamp((points / requiredPoints) * 100, 0, 100) : 100,
  }
}

export const getExamNotice = (passScore?: number) =>
  passScore === undefined
    ? '本期考核合格分待配置。'
    : `完成20道结业题目考核且成绩≥${passScore}分，奖励10积分，每期仅奖励一次。总累计积分包含考核奖励；考试通过且总累计积分≥本期毕业积分门槛后，自动发放Zarvic驾照。`
