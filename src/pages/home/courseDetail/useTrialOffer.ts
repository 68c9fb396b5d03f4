import { onScopeDispose, readonly, ref, watch } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { usePage } from '@/navigation'
import { closePlayer, isCurrentItem, onPlayerEvent, pause, player } from '@/store/player'
import { getRecordingPath } from '@/utils/recordings'

/**
 * Whether the recording of the course is only a trial. The server sends it to users who haven't bought the course.
 * Their status is `MEMBER`, which has nothing to do with the membership.
 */
const isTrial = ({ userBuyStatus, courseBeFree }: CourseRecord) => userBuyStatus === 'MEMBER' && !courseBeFree

/**
 * The trial in the player, if there is one. Kept outside the composable, because the page may have been closed and
 * opened again when the user has bought the course.
 */
let trialItem: typeof player.item

/**
 * Offers the whole course when the user has listened to the end of the trial. Once the user has bought the course, the
 * player closes if it still has the trial. `itemType` is the type of the page's course in the player.
 */
export function useTrialOffer(getCourse: () => CourseRecord | undefined, itemType: number) {
  const page = usePage()
  const isOfferOpen = ref(false)
  const closeOffer = () => {
    isOfferOpen.value = false
  }
  const isInPlayer = ({ courseId }: CourseRecord) => isCurrentItem({ id: courseId, type: itemType })

  watch(getCourse, (course) => {
    const hasWholeCourse = course && !isTrial(course)
    if (hasWholeCourse) closeOffer()
  })

  watch([getCourse, () => player.item], ([course, item]) => {
    if (!course || !item || !isInPlayer(course)) return
    if (isTrial(course)) {
      trialItem = item
      return
    }
    // URLs of recordings expire. If the player has fetched a new one since the purchase, the item that began as the
    // trial now has the whole recording.
    const hasWholeRecording = getRecordingPath(item.src) === getRecordingPath(course.resourceAddress)
    if (item === trialItem && !hasWholeRecording) closePlayer()
  })

  const stopListening = onPlayerEvent(({ type }) => {
    const course = getCourse()
    const hasTrialEnded = type === 'ended' && course && isTrial(course) && isInPlayer(course)
    if (!hasTrialEnded) return
    isOfferOpen.value = true
    // The player must not go on to the next lesson while the user reads the offer. If another page covers this one, the
    // player goes on, and the offer waits for the user's return.
    if (page.view.isVisible) pause()
  })
  onScopeDispose(stopListening)

  return { isOfferOpen: readonly(isOfferOpen), closeOffer }
}
