import { computed, watch } from 'vue'
import { getColumnPayInfo, getUserIntegralPayInfo } from '@/apis/growth'
import { buyRightnow } from '@/apis/member'
import type { CourseRecord } from '@/apis/records/lessons'
import type { PriceInfo } from '@/apis/records/payment'
import { generateOrderNO } from '@/apis/study'
import { standingOf } from '@/features/lessons/bars'
import { columnProduct, courseProduct, hasColumn, hasProduct, VIP_PRODUCT } from '@/features/membership/products'
import type { RecordState } from '@/habits'
import { promoteIdForOrder } from '@/services/promotion'
import { COIN_WARE, isConfirming, noteOwned, QUERY_TYPE, usePurchase, type Offer } from '@/services/purchase'
import { passGate } from '@/store/gate'
import { toCents } from '@/utils/prices'

/** Buys the course alone or its whole column. Without a record nothing can be bought yet. */
export function useCoursePurchase(record: RecordState<CourseRecord>) {
  const course = () => record.data.value!
  /** What is being bought, from the tap on. */
  let column = false
  let info: PriceInfo | undefined

  const discount = () =>
    column && toCents(info?.columnDiscountsPrice) > 0 ? String(info!.columnDiscountsPrice) : undefined

  const purchase = usePurchase('course', {
    product() {
      const { courseId, courseTitle, columnId, columnName } = course()
      return column ? columnProduct(columnId, columnName) : courseProduct(courseId, courseTitle)
    },
    target: () => `/pages/home/courseDetail/CourseDetail?courseId=${course().courseId}&teacher=${course().writerId}`,
    async order({ integral }) {
      const { courseId, columnId } = course()
      const request = { promoteId: promoteIdForOrder() || undefined }
      const order = await generateOrderNO({
        articleId: courseId,
        columnId,
        integral,
        buyType: column ? 'COLUMN' : 'SINGLE',
        payWay: 'MONEY',
        columnDiscountsPrice: discount(),
        ...request,
      })
      return order && { ...order, request }
    },
    coins() {
      const { courseId, columnId } = course()
      const ware = column ? { buyType: COIN_WARE.COLUMN, columnDiscountsPrice: discount() } : { articleId: courseId }
      return buyRightnow({ teacId: columnId, integral: 0, ...ware })
    },
    async owned({ kind }) {
      const found = await record.reload()
      return found && standingOf(found)[kind === 'column' ? 'hasAll' : 'hasCourse']
    },
  })

  watch(
    record.data,
    (found) => {
      if (!found) return
      const { ofPlatform, hasCourse, hasAll } = standingOf(found)
      if (hasCourse) noteOwned(courseProduct(found.courseId))
      if (hasAll || (ofPlatform && hasColumn(found))) noteOwned(columnProduct(found.columnId))
      if (hasProduct(found, VIP_PRODUCT)) noteOwned(VIP_PRODUCT)
    },
    { immediate: true },
  )

  async function price(): Promise<Offer> {
    const { courseId, columnId } = course()
    if (column) {
      info = await getColumnPayInfo({ columnId })
      return { form: 'column', queryType: QUERY_TYPE.COLUMN, info }
    }
    info = await getUserIntegralPayInfo({ articleId: courseId, columnId })
    return { queryType: QUERY_TYPE.COURSE, info }
  }

  async function buyCourse(what: { column?: boolean } = {}) {
    if (!record.data.value || purchase.locked || !passGate()) return
    column = what.column === true
    await purchase.offer(price)
  }

  /** Paid for, alone or with more, while the server doesn't know yet. */
  const confirming = computed(() => {
    if (!record.data.value) return false
    const { courseId, columnId } = course()
    const { hasCourse, hasAll } = standingOf(course())
    return (
      (!hasCourse && isConfirming(courseProduct(courseId))) ||
      (!hasAll && isConfirming(columnProduct(columnId), VIP_PRODUCT))
    )
  })

  return { purchase, buyCourse, confirming }
}
