/** Values that the pages of a purchase store on the phone for each other. */

import { defineStoredRecord, defineStoredValue } from '@/platform/storedValue'
import type { PayMethod, QueryType } from '../payCodes'

interface OrderToShow {
  orderNo: string
  orderId: number | string
  /** The order number of content, such as a course, or of an electronic ticket. `CourseCallResult` shows this order. */
  contentOrderNo: string
  method: PayMethod
  queryType: QueryType
  businessId: number | string

  /** The type of the ticket for a class. The result page needs it to find the ticket. */
  ticketType: number | string
  /** The id of the class. The result page needs it to find the ticket. */
  activityId: number | string

  /** The ticket for the training during which the user has booked a room and meals. */
  lodgingTicketId: number | string
  /** The kind of that training: a key of `trainingProjects`. */
  lodgingProject: string
}

/** The order that the user pays for. The selling page stores it for the page that shows the result of the payment. */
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
 * Phones store the record as a whole, so the names of its fields can't change.
 */
export interface TrainingPayment {
  ticketId: number | string
  /** The order's number, which other payments call `orderNo`. */
  orderCode?: string
  /** The kind of product, which other payments call `queryType`. */
  paymentBusinessType?: QueryType
  /** The route to open once the server has confirmed the payment. */
  nextUrl: string
  /** Whether the payment is for the lodging, and not for the ticket. */
  lodging?: boolean
  /** Whether there was nothing to pay. */
  free?: boolean
}

/**
 * The page that sells tickets or lodging stores this for the result page, which then calls `finishTrainingPayment`
 * instead of showing a result.
 */
export const trainingPaymentToFinish = defineStoredValue<TrainingPayment>('trainingPaymentContext')

/**
 * The page for payments with a bank card stores this for the page that opened it. The value doesn't say to which order
 * it belongs, so it is removed before each payment.
 */
export const cardPaymentResult = defineStoredValue<'success' | 'error'>('fastPayStatus')

/**
 * The query of the page that sells a column from a poster, until the column is bought. Older versions of the app use it
 * to open that page again after a failed payment. This version only keeps it up to date, in case a user goes back to
 * one.
 */
export const posterPageQuery = defineStoredValue<object>('newColumnPayObj')

/** The id of the team column that the user pays for. If the payment fails, the result page lets them try again. */
export const teamColumnToBuy = defineStoredValue<string>('payTeamColumnId')
