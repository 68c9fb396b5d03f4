import { MESSAGE_READING_MS } from '@/platform/feedback'
import { ref } from 'vue'
import { collectGiftPackage, isReceive } from '@/apis/catalogue'
import { RequestError } from '@/apis/http'
import { useAction, useRequest, useSubmission, onLogin } from '@/composables'
import { onReturn } from '@/navigation'
import { refreshAndRequirePhone } from '@/services/bindPhone'
import { requireLogin } from '@/store/gate'
import { wait } from '@/utils/wait'
import type { GiftPackage } from './giftPackages'
import { loadPackageCourses, type PackageCourse } from './packageCourses'

export interface GiftPackageState {
  isClaimed: boolean
  /** Empty until the user has claimed the package. */
  courses: PackageCourse[]
}

/** Loads a gift package, and lets the user claim it. */
export function useGiftPackage(gift: GiftPackage) {
  const { giftId } = gift
  const requestIsClaimed = async () => Boolean(await isReceive({ giftId }))
  /** The server's latest answer. It still counts if the server rejects a later request. */
  let lastKnownIsClaimed = false

  const request = useRequest(async (): Promise<GiftPackageState> => {
    const isClaimed = await fetchIsClaimed()
    return { isClaimed, courses: isClaimed ? await loadPackageCourses(gift) : [] }
  })
  onReturn(request.reload)
  onLogin(request.reload)

  async function fetchIsClaimed(): Promise<boolean> {
    try {
      lastKnownIsClaimed = await requestIsClaimed()
    } catch (error) {
      // Only rejections have a code. The server may reject this request if nobody is logged in. A guest then sees the
      // description of the package, and a user whose login has expired still sees the courses.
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
    isIdempotent: true,
    send: (_: void, signal) => collectGiftPackage({ giftId }, { signal }),
    lostResponseCheck: { wasReceived: requestIsClaimed },
    onRejected: request.reload,
    async onSuccess() {
      lastKnownIsClaimed = true
      isJustClaimed.value = true
      await wait(MESSAGE_READING_MS)
      isJustClaimed.value = false
      // Without this, the page would show the claim button again if the courses can't be loaded.
      request.data.value = undefined
      await request.reload()
    },
  })
  const claim = useAction(async () => {
    if (requireLogin() && (await refreshAndRequirePhone())) await submitClaim()
  })

  return { request, claim, isJustClaimed }
}
