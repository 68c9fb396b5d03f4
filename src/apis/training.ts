/**
 * Endpoints for trainings: events on site, with tickets and lodging. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type { ProfessorItem } from './records/assistants'
import type { ElectronicTicketDetail, ElectronicTicketRow } from './records/electronicTickets'
import type { LodgingOffer, LodgingOrder, PlacedLodgingOrder } from './records/lodging'
import type { TrainingCampPage, TrainingTicketDetail, TrainingTicketUserStatus } from './records/training'
import type { TrainingBuyExplain, TrainingOrder, TrainingOrderResult } from './records/trainingOrders'

// Trainings

export const getTrainingCampList = endpoint<TrainingCampPage | null>('/vlmr/web/study/getTrainingCampList')
/** One training, with its prices. */
export const getTrainingTicketDetail = endpoint<TrainingTicketDetail>('/vlmr/web/study/getTrainingTicketDetail')
/** The ticket that the user has bought, and what they can still buy. */
export const getTrainingTicketUserStatus = endpoint<TrainingTicketUserStatus>(
  '/vlmr/web/study/getTrainingTicketUserStatus',
)
/** Whether the user can still buy a ticket. If not, the response's code says why. */
export const buyTicketCheck = endpoint<Envelope>('/vlmr/web/study/buyTicketCheck', { isRes: true })
/** What the sign-up form shows. */
export const getBuyTicketExplain = endpoint<TrainingBuyExplain>('/vlmr/web/study/getBuyTicketExplain')
/** The assistants from whom a buyer can choose, in spite of the name. */
export const getProfessorList = endpoint<ProfessorItem[] | null>('/vlmr/study/practice/getProfessorList')

// Orders

export const trainingGenerateOrder = endpoint<TrainingOrderResult | null>('/vlmr/web/study/v1.0/trainingGenerateOrder')
/** One order. In spite of the name, this may be a paid one, with 1 as its `orderStatus`. */
export const getUnpaidOrder = endpoint<TrainingOrder>('/vlmr/web/study/v1.0/getUnpaidOrder')
/** The order of a ticket that the user has paid. */
export const getMyTicketDetail = endpoint<TrainingOrder>('/vlmr/web/study/v1.0/getMyTicketDetail')
/** Cancels an order. */
export const closeOrder = endpoint('/vlmr/web/study/v1.0/closeOrder')

// Lodging and meals

export const getTrainAccMealConfig = endpoint<LodgingOffer | null>('/vlmr/web/study/4.4.360/accMeal/config')
export const createTrainAccMealOrder = endpoint<PlacedLodgingOrder | null>(
  '/vlmr/web/study/4.4.360/accMeal/order/create',
)
export const getTrainAccMealOrderDetail = endpoint<LodgingOrder>('/vlmr/web/study/4.4.360/accMeal/order/detail')
export const cancelTrainAccMealOrder = endpoint('/vlmr/web/study/4.4.360/accMeal/order/cancel')

// Electronic tickets, for users who repeat a training

/** The trainings that the user can repeat. */
export const electronicTicket = endpoint<{ resultList?: ElectronicTicketRow[] } | null>(
  '/vlmr/growup/v1.0/electronicTicket',
)
export const electronicTicketDetail = endpoint<ElectronicTicketDetail>('/vlmr/growup/v1.0/electronicTicketDetail')
/** Creates the order for such a ticket. The user pays it afterwards, in spite of the name. */
export const payTicket = endpoint<{ id?: number; orderNo: string } | null>('/vlmr/growup/v1.0/payTicket')
/** Cancels the order. */
export const closeTicketOrder = endpoint('/vlmr/growup/v1.0/closeTicketOrder')
/** Applies for a refund. */
export const refundTicket = endpoint('/vlmr/growup/v1.0/refundTicket')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  buyTicketCheck as checkTicketPurchase,
  closeOrder as cancelTrainingOrder,
  electronicTicket as getRepeatableTrainings,
  getBuyTicketExplain as getSignUpForm,
  getProfessorList as getAssistants,
  payTicket as createTicketOrder,
}
