import { onScopeDispose, ref, watch } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { usePage } from '@/navigation'
import { closePlayer, isCurrent, onMoment, pause } from '@/store/player'

const isSample = ({ userBuyStatus, courseBeFree }: CourseRecord) => userBuyStatus === 'MEMBER' && !courseBeFree
/** Lessons whose sample may be in the player. */
const samples = new Set<number>()

/** Somebody who hasn't bought the course hears a sample. When it is over `ended` turns true, and for a member who sees the offer the next lesson waits. `type` is the player's number for this page. */
export function useTrial(course: () => CourseRecord | undefined, type?: number) {
  const page = usePage()
  const ended = ref(false)
  watch(course, (now) => {
    if (!now) return
    const id = Number(now.courseId)
    if (isSample(now)) return void samples.add(id)
    // Bought on another phone: what the player holds is still the sample.
    if (samples.delete(id) && type && isCurrent({ id, type })) closePlayer()
    ended.value = false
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
