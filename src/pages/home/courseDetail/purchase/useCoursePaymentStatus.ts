import { computed, watch, type Ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { columnProduct, courseProduct, hasColumn, hasProduct, VIP_PRODUCT } from '@/features/membership/products'
import { confirmPaymentOf, isAwaitingConfirmation } from '@/services/purchase'

/**
 * Compares the user's earlier payments with the course's record. Returns whether the user has paid for the course, the column or
 * the membership, but the server doesn't know it yet.
 */
export function useCoursePaymentStatus(course: Readonly<Ref<CourseRecord | undefined>>) {
  // What the user owns according to the record has been paid for. The app needn't wait for these payments any longer.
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
