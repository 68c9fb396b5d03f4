import { computed, onScopeDispose, watch, type Ref } from 'vue'
import { reportStart, reportEnd, reportListeningTime } from '@/apis/campaigns'
import type { LecturerItem } from '@/apis/records/storytellingContest'
import { onUnload } from '@/navigation'
import { isCurrentItem, isItemLoading, onPlayerEvent, player, playItem } from '@/store/player'
import { undefinedOnError } from '@/utils/wait'
import { toContestantFields, toPlayerItem } from './contestant'

/** Contestants get points for a listener only after this time. */
const MIN_SCORED_SECONDS = 60

/**
 * Returns a function that plays a contestant's story. The app reports to the server for what contestants get points:
 * - A user starts or resumes their story.
 * - A user hears it to the end.
 * - A user listens for at least a minute. This is reported when the user starts another story or closes the page.
 *
 * The app doesn't wait for the responses to these reports.
 */
export function usePlayStory(contestants: Readonly<Ref<LecturerItem[] | undefined>>) {
  const currentContestant = computed(() =>
    contestants.value?.find((contestant) => isCurrentItem(toPlayerItem(contestant))),
  )

  /**
   * The contestants whose listening time was reported when the user last left their story for another one. If the user
   * has returned to such a story when the page closes, its time isn't reported again.
   */
  const reportedIds = new Set<number>()
  watch(contestants, () => reportedIds.clear())

  /** Reports how far the user has come in the story, if that is enough for points. Returns whether it was. */
  function reportPosition(contestant: LecturerItem): boolean {
    const seconds = Math.floor(player.position)
    if (seconds < MIN_SCORED_SECONDS) return false
    void undefinedOnError(reportListeningTime({ ...toContestantFields(contestant), playTime: String(seconds) }))
    return true
  }

  function leaveStory(contestant: LecturerItem) {
    if (reportPosition(contestant)) reportedIds.add(contestant.id)
    else reportedIds.delete(contestant.id)
  }

  async function playStory(contestant: LecturerItem) {
    const item = toPlayerItem(contestant)
    if (!contestant.playAddr || isItemLoading(item)) return

    const previousContestant = currentContestant.value
    // While another story is loading, the previous one is still in the player, but the user has left it already.
    const hasLeftPrevious = player.pendingItem !== undefined
    if (previousContestant && previousContestant.id !== contestant.id && !hasLeftPrevious) {
      leaveStory(previousContestant)
    }

    const hasStarted = await playItem(item)
    if (hasStarted) void undefinedOnError(reportStart(toContestantFields(contestant), { ignoreToast: true }))
  }

  const stopListening = onPlayerEvent(({ type }) => {
    if (type !== 'ended' || !currentContestant.value) return
    void undefinedOnError(reportEnd(toContestantFields(currentContestant.value), { ignoreToast: true }))
  })
  onScopeDispose(stopListening)
  onUnload(() => {
    const contestant = currentContestant.value
    if (contestant && !reportedIds.has(contestant.id)) reportPosition(contestant)
  })

  return playStory
}
