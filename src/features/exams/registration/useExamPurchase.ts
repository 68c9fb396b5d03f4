import { examRegistrationDetail } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { QUERY_TYPE, usePurchase, type Product, type PurchaseOptions } from '@/services/purchase'
import type { Amount } from '@/utils/prices'
import { getExamRoute } from '../routes'
import { isRegistered, toExamProduct } from './examStatus'

/** The server finds the payment for an exam by its order number alone. */
const NO_BUSINESS_ID = 0

/**
 * The payment for an exam, whether its order is new or already exists. `createOrder` returns that order. After the
 * payment, the exam's detail page opens.
 */
export function useExamPurchase(getExamId: () => number | string, createOrder: PurchaseOptions['createOrder']) {
  const purchase = usePurchase('exam', {
    getProduct: () => toExamProduct(getExamId()),
    getTarget: () => getExamRoute(getExamId()),
    createOrder,
    refreshOwnership: checkRegistered,
  })
  const openPaySheet = (price: Amount, expiresAt?: number) =>
    purchase.start({ queryType: QUERY_TYPE.EXAM, businessId: NO_BUSINESS_ID, priceInfo: { price }, expiresAt })
  return { purchase, openPaySheet }
}

/** Returns `undefined` if the server can't be asked. */
async function checkRegistered({ id }: Product): Promise<boolean | undefined> {
  try {
    const exam = requireData(await examRegistrationDetail({ certExamId: id }))
    return isRegistered(exam)
  } catch {
    return undefined
  }
}
