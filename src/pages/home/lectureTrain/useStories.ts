import { computed, onScopeDispose, watch, type Ref } from 'vue'
import type { LecturerItem } from '@/apis/records/campaigns'
import { addClickScore, addPlayAllScore, addPlayScore } from '@/apis/study'
import { onUnload } from '@/navigation'
import { isItemLoading, isCurrentItem, onPlayerEvent, player, playItem } from '@/store/player'
import { undefinedOnError } from '@/utils/wait'

const STORY_TYPE = 13
const MIN_SCORED_SECONDS = 60

/** The contestant's story, as the player knows it. */
export const toPlayerItem = ({ id }: LecturerItem) => ({ type: STORY_TYPE, id, order: 'desc' as const })

/**
 * Returns a function that plays a contestant's story. The contestants score when a user starts their story, when the user has
 * listened for a minute, and when the story has ended.
 */
export function useStories(contestants: Readonly<Ref<LecturerItem[] | undefined>>) {
  const current = computed(() => contestants.value?.find((contestant) => isCurrentItem(toPlayerItem(contestant))))
  /** The ids of the contestants for whom the time was reported since the list was loaded. */
  const reportedIds = new Set<number>()
  watch(contestants, () => reportedIds.clear())

  function reportPlayTime(contestant: LecturerItem) {
    const seconds = Math.floor(player.position)
    if (seconds < MIN_SCORED_SECONDS) return
    reportedIds.add(contestant.id)
    void undefinedOnError(addPlayScore({ ...toScoreFields(contestant), playTime: String(seconds) }))
  }

  onScopeDispose(
    onPlayerEvent(({ type }) => {
      if (type !== 'ended' || !current.value) return
      void undefinedOnError(addPlayAllScore(toScoreFields(current.value), { ignoreToast: true }))
    }),
  )
  onUnload(() => {
    if (current.value && !reportedIds.has(current.value.id)) reportPlayTime(current.value)
  })

  return async function playStory(contestant: LecturerItem) {
    if (!contestant.playAddr || isItemLoading(toPlayerItem(contestant))) return
    const previous = current.value
    // If another story is already loading, the previous one was reported when the user chose that.
    if (previous && previous.id !== contestant.id && !player.pendingItem) {
      reportedIds.delete(previous.id)
      reportPlayTime(previous)
    }
    const hasStarted = await playItem(toPlayerItem(contestant))
    if (hasStarted) void undefinedOnError(addClickScore(toScoreFields(contestant), { ignoreToast: true }))
  }
}

const toScoreFields = ({ id, activityId }: LecturerItem) => ({ activityId, lecturerId: id })
