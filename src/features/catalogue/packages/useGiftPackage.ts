import { ref } from 'vue'
import { RequestError } from '@/apis/http'
import { collectGiftPackage, getGiftPackageList, isReceive } from '@/apis/study'
import { useAction, useRequest, useSubmission, onLogin } from '@/composables'
import { onReturn } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { refreshAndRequirePhone } from '@/services/bindPhone'
import { openContent } from '@/services/content'
import { requireLogin } from '@/store/gate'
import { playItem } from '@/store/player'
import { incrementCount, tenThousand } from '@/utils/numbers'
import { wait } from '@/utils/wait'
import { formatCourseDuration, type GiftPackage } from './giftPackages'

export interface PackageCourse {
  id: number
  title: string
  duration: string
  viewCount: number | string
  isPlayable: boolean
  isLocked: boolean
}
interface PackageState {
  isClaimed: boolean
  /** Empty until the user has claimed the package. */
  courses: PackageCourse[]
}

/** How long the user sees that they have claimed the package. */
const CLAIM_MESSAGE_MS = 1500
const COURSE_LOCKED = '请按照顺序学习课程，完成上节课作业，除了能帮到其他人，还能领到金钥匙，开启下节课的学习哦！'

/** Loads a gift package, and lets the user claim it and study its courses. */
export function useGiftPackage({ giftId, playType, contentKind, isSequential, notPlayableMessage }: GiftPackage) {
  let isClaimed = false

  const request = useRequest(async (): Promise<PackageState> => {
    isClaimed = await fetchIsClaimed()
    if (!isClaimed) return { isClaimed, courses: [] }
    const response = await getGiftPackageList({ giftId })
    const courses = (response?.giftPackagePojoList ?? []).map((course) => ({
      id: course.courseId,
      title: course.courseTitle,
      duration: formatCourseDuration(course.duration),
      viewCount: tenThousand(course.courseReadCounts ?? 0),
      isPlayable: Boolean(course.playAddr),
      isLocked: isSequential && !course.unlock,
    }))
    return { isClaimed, courses }
  })
  onReturn(request.reload)
  onLogin(request.reload)

  async function fetchIsClaimed(): Promise<boolean> {
    try {
      return Boolean(await isReceive({ giftId }))
    } catch (error) {
      // The server may reject this request from guests. Then the latest known state counts.
      const isRejected = error instanceof RequestError && error.code !== undefined
      if (isRejected) return isClaimed
      throw error
    }
  }

  const isJustClaimed = ref(false)
  const submitClaim = useSubmission({
    verb: '领取',
    isUnique: true,
    send: (_: void, signal) => collectGiftPackage({ giftId }, { signal }),
    receiptCheck: { wasReceived: async () => Boolean(await isReceive({ giftId })) },
    onRejected: request.reload,
    async onSuccess() {
      isClaimed = true
      isJustClaimed.value = true
      await wait(CLAIM_MESSAGE_MS)
      isJustClaimed.value = false
      // If the courses can't be loaded, the user must see that error, and not the claim button again.
      request.data.value = undefined
      await request.reload()
    },
  })
  const claim = useAction(async () => {
    if (requireLogin() && (await refreshAndRequirePhone())) await submitClaim()
  })

  function incrementViewCount({ id }: PackageCourse) {
    const courses = request.data.value?.courses ?? []
    request.data.value = {
      isClaimed: true,
      courses: courses.map((course) =>
        course.id === id ? { ...course, viewCount: incrementCount(course.viewCount) } : course,
      ),
    }
  }

  return {
    request,
    claim,
    isJustClaimed,
    playCourse(course: PackageCourse) {
      if (!course.isPlayable) return toast(notPlayableMessage ?? '')
      incrementViewCount(course)
      void playItem({ type: playType, id: course.id, order: 'desc' })
    },
    openCourse(course: PackageCourse) {
      if (course.isLocked) {
        void showDialog({ title: '提示', text: COURSE_LOCKED, confirmText: '知道了' })
        return
      }
      incrementViewCount(course)
      void openContent(contentKind, course.id)
    },
  }
}
