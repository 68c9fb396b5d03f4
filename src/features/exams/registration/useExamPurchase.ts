import { examRegistrationDetail } from '@/apis/certificate'
import { required } from '@/apis/http'
import { QUERY_TYPE, usePurchase, type PurchaseOptions } from '@/services/purchase'
import type { Amount } from '@/utils/prices'
import { examAddress, examProduct } from '../places'
import { isRegistered } from './standing'

/** The payment of a registration, for the form and for an order that waits. Every outcome leads back to the exam. */
export function useExamPurchase(examId: () => number | string, order: PurchaseOptions['order']) {
  const purchase = usePurchase('exam', {
    product: () => examProduct(examId()),
    target: () => examAddress(examId()),
    order,
    owned: ({ id }) =>
      examRegistrationDetail({ certExamId: id })
        .then((exam) => isRegistered(required(exam)))
        .catch(() => undefined),
  })
  const offer = (price: Amount, closes?: number) =>
    purchase.offer({ queryType: QUERY_TYPE.EXAM, businessId: 0, info: { price }, closes })
  return { purchase, offer }
}
