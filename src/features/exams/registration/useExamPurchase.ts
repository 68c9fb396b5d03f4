import { examRegistrationDetail } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { QUERY_TYPE, usePurchase, type Product, type PurchaseOptions } from '@/services/purchase'
import type { Amount } from '@/utils/prices'
import { getExamRoute } from '../routes'
import { isRegistered } from './examStatus'

/** The server finds the payment for an exam by its order number alone. */
const NO_BUSINESS_ID = 0

interface ExamPurchaseOptions extends Pick<PurchaseOptions, 'onSheetCanceled'> {
  getExamId(): number | string
  /** Creates the order, or returns the existing one. Runs when the user confirms the payment. */
  getOrderToPay: PurchaseOptions['getOrderToPay']
}

export const createExamProduct = (id: number | string): Product => ({ kind: 'exam', id, name: '考试报名' })

/** The payment for an exam. Afterwards, the exam's detail page opens. */
export function useExamPurchase({ getExamId, getOrderToPay, onSheetCanceled }: ExamPurchaseOptions) {
  const purchase = usePurchase('exam', {
    getProduct: () => createExamProduct(getExamId()),
    getPageAfterPayment: () => getExamRoute(getExamId()),
    getOrderToPay: getOrderToPay,
    refreshOwnership: fetchIsRegistered,
    onSheetCanceled,
  })
  /** Opens the pay sheet. `expiresAt` is missing for an order that doesn't exist yet. */
  const openPaySheet = ({ price, expiresAt }: { price: Amount; expiresAt?: number }) =>
    purchase.start({ queryType: QUERY_TYPE.EXAM, businessId: NO_BUSINESS_ID, priceInfo: { price }, expiresAt })
  return { purchase, openPaySheet }
}

/**
 * Finds out whether the user is registered. Resolves with `undefined` if the request fails, because the result is then
 * unknown. `false` doesn't mean that the payment has failed: an exam with several items stays open until the user has
 * bought all of them. So the app then asks the server for the payment itself.
 */
async function fetchIsRegistered({ id }: Product): Promise<boolean | undefined> {
  try {
    const exam = requireData(await examRegistrationDetail({ certExamId: id }))
    return isRegistered(exam)
  } catch {
    return undefined
  }
}
