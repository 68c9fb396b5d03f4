import { onScopeDispose, ref, watch } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { usePage } from '@/navigation'
import { closePlayer, isCurrent, onMoment, pause, player } from '@/store/player'
import { recordingAt } from '@/utils/recordings'

const isSample = ({ userBuyStatus, courseBeFree }: CourseRecord) => userBuyStatus === 'MEMBER' && !courseBeFree
/** What the player holds of a lesson that its page last showed as not bought. */
let sample: typeof player.item

/** Somebody who hasn't bought the course hears a sample. When it is over `ended` turns true, and for a member who sees the offer the next lesson waits. `type` is the player's number for this page. */
export function useTrial(course: () => CourseRecord | undefined, type?: number) {
  const page = usePage()
  const ended = ref(false)
  watch([course, () => player.item], ([now, item]) => {
    if (!now) return
    if (!isSample(now)) ended.value = false
    if (!item || !type || !isCurrent({ id: now.courseId, type })) return
    if (isSample(now)) sample = item
    // Bought on another phone: the player still holds the sample, unless the lesson was chosen before this record came.
    else if (sample === item && recordingAt(item.src) !== recordingAt(now.resourceAddress)) closePlayer()
  })
  onScopeDispose(
    onMoment(({ what, item }) => {
      const shown = course()
      if (what !== 'ended' || !shown || !isSample(shown)) return
      if (item.id !== Number(shown.courseId) || item.type !== type) return
      if (page.view.shown) pause()
      ended.value = true
    }),
  )
  return ended
}
