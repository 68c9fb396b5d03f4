import { reactive } from 'vue'
import { addPlayCounts } from '@/apis/listening'
import type { RankedItem } from '@/apis/records/lessons'
import { getMainRankList } from '@/apis/study'
import { useAction, useRequest } from '@/composables'
import { openContent } from '@/services/content'
import { isCurrentItem, play, playItem } from '@/store/player'
import { incrementCount } from '@/utils/numbers'
import type { RankingKind } from './rankings'

/** Loads the month's most popular items of one kind, and opens and plays them. */
export function useRanking(kind: RankingKind) {
  const request = useRequest(() => getMainRankList({ rankType: kind.rankType }))

  /** Study counts that include the user's own taps, by the item's id. */
  const updatedCounts = reactive(new Map<number, number | string>())
  const getStudyCount = ({ id, readCounts = 0 }: RankedItem) => updatedCounts.get(id) ?? readCounts
  const incrementStudyCount = (item: RankedItem) => updatedCounts.set(item.id, incrementCount(getStudyCount(item)))

  const openItem = useAction((item: RankedItem) => {
    if (kind.countsOpenings) addPlayCounts({ pkId: item.id, type: kind.contentKind }).catch(() => undefined)
    incrementStudyCount(item)
    return openContent(kind.contentKind, item.id, kind.params)
  })

  function playFromList(item: RankedItem, playType: number) {
    if (kind.incrementsCountOnPlay) incrementStudyCount(item)
    if (isCurrentItem({ type: playType, id: item.id })) {
      play()
      return
    }
    const { resourceIdList } = request.data.value ?? {}
    void playItem({ type: playType, id: item.id, order: 'asc', resourceIdList })
  }

  return { request, getStudyCount, openItem, playFromList }
}
