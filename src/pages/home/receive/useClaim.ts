import { watch } from 'vue'
import { claimCourse, claimTeamCourse } from '@/apis/catalogue'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { useLoadingOverlay, usePageTimeout, useSubmission } from '@/composables'
import { useGift } from '@/features/catalogue/giving/useGift'
import { setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { setPromoter } from '@/services/promotion'
import { requirePhone } from '@/store/gate'
import { closePlayer } from '@/store/player'
import { useGiftedCourse } from './useGiftedCourse'

/** After a claim, the user can read the message for this time before the page changes. */
const CLAIM_MESSAGE_MS = 1000

/** Lets the user claim a course that a friend gives away. The friend has shared the link to this page. */
export function useClaim() {
  const page = usePage()
  const { courseId, orderId, promoteId: givingUserId } = page.query
  setPromoter(givingUserId)
  const runLater = usePageTimeout()
  const showOverlay = useLoadingOverlay()

  const gift = useGift(givingUserId)
  const { isTeam: isTeamCourse, detail } = gift
  const { openCourse, checkOwnership, openCourseIfOwned } = useGiftedCourse({ isTeamCourse, givingUserId })

  watch(detail, (newDetail) => {
    if (!newDetail) return
    if (newDetail.courseBeFree) {
      openCourse() // Nobody has to claim a free course.
      return
    }
    setTitle('领取课程', page)
    const { getUnclaimed: remainingCount } = newDetail
    // The user can't claim the course any more, but may have done so before.
    if (remainingCount === 0) void openCourseIfOwned()
  })

  /**
   * Claims the course, and resolves with whether the link has expired. Only the links to courses of a team can expire.
   */
  async function sendClaim(signal: AbortSignal): Promise<boolean> {
    // The page shows the button only after the gift has been loaded.
    const { courseId: pkId, columnId } = detail.value!
    if (!isTeamCourse) {
      await claimCourse({ columnId, givingUserId, type: 'course', pkId }, { signal })
      return false
    }
    // The server reports an expired link in a successful response.
    const { data } = await claimTeamCourse({ givingUserId, pkId, orderId }, { signal })
    return Boolean(data?.isOverdue)
  }

  const submitClaim = useSubmission({
    verb: '领取',
    isSafeToResend: true, // The server rejects users who have the course already.
    lockAfterSuccess: true,
    async send(_: void, signal) {
      const hideOverlay = showOverlay()
      try {
        return await sendClaim(signal)
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: { wasReceived: checkOwnership },
    async onRejected() {
      // The server also rejects users who have claimed the course before.
      const isCourseOpening = await openCourseIfOwned()
      if (isCourseOpening) return
      // Other users may have claimed the last one. The list of claims shows that.
      runLater(CLAIM_MESSAGE_MS, gift.claims.reload)
    },
    onSuccess(_, hasLinkExpired) {
      if (hasLinkExpired) {
        gift.leaveWithMessage('领取链接已过期')
        return
      }
      contentSource.set({ subTypeOfResource: CONTENT_SOURCE.GIFT, pkId: courseId })
      closePlayer() // The player may contain the sample of the course.
      toast('领取成功')
      // The address of an ordinary course says that the user has come from a gift.
      const params = isTeamCourse ? undefined : { entry: 'receive' }
      openCourse({ params, delayMs: CLAIM_MESSAGE_MS })
    },
  })

  return {
    gift,
    isClaiming: submitClaim.isLocked,
    async claim() {
      if (requirePhone()) await submitClaim()
    },
  }
}
