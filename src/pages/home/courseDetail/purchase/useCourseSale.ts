import { computed, type Ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import type { CourseSale } from '@/features/lessons/bottomBarButtons'
import { PLATFORM_WRITER_ID } from '@/features/lessons/courseAccess'
import { getWriterId } from '@/features/lessons/kinds/course'
import type { LessonDetail } from '@/features/lessons/useLessonDetail'
import type { Params } from '@/navigation'
import { requireLoginAndPhone } from '@/store/gate'
import type CoursePurchase from './CoursePurchase.vue'

/**
 * The ways in which the user can buy the course or give it to friends. `purchase` is the page's `CoursePurchase`, which is
 * `null` until the page is mounted.
 */
export function useCourseSale(
  detail: LessonDetail<CourseRecord>,
  purchase: Readonly<Ref<InstanceType<typeof CoursePurchase> | null>>,
) {
  const getTeacher = () => getWriterId(detail.getContext())

  function openPage(path: string, params: Params) {
    if (requireLoginAndPhone()) void detail.actions.openPage(path, params)
  }
  const openGiftPage = () => openPage('pages/presentation/Presentation', { courseId: detail.id })
  const openMembershipPage = () =>
    openPage('pages/home/becomeVip/becomeVip', {
      columnId: detail.request.data.value!.columnId,
      courseId: detail.id,
      teacher: getTeacher(),
    })
  const buyCourse = () => purchase.value?.buyCourse()
  const buyColumn = () => purchase.value?.buyCourse({ column: true })

  const sale = computed<CourseSale>(() => ({
    isLocked: purchase.value?.isLocked,
    isConfirming: purchase.value?.isConfirming,
    usesCoins: purchase.value?.usesCoins,
    openGiftPage,
    openMembershipPage,
    buyCourse,
    buyColumn,
  }))

  /** Offers what includes the whole course: the membership or, for a teacher's course, the column. */
  function openOfferAfterTrial() {
    if (getTeacher() === PLATFORM_WRITER_ID) openMembershipPage()
    else void buyColumn()
  }

  return { sale, openOfferAfterTrial }
}
