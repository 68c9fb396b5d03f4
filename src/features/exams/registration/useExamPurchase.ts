import { examRegistrationDetail } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { QUERY_TYPE, usePurchase, type Product, type PurchaseOptions } from '@/services/purchase'
import type { Amount } from '@/utils/prices'
import { getExamRoute } from '../routes'
import { isRegistered, toExamProduct } from './examStatus'

/** Takes the payment for an exam, for a new order as well as for an unpaid one. Afterwards the exam's detail page opens. */
export function useExamPurchase(getExamId: () => number | string, createOrder: PurchaseOptions['createOrder']) {
  const purchase = usePurchase('exam', {
    product: () => toExamProduct(getExamId()),
    target: () => getExamRoute(getExamId()),
    createOrder,
    checkOwned,
  })
  /** Opens the pay sheet. */
  const startPayment = (price: Amount, expiresAt?: number) =>
    purchase.start({ queryType: QUERY_TYPE.EXAM, businessId: 0, priceInfo: { price }, expiresAt })
  return { purchase, startPayment }
}

async function checkOwned({ id }: Product): Promise<boolean | undefined> {
  try {
    const exam = requireData(await examRegistrationDetail({ certExamId: id }))
    return isRegistered(exam)
  } catch {
    return undefined
  }
}
