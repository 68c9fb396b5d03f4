import { onScopeDispose, ref, watch } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { usePage } from '@/navigation'
import { closePlayer, isCurrentItem, onPlayerEvent, pause, player } from '@/store/player'
import { getRecordingPath } from '@/utils/recordings'

/** Users who haven't bought a course can listen to a sample. */
const isSample = ({ userBuyStatus, courseBeFree }: CourseRecord) => userBuyStatus === 'MEMBER' && !courseBeFree

/** The item in the player, if it was a sample when its course was last loaded. */
let sampleItem: typeof player.item

/**
 * Tells the course page when the user has listened to the sample of the course, so that it can offer the whole course.
 * `playType` is the item type of the page's course in the player.
 */
export function useTrial(getCourse: () => CourseRecord | undefined, playType?: number) {
  const page = usePage()
  const hasEnded = ref(false)

  watch([getCourse, () => player.item], ([course, item]) => {
    if (!course) return
    if (!isSample(course)) hasEnded.value = false
    if (!item || !playType || !isCurrentItem({ id: course.courseId, type: playType })) return
    if (isSample(course)) {
      sampleItem = item
      return
    }
    // The user has bought the course, but the player may still have the sample.
    const hasOldRecording = getRecordingPath(item.src) !== getRecordingPath(course.resourceAddress)
    if (item === sampleItem && hasOldRecording) closePlayer()
  })

  const stopListening = onPlayerEvent(({ type, item }) => {
    const course = getCourse()
    if (type !== 'ended' || !course || !isSample(course)) return
    if (item.id !== Number(course.courseId) || item.type !== playType) return
    // The player must not go on to the next lesson while the user reads the offer.
    if (page.view.isVisible) pause()
    hasEnded.value = true
  })
  onScopeDispose(stopListening)

  return hasEnded
}
