import { onScopeDispose, ref } from 'vue'
import type { CourseRecord } from '@/components/detail/record'
import { onMoment } from '@/store/player'

/** Somebody who hasn't bought the course hears a sample. `ended` turns true when it is over. `type` is the player's number for this page. */
export function useTrial(course: () => CourseRecord | undefined, type: number) {
  const ended = ref(false)
  onScopeDispose(onMoment(({ what, item }) => {
    const { courseId, userBuyStatus, courseBeFree } = course() ?? {}
    if (what === 'ended' && item.id === Number(courseId) && item.type === type && userBuyStatus === 'MEMBER' && !courseBeFree) ended.value = true
  }))
  return ended
}
