import { getColumnPayInfo, getUserIntegralPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { CourseRecord } from '@/apis/records/lessons'
import type { PriceInfo } from '@/apis/records/payment'
import type { RequestState } from '@/composables'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { columnProduct, courseProduct } from '@/features/membership/products'
import { getPromoteIdForOrder } from '@/services/promotion'
import { COIN_BUY_TYPE, QUERY_TYPE, usePurchase, type Offer } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import { toCents } from '@/utils/prices'

/** Sells a course, or the whole column to which the course belongs. Nothing can be bought before the course is loaded. */
export function useCoursePurchase(request: RequestState<CourseRecord>) {
  /** Only called after the course is loaded. */
  const getCourse = () => request.data.value!

  // `buyCourse` sets these before the callbacks of `usePurchase` run.
  let buysColumn = false
  let priceInfo: PriceInfo | undefined

  /** Returns the reduced price, if there is one. The server compares this price with its own. */
  function getColumnDiscount() {
    const discountPrice = priceInfo?.columnDiscountsPrice
    return buysColumn && toCents(discountPrice) > 0 ? String(discountPrice) : undefined
  }

  const purchase = usePurchase('course', {
    getProduct() {
      const { courseId, courseTitle, columnId, columnName } = getCourse()
      return buysColumn ? columnProduct(columnId, columnName) : courseProduct(courseId, courseTitle)
    },
    getTarget() {
      const { courseId, writerId } = getCourse()
      return `/pages/home/courseDetail/CourseDetail?courseId=${courseId}&teacher=${writerId}`
    },
    async createOrder({ beans: integral }) {
      const { courseId, columnId } = getCourse()
      const payFields = { promoteId: getPromoteIdForOrder() || undefined }
      const order = await generateOrderNO({
        articleId: courseId,
        columnId,
        integral,
        buyType: buysColumn ? 'COLUMN' : 'SINGLE',
        payWay: 'MONEY',
        columnDiscountsPrice: getColumnDiscount(),
        ...payFields,
      })
      return order && { ...order, payFields }
    },
    payWithCoins() {
      const { courseId, columnId } = getCourse()
      const productFields = buysColumn
        ? { buyType: COIN_BUY_TYPE.COLUMN, columnDiscountsPrice: getColumnDiscount() }
        : { articleId: courseId }
      return buyRightnow({ teacId: columnId, integral: 0, ...productFields })
    },
    async refreshOwnership({ kind }) {
      const course = await request.reload()
      if (!course) return undefined
      const { hasCourse, hasNothingLeftToBuy } = getCourseAccess(course)
      return kind === 'column' ? hasNothingLeftToBuy : hasCourse
    },
  })

  async function loadOffer(): Promise<Offer> {
    const { courseId, columnId } = getCourse()
    if (buysColumn) {
      priceInfo = await getColumnPayInfo({ columnId })
      return { variant: 'column', queryType: QUERY_TYPE.COLUMN, priceInfo }
    }
    priceInfo = await getUserIntegralPayInfo({ articleId: courseId, columnId })
    return { queryType: QUERY_TYPE.COURSE, priceInfo }
  }

  /** Opens the pay sheet for the course or, with `column`, for the whole column. */
  async function buyCourse({ column = false } = {}) {
    if (!request.data.value || purchase.isLocked || !requireLoginAndPhone()) return
    buysColumn = column
    await purchase.start(loadOffer)
  }

  return { purchase, buyCourse }
}
