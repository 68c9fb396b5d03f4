import { zarvicRanking } from '@/apis/programme'
import type { ZarvicRankingResponse } from '@/apis/records/achievements'
import type { ItemId } from '@/apis/records/common'
import { displayClassName, displayGroupName, displayScore } from '@/features/programme/display'
import { PERIOD_ACCESS_DENIED, ZarvicError } from '@/features/programme/errors'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'
import { isPositiveInteger, isSameId } from '@/features/programme/values'
import { toList } from '@/utils/lists'

/** A student or a group in the ranking. */
export interface RankingEntry {
  id: ItemId
  rank: number
  name: string
  /** The study points as they are displayed: a dash if the server hasn't sent them. */
  score: string
  avatarUrl?: string
  /** Whether this is the user's own entry. Only for students. */
  isOwn?: boolean
  /** A title for the best groups. */
  award?: string
}

const MAX_STUDENTS = 10

/** Loads the rankings of the students and of the groups in a period. */
export async function loadRanking(activityId: number) {
  const { individuals, groups, groupsAvailable, myStudentId, updatedAt } = await sendValidatedRequest(zarvicRanking, {
    ids: { activityId },
    isValidResponse: (response) => isPositiveInteger(response.myStudentId),
    // Without a student id, the user isn't a student of this period. Any other gap is an error of the server.
    invalidResponseCode: PERIOD_ACCESS_DENIED,
  })
  const isComplete = Array.isArray(individuals) && Array.isArray(groups) && groupsAvailable === true
  if (!isComplete) throw new ZarvicError('ZV_RANKING_INVALID_RESPONSE')
  return {
    updatedAt,
    // `toList` removes empty rows.
    students: toList(individuals)
      .slice(0, MAX_STUDENTS)
      .map((row, index) => toStudentEntry(row, index, myStudentId)),
    groups: toList(groups).map(toGroupEntry),
  }
}

type StudentRow = ZarvicRankingResponse['individuals'][number]
type GroupRow = ZarvicRankingResponse['groups'][number]

const toStudentEntry = (row: StudentRow, index: number, myStudentId: number): RankingEntry => ({
  id: row.id,
  rank: getRank(row, index),
  name: row.name ?? '',
  score: displayScore(row.points),
  avatarUrl: row.avatarUrl,
  isOwn: isSameId(row.id, myStudentId),
})

const toGroupEntry = (row: GroupRow, index: number): RankingEntry => ({
  id: row.id,
  rank: getRank(row, index),
  name: [displayClassName(row.className), displayGroupName(row.name)].filter(Boolean).join('·'),
  score: displayScore(row.points),
  award: getAward(row),
})

/** Returns the server's rank or, if there is none, the position in the list. */
const getRank = ({ rank }: StudentRow | GroupRow, index: number) => (isPositiveInteger(rank) ? rank : index + 1)

const AWARDS: Record<number, string> = { 1: '🏆 领跑小组', 2: '🥈 卓越小组', 3: '🥉 先锋小组' }

/**
 * Returns the title of a good group. Only the server's own `rank` counts: a group without one has no title, whatever
 * its position in the list.
 */
function getAward({ rank, memberCount }: GroupRow): string | undefined {
  if (!rank) return undefined
  const showsMemberCount = rank === 1 && isPositiveInteger(memberCount)
  return showsMemberCount ? `${AWARDS[rank]} · ${memberCount}人同修` : AWARDS[rank]
}

// The platform's name for this function.
export { loadRanking as getZarvicRanking }
