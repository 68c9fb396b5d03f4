import { reactive } from 'vue'
import { getMainRankList } from '@/apis/lessons'
import type { RankedLesson } from '@/apis/records/lessons'
import { addPlayCounts } from '@/apis/reports'
import { useAction, useRequest } from '@/composables'
import { openContent } from '@/services/content'
import { isCurrentItem, play, playItem } from '@/store/player'
import { incrementCount } from '@/utils/numbers'
import type { RankingKind } from './rankings'

/** Loads a ranking, and opens and plays its lessons. */
export function useRanking(kind: RankingKind) {
  const request = useRequest(() => getMainRankList({ rankType: kind.rankType }))

  /** The study counts of lessons that the user has opened or played here, by the lesson's id. */
  const updatedCounts = reactive(new Map<number, number | string>())
  const getStudyCount = ({ id, readCounts = 0 }: RankedLesson) => updatedCounts.get(id) ?? readCounts
  const incrementStudyCount = (lesson: RankedLesson) =>
    updatedCounts.set(lesson.id, incrementCount(getStudyCount(lesson)))

  const openLesson = useAction((lesson: RankedLesson) => {
    if (kind.countsOpenings) addPlayCounts({ pkId: lesson.id, type: kind.contentKind }).catch(() => undefined)
    incrementStudyCount(lesson)
    return openContent(kind.contentKind, lesson.id, kind.params)
  })

  function playFromList(lesson: RankedLesson, itemType: number) {
    if (kind.incrementsCountOnPlay) incrementStudyCount(lesson)
    const item = { type: itemType, id: lesson.id }
    if (isCurrentItem(item)) {
      play()
      return
    }
    // With these ids, the player goes on with the next lesson of the ranking.
    const { resourceIdList } = request.data.value ?? {}
    void playItem({ ...item, order: 'asc', resourceIdList })
  }

  return { request, getStudyCount, openLesson, playFromList }
}
