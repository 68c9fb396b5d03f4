/**
 * Values that the pages of a purchase store on the phone for each other. "A → B" means that page A stores the value and
 * page B reads it.
 */

import { defineStoredRecord, defineStoredValue } from '@/platform/storedValue'
import type { PayMethod, QueryType } from '../payCodes'

interface OrderToShow {
  orderNo: string
  orderId: number | string
  /** The order number of a course or an electronic ticket. */
  contentOrderNo: string
  method: PayMethod
  queryType: QueryType
  businessId: number | string
  /** With these two the result page finds the ticket for a class. */
  ticketType: number | string
  activityId: number | string
  /** With these two it finds the training for which the user has booked a room and meals. */
  lodgingTicketId: number | string
  lodgingProject: string
}
/** A page that sells something → the page that shows the result of the payment. */
export const orderToShow = defineStoredRecord<OrderToShow>({
  orderNo: 'payOrderNo',
  orderId: 'payOrderId',
  contentOrderNo: 'payCourseOrderId',
  method: 'payType',
  queryType: 'queryType',
  businessId: 'businessId',
  ticketType: 'payOrderType',
  activityId: 'payOrderActivityId',
  lodgingTicketId: 'accMealTicketId',
  lodgingProject: 'accMealProjectKey',
})

/**
 * The payment for a ticket of a training, or for its lodging. The server has to confirm it before the next page opens.
 */
export interface TrainingPayment {
  ticketId: number | string
  orderCode?: string
  /** The kind of product, which the server needs to find the payment. */
  paymentBusinessType?: QueryType
  /** The route to open once the server has confirmed the payment. */
  nextUrl: string
  /** The payment is for the lodging, not for the ticket. */
  lodging?: boolean
  /** There was nothing to pay. */
  free?: boolean
  payType?: PayMethod
}
/**
 * A page that sells tickets or lodging → the result page, which calls `finishTrainingPayment` instead of showing a
 * result.
 */
export const trainingPaymentToFinish = defineStoredValue<TrainingPayment>('trainingPaymentContext')

/**
 * The page that pays with a bank card → the page that opened it. The value doesn't say to which order it belongs, so it
 * is removed before each payment.
 */
export const cardPaymentResult = defineStoredValue<'success' | 'error'>('fastPayStatus')

/**
 * The query of the page that sells a column from a poster, until the column is bought. Earlier versions of the app read
 * it to open the page again after a failed payment. This version only stores it.
 */
export const posterPageQuery = defineStoredValue<object>('newColumnPayObj')

/** The page that sells a team column → the result page, from which the user can try again. */
export const teamColumnToBuy = defineStoredValue<string>('payTeamColumnId')
