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

const CLAIM_MESSAGE_MS = 1500

/** Loads a gift package, and lets the user claim it. */
export function useGiftPackage(gift: GiftPackage) {
  const { giftId } = gift
  /** What the server has said last. This still counts if the server rejects the next request. */
  let isClaimed = false

  const request = useRequest(async (): Promise<GiftPackageState> => {
    isClaimed = await fetchIsClaimed()
    if (!isClaimed) return { isClaimed, courses: [] }
    return { isClaimed, courses: await loadPackageCourses(gift) }
  })
  onReturn(request.reload)
  onLogin(request.reload)

  async function fetchIsClaimed(): Promise<boolean> {
    try {
      return Boolean(await isReceive({ giftId }))
    } catch (error) {
      // The server may reject this request if nobody is logged in.
      const isRejected = error instanceof RequestError && error.code !== undefined
      if (isRejected) return isClaimed
      throw error
    }
  }

  /** True while a message confirms that the user has claimed the package. After that, the courses are shown. */
  const isJustClaimed = ref(false)
  const submitClaim = useSubmission({
    verb: '领取',
    isIdempotent: true,
    send: (_: void, signal) => collectGiftPackage({ giftId }, { signal }),
    lostResponseCheck: { wasReceived: async () => Boolean(await isReceive({ giftId })) },
    onRejected: request.reload,
    async onSuccess() {
      isClaimed = true
      isJustClaimed.value = true
      await wait(CLAIM_MESSAGE_MS)
      isJustClaimed.value = false
      // If the courses can't be loaded, the user has to see that error instead of the claim button.
      request.data.value = undefined
      await request.reload()
    },
  })
  const claim = useAction(async () => {
    if (requireLogin() && (await refreshAndRequirePhone())) await submitClaim()
  })

  return { request, claim, isJustClaimed }
}
