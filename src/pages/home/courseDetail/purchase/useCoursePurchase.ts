import { getColumnPayInfo, getUserIntegralPayInfo } from '@/apis/growth'
import { buyRightnow } from '@/apis/member'
import type { PriceInfo } from '@/apis/records/payment'
import { generateOrderNO } from '@/apis/study'
import { useAction } from '@/habits'
import { promoteIdForOrder } from '@/services/promotion'
import { sellsForCoins, usePurchase } from '@/services/purchase'
import { passGate } from '@/store/gate'
import { toCents } from '@/utils/prices'

/** What the purchase has to know of a course. */
export interface CourseForSale {
  courseId: number | string
  columnId: number | string
  /** 1 for the platform's own columns, which membership opens. */
  writerId: number | string
}

/** By these the server is asked how a column and a single course may be paid. */
const COLUMN = 13
const SINGLE = 14

/** Buys the course alone or its whole column. Without a record nothing can be bought yet. */
export function useCoursePurchase(course: () => CourseForSale | undefined) {
  /** What is being bought, from the tap on. */
  let column = false
  let info: PriceInfo | undefined

  const discount = () =>
    column && toCents(info?.columnDiscountsPrice) > 0 ? String(info!.columnDiscountsPrice) : undefined
  const promoter = () => ({ promoteId: promoteIdForOrder() || undefined })

  const purchase = usePurchase('course', {
    target: () => `/pages/home/courseDetail/CourseDetail?courseId=${course()!.courseId}&teacher=${course()!.writerId}`,
    async order({ integral }) {
      const { courseId, columnId } = course()!
      const order = await generateOrderNO({
        articleId: courseId,
        columnId,
        integral,
        buyType: column ? 'COLUMN' : 'SINGLE',
        payWay: 'MONEY',
        columnDiscountsPrice: discount(),
        ...promoter(),
      })
      return { orderNo: '', ...order, request: promoter() }
    },
  })

  const buyCourse = useAction(async (what: { column?: boolean } = {}) => {
    const one = course()
    if (!one || purchase.locked || !passGate()) return
    const { courseId, columnId } = one
    column = what.column === true
    if (sellsForCoins()) {
      return purchase.payWithCoins(() =>
        buyRightnow({ teacId: columnId, integral: 0, ...(column ? { buyType: 0 } : { articleId: courseId }) }),
      )
    }
    info = await (column ? getColumnPayInfo({ columnId }) : getUserIntegralPayInfo({ articleId: courseId, columnId }))
    purchase.offer({ form: column ? 'column' : 'general', queryType: column ? COLUMN : SINGLE, info })
  })

  return { purchase, buyCourse }
}
