import { onScopeDispose, ref, watch } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { usePage } from '@/navigation'
import { closePlayer, isCurrentItem, onPlayerEvent, pause, player } from '@/store/player'
import { getRecordingPath } from '@/utils/recordings'

/**
 * Whether the recording of the course is only a trial. The server sends it to users who haven't bought the course.
 * Their status is `MEMBER`, although they aren't members.
 */
const isTrial = ({ userBuyStatus, courseBeFree }: CourseRecord) => userBuyStatus === 'MEMBER' && !courseBeFree

/**
 * The trial in the player, if there is one. Kept outside the composable, because the page may have been closed and
 * opened again when the user has bought the course.
 */
let trialItem: typeof player.item

/**
 * Offers the whole course when the user has listened to the end of the trial. Returns whether the offer is open. The
 * page sets it to false when the user closes the offer. Once the user has bought the course, the player closes if it
 * still has the trial.
 *
 * `itemType` is the type of the page's course in the player.
 */
export function useTrialOffer(getCourse: () => CourseRecord | undefined, itemType?: number) {
  const page = usePage()
  const isOfferOpen = ref(false)

  watch([getCourse, () => player.item], ([course, item]) => {
    if (!course) return
    if (!isTrial(course)) isOfferOpen.value = false

    const isInPlayer = itemType !== undefined && isCurrentItem({ id: course.courseId, type: itemType })
    if (!item || !isInPlayer) return
    if (isTrial(course)) {
      trialItem = item
      return
    }
    const hasWholeRecording = getRecordingPath(item.src) === getRecordingPath(course.resourceAddress)
    if (item === trialItem && !hasWholeRecording) closePlayer()
  })

  const stopListening = onPlayerEvent(({ type, item }) => {
    const course = getCourse()
    if (type !== 'ended' || !course || !isTrial(course)) return
    const isOwnCourse = item.id === Number(course.courseId) && item.type === itemType
    if (!isOwnCourse) return
    // The player must not go on to the next lesson while the user reads the offer.
    if (page.view.isVisible) pause()
    isOfferOpen.value = true
  })
  onScopeDispose(stopListening)

  return isOfferOpen
}
