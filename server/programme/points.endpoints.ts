import { defineEndpoints } from '../core/endpoints'
import { toPageSize } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { getEntries, getPoints, POINT_RULES, type PointType } from '../database/programme/ledger'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireStudent } from './access'
import { PASS_SCORE } from './exam'
import { getGroupRanking, getStudentRanking } from './rankings'

/** The points that a student of the class programme has earned, and the rankings by points. */

/** Badges that the app shows beside some entries. */
const TAGS: Partial<Record<PointType, string>> = { dailyChampion: '全班第一', exam: '毕业必过' }

export default defineEndpoints({
  /** The entries come in pages. To get the next page, the app sends the last id that it has received as `beforeId`. */
  zarvicPoints: (call) => {
    const { db, fields } = call
    const { period, student } = requireStudent(call)
    const { ledger, requiredPoints } = getStudyRecords(db)
    const newestEntries = getEntries(ledger, student).reverse()
    const remainingEntries = newestEntries.filter(({ id }) => id < Number(fields.beforeId ?? Infinity))
    const page = remainingEntries.slice(0, toPageSize(fields.pageSize ?? 20))
    const ranking = getStudentRanking(db, period)
    return {
      activityId: period.activity.id,
      periodName: period.activity.name,
      myStudentId: student.id,
      points: getPoints(ledger, student),
      threshold: requiredPoints.get(period.activity.id),
      examPassScore: PASS_SCORE,
      total: newestEntries.length,
      rank: ranking.find((row) => row.student === student)?.rank,
      participantCount: ranking.length,
      hasMore: remainingEntries.length > page.length,
      nextCursor: page.at(-1)?.id,
      records: page.map(({ id, type, description, earnedAt, points }) => ({
        id,
        type,
        description,
        points,
        title: POINT_RULES[type].title,
        tag: TAGS[type],
        time: formatChinaTime(earnedAt).slice(0, 16),
      })),
      rules: Object.entries(POINT_RULES).map(([type, rule]) => ({ type, ...rule, tag: TAGS[type as PointType] })),
    }
  },

  zarvicRanking: (call) => {
    const { db } = call
    const { period, student } = requireStudent(call)
    const ranking = getStudentRanking(db, period)
    const ownRow = ranking.find((row) => row.student === student)
    return {
      activityId: period.activity.id,
      myStudentId: student.id,
      myRank: ownRow?.rank,
      myPoints: ownRow?.points ?? 0,
      participantCount: ranking.length,
      updatedAt: formatChinaTime(db.now()),
      groupsAvailable: true,
      individuals: ranking.map(({ student: { id, name, avatar }, rank, points }) => ({
        id,
        name,
        avatarUrl: avatar,
        rank,
        points,
      })),
      groups: getGroupRanking(db, period),
    }
  },
})
