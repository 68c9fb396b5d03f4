/** The endpoints for the points that a student of the class programme has earned, and for the rankings by points. */

import { defineEndpoints } from '../core/endpoints'
import { toPageSize } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { getEntries, getPoints, POINT_RULES, type PointType } from '../database/programme/ledger'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireEnrollment } from './access'
import { PASS_SCORE } from './exam'
import { getGroupRanking, getStudentRanking } from './rankings'
import { formatToMinute } from './timeFormats'

/** Tags that the app shows beside some types of points. */
const TAGS: Partial<Record<PointType, string>> = { dailyChampion: '全班第一', exam: '毕业必过' }

const POINT_TYPES = Object.keys(POINT_RULES) as PointType[]
const DEFAULT_PAGE_SIZE = 20

export default defineEndpoints({
  /** The student's points, with one page of the ledger entries that they consist of. */
  zarvicPoints: (call) => {
    const { db, fields } = call
    const { period, student } = requireEnrollment(call)
    const { ledger, requiredPoints } = getStudyRecords(db)

    const entries = getEntries(ledger, student)
    // For the next page, the app sends the id of the last entry that it has received. The first page has no `beforeId`.
    const beforeId = fields.beforeId ? Number(fields.beforeId) : Infinity
    const remainingEntries = entries.filter(({ id }) => id < beforeId).reverse() // The newest comes first.
    const page = remainingEntries.slice(0, toPageSize(fields.pageSize ?? DEFAULT_PAGE_SIZE))

    const ranking = getStudentRanking(db, period)
    return {
      activityId: period.activity.id,
      periodName: period.activity.name,
      myStudentId: student.id,
      points: getPoints(ledger, student),
      threshold: requiredPoints.get(period.activity.id),
      examPassScore: PASS_SCORE,
      total: entries.length,
      rank: ranking.find((row) => row.student === student)?.rank,
      participantCount: ranking.length,
      hasMore: remainingEntries.length > page.length,
      nextCursor: page.at(-1)?.id,
      records: page.map(({ id, type, sourceName, earnedAt, points }) => ({
        id,
        type,
        description: sourceName,
        points,
        title: POINT_RULES[type].title,
        tag: TAGS[type],
        time: formatToMinute(earnedAt),
      })),
      rules: POINT_TYPES.map((type) => ({ type, ...POINT_RULES[type], tag: TAGS[type] })),
    }
  },

  /** The rankings of the students and of their groups. */
  zarvicRanking: (call) => {
    const { db } = call
    const { period, student } = requireEnrollment(call)
    const ranking = getStudentRanking(db, period)
    const ownRow = ranking.find((row) => row.student === student)
    return {
      activityId: period.activity.id,
      myStudentId: student.id,
      myRank: ownRow?.rank,
      // Students without points aren't in the ranking.
      myPoints: ownRow?.points ?? 0,
      participantCount: ranking.length,
      updatedAt: formatChinaTime(db.now()),
      groupsAvailable: true,
      individuals: ranking.map((row) => ({
        id: row.student.id,
        name: row.student.name,
        avatarUrl: row.student.avatar,
        rank: row.rank,
        points: row.points,
      })),
      groups: getGroupRanking(db, period),
    }
  },
})
