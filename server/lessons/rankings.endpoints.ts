import { defineEndpoints } from '../core/endpoints'
import { findByKey } from '../core/lists'
import type { LessonKind } from '../database/lessons/lesson'
import { getRankingRows } from '../database/lessons/responseFields'

/** The lessons that most users have studied. */

const KIND_BY_RANK_TYPE: Record<string, LessonKind> = { 1: 'course', 2: 'video', 3: 'audio' }
const MAX_RANKING_LENGTH = 50

/** Returns a string such as `1.2万` from 10,000 on, and the number itself below. */
const formatCount = (count: number) => (count < 10_000 ? count : `${(count / 10_000).toFixed(1)}万`)

export default defineEndpoints({
  getMainRankList: ({ db, fields }) => {
    const kind = findByKey(KIND_BY_RANK_TYPE, fields.rankType)
    const rows = kind ? getRankingRows(db, kind, MAX_RANKING_LENGTH) : []
    return {
      mainRankVOList: rows.map((row) => ({ ...row, readCounts: formatCount(row.readCounts) })),
      resourceIdList: rows.map(({ id }) => id),
    }
  },
})
