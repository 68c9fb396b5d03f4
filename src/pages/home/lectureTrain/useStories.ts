import { computed, onScopeDispose, watch, type Ref } from 'vue'
import type { LecturerItem } from '@/apis/records/campaigns'
import { addClickScore, addPlayAllScore, addPlayScore } from '@/apis/study'
import { onUnload } from '@/navigation'
import { isComing, isCurrent, onMoment, player, playItem } from '@/store/player'

const STORY = 13
const SCORES_FROM_SECONDS = 60
const QUIET = { ignoreToast: true }
const ignore = () => undefined

export const storyOf = ({ id }: LecturerItem) => ({ type: STORY, id, order: 'desc' as const })
const credit = ({ id, activityId }: LecturerItem) => ({ activityId, lecturerId: id })

/** Plays the contestants' stories, and scores a start, a minute of listening and an end. Answers how to start one. */
export function useStories(rows: Readonly<Ref<LecturerItem[] | undefined>>) {
  const current = computed(() => rows.value?.find((row) => isCurrent(storyOf(row))))
  /** Whose listening was reported since the list came. */
  const scored = new Set<number>()
  watch(rows, () => scored.clear())

  function scoreListening(row: LecturerItem) {
    const seconds = Math.floor(player.position)
    if (seconds < SCORES_FROM_SECONDS) return
    scored.add(row.id)
    addPlayScore({ ...credit(row), playTime: String(seconds) }).catch(ignore)
  }

  onScopeDispose(
    onMoment(({ what }) => {
      if (what === 'ended' && current.value) addPlayAllScore(credit(current.value), QUIET).catch(ignore)
    }),
  )
  onUnload(() => {
    if (current.value && !scored.has(current.value.id)) scoreListening(current.value)
  })

  return async function play(row: LecturerItem) {
    if (!row.playAddr || isComing(storyOf(row))) return
    const before = current.value
    // While another story is on its way, this one has been left already.
    if (before && before.id !== row.id && !player.wanted) {
      scored.delete(before.id)
      scoreListening(before)
    }
    if (await playItem(storyOf(row))) addClickScore(credit(row), QUIET).catch(ignore)
  }
}
