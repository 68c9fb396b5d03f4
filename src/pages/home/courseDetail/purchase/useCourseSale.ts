import { computed } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { useAssistantPopup } from '@/components/pay/useAssistantPopup'
import type { CourseSale } from '@/features/lessons/bottomBarButtons'
import { PLATFORM_WRITER_ID } from '@/features/lessons/courseAccess'
import { getWriterId } from '@/features/lessons/kinds/course'
import type { LessonDetail } from '@/features/lessons/useLessonDetail'
import type { Params } from '@/navigation'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { useCoursePaymentStatus } from './useCoursePaymentStatus'
import { useCoursePurchase } from './useCoursePurchase'

/**
 * The ways in which the user can buy the course or give it to friends. `sale` is for the bottom bar. The page also has
 * to render a `PaySheet` for the `purchase`, and an `AssistantPopup`, which opens after a purchase.
 */
export function useCourseSale(detail: LessonDetail<CourseRecord>) {
  const { purchase, buyCourse, buyColumn } = useCoursePurchase(detail.request)
  const isConfirming = useCoursePaymentStatus(detail.request.data)
  const assistantPopup = useAssistantPopup(detail.reloadAll)
  /** The id of the teacher to whom the course belongs, or `PLATFORM_WRITER_ID`. */
  const getTeacherId = () => getWriterId(detail.getContext())

  function openPageIfLoggedIn(path: string, params: Params) {
    if (requireLoginAndPhoneNumber()) void detail.actions.openPage(path, params)
  }
  const openGiftPage = () => openPageIfLoggedIn('pages/presentation/Presentation', { courseId: detail.id })
  const openMembershipPage = () =>
    openPageIfLoggedIn('pages/home/becomeVip/becomeVip', {
      columnId: detail.request.data.value!.columnId, // The button only appears once the course is loaded.
      courseId: detail.id,
      teacher: getTeacherId(),
    })

  const sale = computed<CourseSale>(() => ({
    isLocked: purchase.isLocked,
    isConfirming: isConfirming.value,
    usesCoins: purchase.usesCoins,
    openGiftPage,
    openMembershipPage,
    buyCourse,
    buyColumn,
  }))

  /** Sells the course to a user who has heard its trial: together with the membership, or with its column. */
  function buyWholeCourse() {
    // The membership includes the platform's own courses. A teacher's course is sold with its column.
    if (getTeacherId() === PLATFORM_WRITER_ID) openMembershipPage()
    else void buyColumn()
  }

  return { sale, purchase, assistantPopup, buyWholeCourse }
}
