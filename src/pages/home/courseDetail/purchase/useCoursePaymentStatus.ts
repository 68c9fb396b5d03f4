import { computed, watch, type Ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { columnProduct, courseProduct, hasColumn, hasProduct, VIP_PRODUCT } from '@/features/membership/products'
import { markPaymentConfirmed, isProductAwaitingConfirmation } from '@/services/purchase'

/**
 * Compares the user's earlier payments with the record of the course. Returns whether the server still has to confirm a
 * payment for the course, the column or the membership.
 */
export function useCoursePaymentStatus(course: Readonly<Ref<CourseRecord | undefined>>) {
  // If the record says that the user owns something, the server has confirmed the payment for it.
  watch(
    course,
    (record) => {
      if (!record) return
      const { isPlatformCourse, hasCourse, hasNothingLeftToBuy } = getCourseAccess(record)
      const ownsColumn = hasNothingLeftToBuy || (isPlatformCourse && hasColumn(record))
      if (hasCourse) markPaymentConfirmed(courseProduct(record.courseId))
      if (ownsColumn) markPaymentConfirmed(columnProduct(record.columnId))
      if (hasProduct(record, VIP_PRODUCT)) markPaymentConfirmed(VIP_PRODUCT)
    },
    { immediate: true },
  )

  return computed(() => {
    if (!course.value) return false
    const { courseId, columnId } = course.value
    const { hasCourse, hasNothingLeftToBuy } = getCourseAccess(course.value)
    const isCourseAwaited = !hasCourse && isProductAwaitingConfirmation(courseProduct(courseId))
    const isRestAwaited = !hasNothingLeftToBuy && isProductAwaitingConfirmation(columnProduct(columnId), VIP_PRODUCT)
    return isCourseAwaited || isRestAwaited
  })
}
