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
  const request = useRequest(() => getMainRankList({ rankType }))

  /**
   * The study counts of lessons that the user has opened or played here, by the lesson's id. High counts are texts such
   * as `1.5万`.
   */
  const updatedCounts = reactive(new Map<number, number | string>())
  const getStudyCount = ({ id, readCounts = 0 }: RankedLesson) => updatedCounts.get(id) ?? readCounts
  const incrementStudyCount = (lesson: RankedLesson) =>
    updatedCounts.set(lesson.id, incrementCount(getStudyCount(lesson)))

  const openLesson = useAction((lesson: RankedLesson) => {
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
    const { resourceIdList } = request.data.value ?? {}
    void playItem({ ...item, order: 'asc', resourceIdList })
  }

  return { request, getStudyCount, openLesson, playLesson }
}
