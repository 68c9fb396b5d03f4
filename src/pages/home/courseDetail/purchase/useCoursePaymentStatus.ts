import { computed, watch, type Ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { columnProduct, courseProduct, hasColumn, hasProduct, VIP_PRODUCT } from '@/features/membership/products'
import { confirmPaymentOf, isAwaitingConfirmation } from '@/services/purchase'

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
      const { isPlatformCourse, hasCourse, hasAll } = getCourseAccess(record)
      const ownsColumn = hasAll || (isPlatformCourse && hasColumn(record))
      if (hasCourse) confirmPaymentOf(courseProduct(record.courseId))
      if (ownsColumn) confirmPaymentOf(columnProduct(record.columnId))
      if (hasProduct(record, VIP_PRODUCT)) confirmPaymentOf(VIP_PRODUCT)
    },
    { immediate: true },
  )

  return computed(() => {
    if (!course.value) return false
    const { courseId, columnId } = course.value
    const { hasCourse, hasAll } = getCourseAccess(course.value)
    const isCourseAwaited = !hasCourse && isAwaitingConfirmation(courseProduct(courseId))
    const isRestAwaited = !hasAll && isAwaitingConfirmation(columnProduct(columnId), VIP_PRODUCT)
    return isCourseAwaited || isRestAwaited
  })
}
