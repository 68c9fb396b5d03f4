import { computed, watch } from 'vue'
import { getColumnPayInfo, getUserIntegralPayInfo } from '@/apis/growth'
import { buyRightnow } from '@/apis/member'
import type { CourseRecord } from '@/apis/records/lessons'
import type { PriceInfo } from '@/apis/records/payment'
import { generateOrderNO } from '@/apis/study'
import type { RequestState } from '@/composables'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { columnProduct, courseProduct, hasColumn, hasProduct, VIP_PRODUCT } from '@/features/membership/products'
import { getPromoteIdForOrder } from '@/services/promotion'
import {
  COIN_BUY_TYPE,
  confirmPaymentOf,
  isAwaitingConfirmation,
  QUERY_TYPE,
  usePurchase,
  type Offer,
} from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import { toCents } from '@/utils/prices'

/** Sells a course or its whole column. Nothing can be bought before the course is loaded. */
export function useCoursePurchase(request: RequestState<CourseRecord>) {
  const getCourse = () => request.data.value!

  /** What the user has chosen to buy: the column or only the course. */
  let isColumn = false
  let priceInfo: PriceInfo | undefined

  function getColumnDiscount() {
    const hasDiscount = isColumn && toCents(priceInfo?.columnDiscountsPrice) > 0
    return hasDiscount ? String(priceInfo!.columnDiscountsPrice) : undefined
  }

  const purchase = usePurchase('course', {
    product() {
      const { courseId, courseTitle, columnId, columnName } = getCourse()
      return isColumn ? columnProduct(columnId, columnName) : courseProduct(courseId, courseTitle)
    },
    target() {
      const { courseId, writerId } = getCourse()
      return `/pages/home/courseDetail/CourseDetail?courseId=${courseId}&teacher=${writerId}`
    },
    async createOrder({ integral }) {
      const { courseId, columnId } = getCourse()
      const payFields = { promoteId: getPromoteIdForOrder() || undefined }
      const order = await generateOrderNO({
        articleId: courseId,
        columnId,
        integral,
        buyType: isColumn ? 'COLUMN' : 'SINGLE',
        payWay: 'MONEY',
        columnDiscountsPrice: getColumnDiscount(),
        ...payFields,
      })
      return order && { ...order, payFields }
    },
    payWithCoins() {
      const { courseId, columnId } = getCourse()
      const productFields = isColumn
        ? { buyType: COIN_BUY_TYPE.COLUMN, columnDiscountsPrice: getColumnDiscount() }
        : { articleId: courseId }
      return buyRightnow({ teacId: columnId, integral: 0, ...productFields })
    },
    async checkOwned({ kind }) {
      const course = await request.reload()
      if (!course) return undefined
      const { hasCourse, hasAll } = getCourseAccess(course)
      return kind === 'column' ? hasAll : hasCourse
    },
  })

  async function loadOffer(): Promise<Offer> {
    const { courseId, columnId } = getCourse()
    if (isColumn) {
      priceInfo = await getColumnPayInfo({ columnId })
      return { variant: 'column', queryType: QUERY_TYPE.COLUMN, priceInfo }
    }
    priceInfo = await getUserIntegralPayInfo({ articleId: courseId, columnId })
    return { queryType: QUERY_TYPE.COURSE, priceInfo }
  }

  async function buyCourse({ column = false }: { column?: boolean } = {}) {
    if (!request.data.value || purchase.isLocked || !requireLoginAndPhone()) return
    isColumn = column
    await purchase.start(loadOffer)
  }

  // If the course's record says that the user owns something, an earlier payment for that has succeeded.
  watch(
    request.data,
    (course) => {
      if (!course) return
      const { isPlatformCourse, hasCourse, hasAll } = getCourseAccess(course)
      if (hasCourse) confirmPaymentOf(courseProduct(course.courseId))
      if (hasAll || (isPlatformCourse && hasColumn(course))) confirmPaymentOf(columnProduct(course.columnId))
      if (hasProduct(course, VIP_PRODUCT)) confirmPaymentOf(VIP_PRODUCT)
    },
    { immediate: true },
  )

  /** The user has paid for the course, the column or the membership, but the server doesn't know it yet. */
  const isConfirming = computed(() => {
    const course = request.data.value
    if (!course) return false
    const { hasCourse, hasAll } = getCourseAccess(course)
    const isCourseAwaited = !hasCourse && isAwaitingConfirmation(courseProduct(course.courseId))
    const isRestAwaited = !hasAll && isAwaitingConfirmation(columnProduct(course.columnId), VIP_PRODUCT)
    return isCourseAwaited || isRestAwaited
  })

  return { purchase, buyCourse, isConfirming }
}
