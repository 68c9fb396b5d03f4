import { computed, onScopeDispose, watch, type Ref } from 'vue'
import { addClickScore, addPlayAllScore, addPlayScore } from '@/apis/campaigns'
import type { LecturerItem } from '@/apis/records/storytellingContest'
import { ITEM_TYPE } from '@/apis/records/player'
import { onUnload } from '@/navigation'
import { isCurrentItem, isItemLoading, onPlayerEvent, player, playItem } from '@/store/player'
import { undefinedOnError } from '@/utils/wait'

/** Contestants get points for a listener only after this time. */
const MIN_SCORED_SECONDS = 60

/** Identifies a contestant's story for the player. */
export const toPlayerItem = ({ id }: LecturerItem) => ({
  type: ITEM_TYPE.LECTURE_STORY,
  id,
  order: 'desc' as const,
})

/**
 * Returns a function that plays a contestant's story. Contestants get points when a user starts their story, when the
 * user has listened for a minute, and when the story has ended. The app doesn't wait for the responses to these
 * reports, and ignores their errors.
 */
export function useStories(contestants: Readonly<Ref<LecturerItem[] | undefined>>) {
  const currentContestant = computed(() =>
    contestants.value?.find((contestant) => isCurrentItem(toPlayerItem(contestant))),
  )
  /** The ids of the contestants whose playing time was reported since the list was loaded. */
  const reportedIds = new Set<number>()
  watch(contestants, () => reportedIds.clear())

  function reportPlayTime(contestant: LecturerItem) {
    const seconds = Math.floor(player.position)
    if (seconds < MIN_SCORED_SECONDS) return
    reportedIds.add(contestant.id)
    void undefinedOnError(addPlayScore({ ...toScoreFields(contestant), playTime: String(seconds) }))
  }

  const stopListening = onPlayerEvent(({ type }) => {
    if (type !== 'ended' || !currentContestant.value) return
    void undefinedOnError(addPlayAllScore(toScoreFields(currentContestant.value), { ignoreToast: true }))
  })
  onScopeDispose(stopListening)
  onUnload(() => {
    const contestant = currentContestant.value
    if (contestant && !reportedIds.has(contestant.id)) reportPlayTime(contestant)
  })

  return async function playStory(contestant: LecturerItem) {
    if (!contestant.playAddr || isItemLoading(toPlayerItem(contestant))) return
    const previous = currentContestant.value
    // If the player is still loading another story, the time of the previous one was reported when the user started
    // that story.
    const isTimeUnreported = previous !== undefined && previous.id !== contestant.id && !player.pendingItem
    if (isTimeUnreported) {
      reportedIds.delete(previous.id)
      reportPlayTime(previous)
    }
    const hasStarted = await playItem(toPlayerItem(contestant))
    if (hasStarted) void undefinedOnError(addClickScore(toScoreFields(contestant), { ignoreToast: true }))
  }
}

const toScoreFields = ({ id, activityId }: LecturerItem) => ({ activityId, lecturerId: id })
