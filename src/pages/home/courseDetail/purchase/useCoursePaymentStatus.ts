import { computed, watch, type Ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { columnProduct, courseProduct, hasProduct, VIP_PRODUCT } from '@/features/membership/products'
import { markPaymentConfirmed, isProductAwaitingConfirmation } from '@/services/purchase'

/**
 * Returns whether the user has paid for the course, its column or the membership, and the server still has to confirm
 * that. A payment counts as confirmed as soon as the course's record says that the user owns the product.
 */
export function useCoursePaymentStatus(course: Readonly<Ref<CourseRecord | undefined>>) {
  watch(
    course,
    (record) => {
      if (!record) return
      const { hasCourse, hasColumn } = getCourseAccess(record)
      if (hasCourse) markPaymentConfirmed(courseProduct(record.courseId))
      if (hasColumn) markPaymentConfirmed(columnProduct(record.columnId))
      if (hasProduct(record, VIP_PRODUCT)) markPaymentConfirmed(VIP_PRODUCT)
    },
    { immediate: true },
  )

  return computed(() => {
    if (!course.value) return false
    const { courseId, columnId } = course.value
    const { hasCourse, hasNothingLeftToBuy } = getCourseAccess(course.value)
    const isCoursePending = !hasCourse && isProductAwaitingConfirmation(courseProduct(courseId))
    const isColumnOrMembershipPending =
      !hasNothingLeftToBuy && isProductAwaitingConfirmation(columnProduct(columnId), VIP_PRODUCT)
    return isCoursePending || isColumnOrMembershipPending
  })
}
