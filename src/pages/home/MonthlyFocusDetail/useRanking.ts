import { reactive } from 'vue'
import { addPlayCounts } from '@/apis/listening'
import type { RankedItem } from '@/apis/records/lessons'
import { getMainRankList } from '@/apis/study'
import { useAction, useRecord } from '@/habits'
import { openContent } from '@/services/content'
import { isCurrent, play, playItem } from '@/store/player'
import { oneMore } from '@/utils/numbers'
import type { RankingKind } from './rankings'

/** The month's most studied items of one kind. The member's own taps show in the counts at once. */
export function useRanking(kind: RankingKind) {
  const record = useRecord(() => getMainRankList({ rankType: kind.rankType }))

  const raised = reactive(new Map<number, number | string>())
  const countOf = ({ id, readCounts = 0 }: RankedItem) => raised.get(id) ?? readCounts
  const raise = (row: RankedItem) => raised.set(row.id, oneMore(countOf(row)))

  const open = useAction((row: RankedItem) => {
    if (kind.reportsOpening) addPlayCounts({ pkId: row.id, type: kind.opens }).catch(() => undefined)
    raise(row)
    return openContent(kind.opens, row.id, kind.more)
  })

  function start(row: RankedItem, type: number) {
    if (kind.countsPlaying) raise(row)
    if (isCurrent({ type, id: row.id })) play()
    else void playItem({ type, id: row.id, order: 'asc', resourceIdList: record.data.value?.resourceIdList })
  }

  return { record, countOf, open, start }
}
