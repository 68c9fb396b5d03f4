/** Endpoints for trainings: tickets, and lodging. */

import { endpoint } from './endpoint'
import type {
  AccMealConfig,
  ElectronicTicketDetail,
  ElectronicTicketRow,
  LodgingOrder,
  PlacedLodgingOrder,
  ProfessorItem,
  TrainingBuyExplain,
  TrainingCampPage,
  TrainingOrder,
  TrainingOrderResult,
  TrainingTicketDetail,
  TrainingTicketUserStatus,
} from './records/training'

export const closeOrder = endpoint('/vlmr/web/study/v1.0/closeOrder')

export const electronicTicket = endpoint<{ resultList?: ElectronicTicketRow[] } | null>(
  '/vlmr/growup/v1.0/electronicTicket',
)
export const electronicTicketDetail = endpoint<ElectronicTicketDetail>('/vlmr/growup/v1.0/electronicTicketDetail')
export const payTicket = endpoint<{ id?: number; orderNo: string } | null>('/vlmr/growup/v1.0/payTicket')
export const refundTicket = endpoint('/vlmr/growup/v1.0/refundTicket')
export const closeTicketOrder = endpoint('/vlmr/growup/v1.0/closeTicketOrder')

export const getTrainAccMealConfig = endpoint<AccMealConfig | null>('/vlmr/web/study/4.4.360/accMeal/config')
export const createTrainAccMealOrder = endpoint<PlacedLodgingOrder | null>(
  '/vlmr/web/study/4.4.360/accMeal/order/create',
)
export const getTrainAccMealOrderDetail = endpoint<LodgingOrder>('/vlmr/web/study/4.4.360/accMeal/order/detail')
export const cancelTrainAccMealOrder = endpoint('/vlmr/web/study/4.4.360/accMeal/order/cancel')

export const getMyTicketDetail = endpoint<TrainingOrder>('/vlmr/web/study/v1.0/getMyTicketDetail')
export const trainingGenerateOrder = endpoint<TrainingOrderResult | null>('/vlmr/web/study/v1.0/trainingGenerateOrder')
export const getUnpaidOrder = endpoint<TrainingOrder>('/vlmr/web/study/v1.0/getUnpaidOrder')

export const getProfessorList = endpoint<ProfessorItem[] | null>('/vlmr/study/practice/getProfessorList')
export const getTrainingTicketDetail = endpoint<TrainingTicketDetail>('/vlmr/web/study/getTrainingTicketDetail')
export const getTrainingTicketUserStatus = endpoint<TrainingTicketUserStatus>(
  '/vlmr/web/study/getTrainingTicketUserStatus',
)
export const getBuyTicketExplain = endpoint<TrainingBuyExplain>('/vlmr/web/study/getBuyTicketExplain')
export const buyTicketCheck = endpoint('/vlmr/web/study/buyTicketCheck')
export const getTrainingCampList = endpoint<TrainingCampPage | null>('/vlmr/web/study/getTrainingCampList')
