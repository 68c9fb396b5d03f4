import { zarvicPoints } from '@/apis/practice'
import type { PointsAnswer } from '@/apis/records/achievements'
import { ZarvicError } from '@/features/programme/errors'
import { isId } from '@/features/programme/values'
import { listOf } from '@/utils/lists'
import { clamp } from '@/utils/numbers'

export const POINTS_INVALID = 'ZV_POINTS_RESPONSE_INVALID'

function isSound({ myStudentId, records, rules, points, hasMore, nextCursor }: PointsAnswer, beforeId = Infinity) {
  const movesOn = Number.isSafeInteger(nextCursor) && nextCursor! > 0 && nextCursor! < beforeId
  const listed = Array.isArray(records) && Array.isArray(rules)
  return (
    isId(myStudentId) && listed && typeof points === 'number' && (hasMore === false || (hasMore === true && movesOn))
  )
}

/** One page of the ledger, from the cursor towards older records. */
export async function getZarvicPoints(activityId: number, beforeId?: number, pageSize?: number) {
  if (!isId(activityId)) throw new ZarvicError('ZV_REQUEST_INVALID')
  const answer = await zarvicPoints({ activityId, beforeId, pageSize })
  if (answer?.activityId !== activityId || !isSound(answer, beforeId)) throw new ZarvicError(POINTS_INVALID)
  const { rank, participantCount } = answer
  const ranking = rank && participantCount ? `本期第 ${rank} 名 / ${participantCount} 人` : ''
  return { ...answer, records: listOf(answer.records), rules: listOf(answer.rules), ranking }
}
export type ZarvicPointsPage = Awaited<ReturnType<typeof getZarvicPoints>>

/** The way to the licence; nothing while the period has no threshold. */
export function progressOf({ points, threshold }: Pick<PointsAnswer, 'points' | 'threshold'>) {
  const target = Number(threshold)
  if (!Number.isFinite(target) || target < 0) return undefined
  return {
    target,
    reached: points >= target,
    percent: target ? clamp((points / target) * 100, 0, 100) : 100,
  }
}

export const examNotice = (passScore?: number) =>
  passScore === undefined
    ? '本期考核合格分待配置。'
    : `完成20道结业题目考核且成绩≥${passScore}分，奖励10积分，每期仅奖励一次。总累计积分包含考核奖励；考试通过且总累计积分≥本期毕业积分门槛后，自动发放Zarvic驾照。`
