import { getColumnPayInfo, getUserIntegralPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { CourseRecord } from '@/apis/records/lessons'
import type { RequestState } from '@/composables'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { getDiscountFields, type DiscountFields } from '@/features/membership/columnDiscount'
import { columnProduct, courseProduct } from '@/features/membership/products'
import { getPromoteIdForOrder } from '@/services/promotion'
import { COIN_BUY_TYPE, QUERY_TYPE, usePurchase, type Offer } from '@/services/purchase'
import { requireLoginAndPhoneNumber } from '@/store/gate'

/**
 * Sells a course, or the whole column to which the course belongs. Nothing can be bought before the course is loaded.
 *
 * The server has names of its own: a course is an article, a column is `teacId` when the user pays with coins, and the
 * beans (健康豆) that reduce the price are `integral`.
 */
export function useCoursePurchase(courseRequest: RequestState<CourseRecord>) {
  /** Returns the course. Only call this after it is loaded. */
  const getCourse = () => courseRequest.data.value!

  /** What the user has tapped last. It can't change while a purchase is running. */
  let selectedProduct: 'course' | 'column' = 'course'
  /** The discount that the pay sheet shows. Only columns have one. */
  let discountFields: DiscountFields = {}

  const purchase = usePurchase('course', {
    getProduct() {
      const { courseId, courseTitle, columnId, columnName } = getCourse()
      return selectedProduct === 'column' ? columnProduct(columnId, columnName) : courseProduct(courseId, courseTitle)
    },
    getPageAfterPayment() {
      const { courseId, writerId } = getCourse()
      return `/pages/home/courseDetail/CourseDetail?courseId=${courseId}&teacher=${writerId}`
    },
    async getOrderToPay({ beans }) {
      const { courseId, columnId } = getCourse()
      const promoterFields = { promoteId: getPromoteIdForOrder() || undefined }
      const order = await generateOrderNO({
        articleId: courseId,
        columnId,
        integral: beans,
        buyType: selectedProduct === 'column' ? 'COLUMN' : 'SINGLE',
        payWay: 'MONEY',
        ...discountFields,
        ...promoterFields,
      })
      // The request that starts the payment has to name the promoter, too. It contains the `payFields`.
      return order && { ...order, payFields: promoterFields }
    },
    payWithCoins() {
      const { courseId, columnId } = getCourse()
      const productFields =
        selectedProduct === 'column' ? { buyType: COIN_BUY_TYPE.COLUMN, ...discountFields } : { articleId: courseId }
      // Beans only reduce prices in money.
      return buyRightnow({ teacId: columnId, integral: 0, ...productFields })
    },
    // The product may be an earlier purchase whose payment was only confirmed now, and not the `selectedProduct`.
    async refreshOwnership(product) {
      const course = await courseRequest.reload()
      if (!course) return undefined
      const { hasCourse, hasColumn } = getCourseAccess(course)
      return product.kind === 'column' ? hasColumn : hasCourse
    },
  })

  async function loadOffer(): Promise<Offer> {
    const { courseId, columnId } = getCourse()
    if (selectedProduct === 'column') {
      const priceInfo = await getColumnPayInfo({ columnId })
      discountFields = getDiscountFields(priceInfo)
      return { variant: 'column', queryType: QUERY_TYPE.COLUMN, priceInfo }
    }
    const priceInfo = await getUserIntegralPayInfo({ articleId: courseId, columnId })
    discountFields = {}
    return { variant: 'general', queryType: QUERY_TYPE.COURSE, priceInfo }
  }

  /** Loads the price, and opens the pay sheet. */
  async function startPurchase(product: 'course' | 'column') {
    if (!courseRequest.data.value || purchase.isLocked || !requireLoginAndPhoneNumber()) return
    selectedProduct = product
    await purchase.start(loadOffer)
  }

  return { purchase, buyCourse: () => startPurchase('course'), buyColumn: () => startPurchase('column') }
}
