import { computed, onScopeDispose, watch, type Ref } from 'vue'
import { addClickScore, addPlayAllScore, addPlayScore } from '@/apis/campaigns'
import { ITEM_TYPE } from '@/apis/records/player'
import type { LecturerItem } from '@/apis/records/storytellingContest'
import { onUnload } from '@/navigation'
import { isCurrentItem, isItemLoading, onPlayerEvent, player, playItem } from '@/store/player'
import { undefinedOnError } from '@/utils/wait'

/** Contestants get points for a listener only after this time. */
const MIN_SCORED_SECONDS = 60

/** Identifies a contestant's story for the player. */
export const toPlayerItem = ({ id }: LecturerItem) => ({
  type: ITEM_TYPE.CONTEST_STORY,
  id,
  order: 'desc' as const,
})

/**
 * Returns a function that plays a contestant's story. Contestants, whom the server calls lecturers, get points when a
 * user starts their story, hears it to the end, or listens for at least a minute. The app reports the listening time
 * when the user starts another story or closes the page. It doesn't wait for the responses to these reports.
 */
export function usePlayStory(contestants: Readonly<Ref<LecturerItem[] | undefined>>) {
  const currentContestant = computed(() =>
    contestants.value?.find((contestant) => isCurrentItem(toPlayerItem(contestant))),
  )

  /**
   * The ids of contestants whose listening time was reported when the user last left their story for another one. If
   * the user has returned to such a story when the page closes, its time isn't reported again.
   */
  const reportedIds = new Set<number>()
  watch(contestants, () => reportedIds.clear())

  function reportListeningTime(contestant: LecturerItem) {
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
    if (contestant && !reportedIds.has(contestant.id)) reportListeningTime(contestant)
  })

  return async function playStory(contestant: LecturerItem) {
    if (!contestant.playAddr || isItemLoading(toPlayerItem(contestant))) return

    const previousContestant = currentContestant.value
    const isOtherStory = previousContestant?.id !== contestant.id
    // While the player is loading a story, the previous one is still the current item, but its time has been reported.
    const isAlreadyReported = player.pendingItem !== undefined
    if (previousContestant && isOtherStory && !isAlreadyReported) {
      reportedIds.delete(previousContestant.id)
      reportListeningTime(previousContestant)
    }

    const hasStarted = await playItem(toPlayerItem(contestant))
    if (hasStarted) void undefinedOnError(addClickScore(toScoreFields(contestant), { ignoreToast: true }))
  }
}

const toScoreFields = ({ id, activityId }: LecturerItem) => ({ activityId, lecturerId: id })
