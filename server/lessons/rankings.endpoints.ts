/** The endpoint for the rankings of the lessons that most users have studied. */

import { defineEndpoints } from '../core/endpoints'
import { findByKey } from '../core/lists'
import type { LessonKind } from '../database/lessons/lesson'
import { getRankingRows } from '../database/lessons/rankings'

/** The keys are the values of the field `rankType` in requests. */
const KIND_BY_RANK_TYPE: Record<string, LessonKind> = { 1: 'course', 2: 'video', 3: 'audio' }
const MAX_RANKING_LENGTH = 50

/** Returns a string such as `1.2万` for 10,000 and more, and smaller numbers unchanged. */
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
