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

/**
 * Sells a course, or the whole column to which the course belongs. Nothing can be bought before the course is loaded.
 *
 * The server has names of its own: a course is an article, a column is `teacId` when the user pays with coins, and the
 * beans (健康豆) that reduce the price are `integral`.
 */
export function useCoursePurchase(courseRequest: RequestState<CourseRecord>) {
  /** Only called after the course is loaded. */
  const getCourse = () => courseRequest.data.value!

  // What the user is buying, and its price. Both are set before the pay sheet opens.
  let isBuyingColumn = false
  let priceInfo: PriceInfo | undefined

  /** Some users get a column at a reduced price. Then the order has to contain the price that they have seen. */
  function getReducedColumnPrice() {
    const reducedPrice = priceInfo?.columnDiscountsPrice
    return isBuyingColumn && toCents(reducedPrice) > 0 ? String(reducedPrice) : undefined
  }

  const purchase = usePurchase('course', {
    getProduct() {
      const { courseId, courseTitle, columnId, columnName } = getCourse()
      return isBuyingColumn ? columnProduct(columnId, columnName) : courseProduct(courseId, courseTitle)
    },
    getTarget() {
      const { courseId, writerId } = getCourse()
      return `/pages/home/courseDetail/CourseDetail?courseId=${courseId}&teacher=${writerId}`
    },
    async createOrder({ beans }) {
      const { courseId, columnId } = getCourse()
      // The server expects the promoter both in the order and in the pay request.
      const payFields = { promoteId: getPromoteIdForOrder() || undefined }
      const order = await generateOrderNO({
        articleId: courseId,
        columnId,
        integral: beans,
        buyType: isBuyingColumn ? 'COLUMN' : 'SINGLE',
        payWay: 'MONEY',
        columnDiscountsPrice: getReducedColumnPrice(),
        ...payFields,
      })
      return order && { ...order, payFields }
    },
    payWithCoins() {
      const { courseId, columnId } = getCourse()
      const productFields = isBuyingColumn
        ? { buyType: COIN_BUY_TYPE.COLUMN, columnDiscountsPrice: getReducedColumnPrice() }
        : { articleId: courseId }
      // Beans only reduce prices in money.
      return buyRightnow({ teacId: columnId, integral: 0, ...productFields })
    },
    // The product may be one that the user paid for earlier, so `isBuyingColumn` doesn't count here.
    async refreshOwnership(product) {
      const course = await courseRequest.reload()
      if (!course) return undefined
      const { hasCourse, hasNothingLeftToBuy } = getCourseAccess(course)
      return product.kind === 'column' ? hasNothingLeftToBuy : hasCourse
    },
  })

  async function loadOffer(): Promise<Offer> {
    const { courseId, columnId } = getCourse()
    if (isBuyingColumn) {
      priceInfo = await getColumnPayInfo({ columnId })
      return { variant: 'column', queryType: QUERY_TYPE.COLUMN, priceInfo }
    }
    priceInfo = await getUserIntegralPayInfo({ articleId: courseId, columnId })
    return { queryType: QUERY_TYPE.COURSE, priceInfo }
  }

  async function startPurchase(product: 'course' | 'column') {
    if (!courseRequest.data.value || purchase.isLocked || !requireLoginAndPhone()) return
    isBuyingColumn = product === 'column'
    await purchase.start(loadOffer)
  }

  return { purchase, buyCourse: () => startPurchase('course'), buyColumn: () => startPurchase('column') }
}
