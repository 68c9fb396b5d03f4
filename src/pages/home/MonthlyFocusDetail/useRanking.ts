import { reactive } from 'vue'
import { getMainRankList } from '@/apis/lessons'
import type { RankedLesson } from '@/apis/records/rankings'
import { addPlayCounts } from '@/apis/reports'
import { useAction, useRequest } from '@/composables'
import { openContent } from '@/services/content'
import { isCurrentItem, play, playItem } from '@/store/player'
import { incrementCount } from '@/utils/numbers'
import { undefinedOnError } from '@/utils/wait'
import type { Ranking } from './rankings'

/** Loads a ranking, and opens and plays its lessons. */
export function useRanking(ranking: Ranking) {
  const { rankType, contentKind, pageParams, itemType, reportsOpenedLessons, increasesCountOnPlay } = ranking
  const rankingRequest = useRequest(() => getMainRankList({ rankType }))

  /**
   * The study counts of lessons that the user has opened or played here. High counts are texts such as `1.5万`. When the
   * ranking is reloaded, it has new objects, for which there are no entries here. So the server's counts appear again.
   */
  const updatedCounts = reactive(new WeakMap<RankedLesson, number | string>())
  const getStudyCount = (lesson: RankedLesson) => updatedCounts.get(lesson) ?? lesson.readCounts ?? 0
  const incrementStudyCount = (lesson: RankedLesson) => updatedCounts.set(lesson, incrementCount(getStudyCount(lesson)))

  const openLesson = useAction((lesson: RankedLesson) => {
    // The lesson opens immediately, even if this report fails.
    if (reportsOpenedLessons) void undefinedOnError(addPlayCounts({ pkId: lesson.id, type: contentKind }))
    incrementStudyCount(lesson)
    return openContent(contentKind, lesson.id, pageParams)
  })

  /** Starts a lesson, or continues it if the user has paused it. */
  function playLesson(lesson: RankedLesson) {
    if (!itemType) return // The lessons of this ranking have no play button.
    if (increasesCountOnPlay) incrementStudyCount(lesson)
    const item = { type: itemType, id: lesson.id }
    if (isCurrentItem(item)) {
      play()
      return
    }
    // With these ids, the player goes on with the next lesson of the ranking.
    const { resourceIdList } = rankingRequest.data.value ?? {}
    void playItem({ ...item, order: 'asc', resourceIdList })
  }

  return { rankingRequest, getStudyCount, openLesson, playLesson }
}
