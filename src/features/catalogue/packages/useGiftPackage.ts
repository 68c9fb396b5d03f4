import { ref } from 'vue'
import { claimPackage, isPackageClaimed } from '@/apis/catalogue'
import { RequestError } from '@/apis/http'
import { onLogin, useAction, useRequest, useSubmission } from '@/composables'
import { onReturn } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { refreshAndRequirePhone } from '@/services/bindPhone'
import { requireLogin } from '@/store/gate'
import { incrementCount } from '@/utils/numbers'
import { wait } from '@/utils/wait'
import type { GiftPackage } from './giftPackages'
import { loadPackageCourses, type PackageCourse } from './packageCourses'

interface GiftPackageState {
  isClaimed: boolean
  /** Empty until the user has claimed the package. */
  courses: PackageCourse[]
}

/** Loads a gift package, and lets the user claim it. */
export function useGiftPackage(giftPackage: GiftPackage) {
  const { giftId } = giftPackage
  const requestIsClaimed = async () => Boolean(await isPackageClaimed({ giftId }))
  /** What the server has last said about the current user. */
  let lastKnownIsClaimed = false

  const request = useRequest(async (): Promise<GiftPackageState> => {
    const isClaimed = await getIsClaimed()
    return { isClaimed, courses: isClaimed ? await loadPackageCourses(giftPackage) : [] }
  })
  onReturn(request.reload)
  onLogin((isOtherUser) => {
    if (isOtherUser) {
      lastKnownIsClaimed = false // `useRequest` itself reloads the data of another user.
      return
    }
    void request.reload() // The page was opened by a guest, who may have claimed the package earlier.
  })

  /**
   * Asks the server whether the user has claimed the package. If the server rejects the request, as it may if nobody is
   * logged in, the last known answer counts. Guests then see the introduction, and the courses stay on screen after a
   * login has expired.
   */
  async function getIsClaimed(): Promise<boolean> {
    try {
      lastKnownIsClaimed = await requestIsClaimed()
    } catch (error) {
      const isRejected = error instanceof RequestError && error.code !== undefined
      if (!isRejected) throw error
    }
    return lastKnownIsClaimed
  }

  /**
   * True while a message confirms that the user has claimed the package. The package itself is loaded after that, so
   * `request.data` still says that it isn't claimed.
   */
  const isJustClaimed = ref(false)
  const submitClaim = useSubmission({
    verb: '领取',
    isSafeToResend: true, // The server rejects a second claim.
    send: (_: void, signal) => claimPackage({ giftId }, { signal }),
    lostResponseCheck: { wasReceived: requestIsClaimed },
    onRejected: request.reload, // The user may have claimed the package on another phone.
    async onSuccess() {
      lastKnownIsClaimed = true
      isJustClaimed.value = true
      await wait(MESSAGE_READING_MS)
      isJustClaimed.value = false
      // If the courses can't be loaded, the page has to show the error, and not the button for another claim.
      request.reset()
      await request.reload()
    },
  })
  const claim = useAction(async () => {
    if (requireLogin() && (await refreshAndRequirePhone())) await submitClaim()
  })

  return {
    request,
    claim,
    isJustClaimed,
    /** Counts the user's visit to a course on the screen, without waiting for the next response of the server. */
    incrementViewCount(courseId: number) {
      const packageState = request.data.value
      if (!packageState) return
      const courses = packageState.courses.map((course) =>
        course.id === courseId ? { ...course, viewCount: incrementCount(course.viewCount) } : course,
      )
      request.data.value = { ...packageState, courses }
    },
  }
}
