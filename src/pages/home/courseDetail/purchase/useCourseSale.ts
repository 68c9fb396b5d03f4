import { computed, type Ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import type { CourseSale } from '@/features/lessons/bottomBarButtons'
import { PLATFORM_WRITER_ID } from '@/features/lessons/courseAccess'
import { getWriterId } from '@/features/lessons/kinds/course'
import type { LessonDetail } from '@/features/lessons/useLessonDetail'
import type { Params } from '@/navigation'
import { requireLoginAndPhone } from '@/store/gate'
import type CoursePurchase from './CoursePurchase.vue'

/** The page's `CoursePurchase`. It is `null` until the page is mounted. */
type PurchaseRef = Readonly<Ref<InstanceType<typeof CoursePurchase> | null>>

/** The ways in which the user can buy the course or give it to friends. */
export function useCourseSale(detail: LessonDetail<CourseRecord>, purchase: PurchaseRef) {
  const getTeacherId = () => getWriterId(detail.getContext())

  function openPageIfLoggedIn(path: string, params: Params) {
    if (requireLoginAndPhone()) void detail.actions.openPage(path, params)
  }
  const openGiftPage = () => openPageIfLoggedIn('pages/presentation/Presentation', { courseId: detail.id })
  const openMembershipPage = () =>
    openPageIfLoggedIn('pages/home/becomeVip/becomeVip', {
      columnId: detail.request.data.value!.columnId, // The button only appears once the course is loaded.
      courseId: detail.id,
      teacher: getTeacherId(),
    })
  const buyCourse = () => purchase.value?.buyCourse()
  const buyColumn = () => purchase.value?.buyColumn()

  const sale = computed<CourseSale>(() => ({
    isLocked: purchase.value?.isLocked,
    isConfirming: purchase.value?.isConfirming,
    usesCoins: purchase.value?.usesCoins,
    openGiftPage,
    openMembershipPage,
    buyCourse,
    buyColumn,
  }))

  function startPurchaseAfterTrial() {
    // The membership includes the platform's own courses. A teacher's course is sold with its column.
    if (getTeacherId() === PLATFORM_WRITER_ID) openMembershipPage()
    else void buyColumn()
  }

  return { sale, startPurchaseAfterTrial }
}
