import { onScopeDispose, ref, watch } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { usePage } from '@/navigation'
import { closePlayer, isCurrentItem, onPlayerEvent, pause, player } from '@/store/player'
import { getRecordingPath } from '@/utils/recordings'

/** Users who haven't bought the course get a sample: the server sends them the URL of the sample instead of the whole recording. */
const isSample = ({ userBuyStatus, courseBeFree }: CourseRecord) => userBuyStatus === 'MEMBER' && !courseBeFree

/**
 * The item in the player, if it is a sample. Kept outside the composable, because the page may have been closed and opened
 * again when the user has bought the course.
 */
let sampleItem: typeof player.item

/**
 * Returns whether the user has just listened to the end of the sample, so that the page can offer the whole course.
 * `itemType` is the type of the page's course in the player.
 */
export function useTrial(getCourse: () => CourseRecord | undefined, itemType?: number) {
  const page = usePage()
  const hasEnded = ref(false)

  watch([getCourse, () => player.item], ([course, item]) => {
    if (!course) return
    if (!isSample(course)) hasEnded.value = false
    if (!item || !itemType || !isCurrentItem({ id: course.courseId, type: itemType })) return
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
    const isOwnItem = item.id === Number(course.courseId) && item.type === itemType
    if (!isOwnItem) return
    // The player must not go on to the next lesson while the user reads the offer.
    if (page.view.isVisible) pause()
    hasEnded.value = true
  })
  onScopeDispose(stopListening)

  return hasEnded
}
