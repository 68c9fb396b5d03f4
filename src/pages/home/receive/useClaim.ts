import { watch } from 'vue'
import { CONTENT_SOURCE } from '@/apis/contentSource'
import { requireData } from '@/apis/http'
import { getCourseDetail, getTeamCourseDetail, givingLesson, teamGivingLesson } from '@/apis/study'
import { useLoadingOverlay, usePageTimeout, useSubmission } from '@/composables'
import { useGift } from '@/features/catalogue/giving/useGift'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { replace, setTitle, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { contentSource } from '@/services/handovers'
import { setPromoteId } from '@/services/promotion'
import { requirePhone } from '@/store/gate'
import { closePlayer } from '@/store/player'
import { isLoggedIn, getUserId } from '@/store/session'

const MESSAGE_READING_MS = 1000

/**
 * Lets the user accept a course that a friend gives away. The friend is the one who has shared the link to this page.
 */
export function useClaim() {
  const page = usePage()
  const { courseId, orderId, promoteId: givingUserId } = page.query
  setPromoteId(givingUserId)
  const runLater = usePageTimeout()
  const showOverlay = useLoadingOverlay()

  const gift = useGift({ givingUserId })
  const { isTeam, detail } = gift
  const openCourse = (params?: Params) => openContent(isTeam ? 'teamCourse' : 'course', courseId, params, replace)

  async function fetchHasCourse(): Promise<boolean> {
    // A toast would cover the message about the gift.
    const options = { ignoreToast: true }
    if (isTeam) return Boolean(requireData(await getTeamCourseDetail({ courseId }, options)).isPower)
    return getCourseAccess(requireData(await getCourseDetail({ courseId }, options))).hasCourse
  }
  /** Users who have accepted the gift before may open the link again to find the course. Returns whether that is so. */
  async function openCourseIfOwned(): Promise<boolean> {
    const isGiver = String(getUserId()) === givingUserId
    if (!isLoggedIn() || isGiver) return false
    const hasCourse = await fetchHasCourse().catch(() => false)
    if (hasCourse) runLater(0, openCourse)
    return hasCourse
  }

  watch(detail, (newDetail) => {
    if (newDetail?.courseBeFree) {
      runLater(0, openCourse)
      return
    }
    setTitle('领取课程', page)
    if (newDetail?.getUnclaimed === 0) void openCourseIfOwned()
  })

  const submitClaim = useSubmission({
    verb: '领取',
    isUnique: true,
    lockAfterSuccess: true,
    send(_: void, signal) {
      const { courseId: pkId, columnId } = detail.value!
      const request = isTeam
        ? teamGivingLesson({ givingUserId, pkId, orderId }, { signal })
        : givingLesson({ columnId, givingUserId, type: 'course', pkId }, { signal })
      return request.finally(showOverlay())
    },
    receiptCheck: { wasReceived: fetchHasCourse },
    async onRejected() {
      // Either the user has accepted the gift before, or somebody else has taken the last place.
      const isOpening = await openCourseIfOwned()
      if (!isOpening) runLater(MESSAGE_READING_MS, gift.claims.reload)
    },
    onSuccess(_, response) {
      const teamResult = response?.data as { isOverdue?: boolean } | null | undefined
      if (isTeam && teamResult?.isOverdue) return gift.endGift('领取链接已过期')
      contentSource.set({ subTypeOfResource: CONTENT_SOURCE.GIFT, pkId: courseId })
      closePlayer() // It may still hold the sample of the course.
      toast('领取成功')
      runLater(MESSAGE_READING_MS, () => openCourse(isTeam ? undefined : { entry: 'receive' }))
    },
  })

  async function claim() {
    if (requirePhone()) await submitClaim()
  }

  return { gift, claim, isClaiming: submitClaim.isRunning }
}
