import { watch } from 'vue'
import { givingLesson, teamGivingLesson } from '@/apis/catalogue'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { useLoadingOverlay, usePageTimeout, useSubmission } from '@/composables'
import { useGift } from '@/features/catalogue/giving/useGift'
import { setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { setPromoteId } from '@/services/promotion'
import { requirePhone } from '@/store/gate'
import { closePlayer } from '@/store/player'
import { useGiftedCourse } from './useGiftedCourse'

const MESSAGE_READING_MS = 1000

/** Lets the user claim a course that a friend gives away. The friend has shared the link to this page. */
export function useClaim() {
  const page = usePage()
  const { courseId, orderId, promoteId: givingUserId } = page.query
  setPromoteId(givingUserId)
  const runLater = usePageTimeout()
  const showOverlay = useLoadingOverlay()

  const gift = useGift(givingUserId)
  const { isTeam, detail } = gift
  const { openCourse, fetchHasCourse, openCourseIfOwned } = useGiftedCourse({ isTeam, givingUserId })

  watch(detail, (newDetail) => {
    if (newDetail?.courseBeFree) {
      openCourse()
      return
    }
    setTitle('领取课程', page)
    const areAllClaimed = newDetail?.getUnclaimed === 0
    if (areAllClaimed) void openCourseIfOwned()
  })

  function sendClaim(signal: AbortSignal) {
    const { courseId: pkId, columnId } = detail.value!
    if (isTeam) return teamGivingLesson({ givingUserId, pkId, orderId }, { signal })
    return givingLesson({ columnId, givingUserId, type: 'course', pkId }, { signal })
  }

  const submitClaim = useSubmission({
    verb: '领取',
    isIdempotent: true,
    lockAfterSuccess: true,
    async send(_: void, signal) {
      const hideOverlay = showOverlay()
      try {
        return await sendClaim(signal)
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: { wasReceived: fetchHasCourse },
    async onRejected() {
      // Either the user has claimed the course before, or others have claimed it as often as possible.
      const result = await openCourseIfOwned()
      if (result === 'notOwned') runLater(MESSAGE_READING_MS, gift.claims.reload)
    },
    onSuccess(_, response) {
      // For the course of a team, the server reports an expired link in a successful response.
      const teamResult = response?.data as { isOverdue?: boolean } | null | undefined
      const hasExpired = isTeam && teamResult?.isOverdue
      if (hasExpired) {
        gift.leaveUnavailableGift('领取链接已过期')
        return
      }
      contentSource.set({ subTypeOfResource: CONTENT_SOURCE.GIFT, pkId: courseId })
      closePlayer() // The player may contain the sample of the course.
      toast('领取成功')
      openCourse(isTeam ? undefined : { entry: 'receive' }, MESSAGE_READING_MS)
    },
  })

  return {
    gift,
    isClaiming: submitClaim.isRunning,
    async claim() {
      if (requirePhone()) await submitClaim()
    },
  }
}
