import { onScopeDispose, ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { usePage } from '@/navigation'
import { onMoment, pause } from '@/store/player'

/** Somebody who hasn't bought the course hears a sample. When it is over `ended` turns true, and for a member who sees the offer the next lesson waits. `type` is the player's number for this page. */
export function useTrial(course: () => CourseRecord | undefined, type?: number) {
  const page = usePage()
  const ended = ref(false)
  onScopeDispose(
    onMoment(({ what, item }) => {
      const { courseId, userBuyStatus, courseBeFree } = course() ?? {}
      if (
        what !== 'ended' ||
        item.id !== Number(courseId) ||
        item.type !== type ||
        userBuyStatus !== 'MEMBER' ||
        courseBeFree
      )
        return
      if (page.view.shown) pause()
      ended.value = true
    }),
  )
  return ended
}
