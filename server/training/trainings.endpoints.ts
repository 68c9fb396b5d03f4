/**
 * The endpoints for the trainings, their tickets, and the form with which users sign up. The API identifies a training
 * by its field `trainingTicketId`. `orders.endpoints.ts` accepts the orders.
 */

import { TRAIN_TYPE } from '../../src/apis/records/training'
import { TRAINING_ERROR } from '../../src/apis/records/trainingOrders'
import { defineEndpoints, throwRejectionWithCode } from '../core/endpoints'
import { paginate } from '../core/lists'
import { countTicketsLeft } from '../database/training/tickets'
import { getPriceOptions, getTraining, getTrainings } from '../database/training/trainings'
import { assertOnSale } from './purchaseRules'
import { toListItem, toSignUpForm, toTicketDetail, toUserStatus } from './trainingRecords'

export default defineEndpoints({
  /** The AI courses, or all other trainings. */
  getTrainingCampList: ({ db, fields }) => {
    // The app asks either for the AI courses or for everything else.
    const wantsAi = Number(fields.typeId) === TRAIN_TYPE.AI
    const matches = getTrainings(db).filter(({ trainType }) => {
      const isAi = trainType === TRAIN_TYPE.AI
      return isAi === wantsAi
    })
    const page = paginate(matches, fields.pageIndex, fields.pageSize)
    return { list: undefined, resultList: page.map((training) => toListItem(db, training)) }
  },

  /** A training, with its prices. */
  getTrainingTicketDetail: (call) => toTicketDetail(call, getTraining(call.db, call.fields.trainingTicketId)),

  /** What the user has bought of a training, and may buy. */
  getTrainingTicketUserStatus: (call) => toUserStatus(call, getTraining(call.db, call.fields.trainingTicketId)),

  /** Rejects the request if the user can't buy the ticket now. */
  buyTicketCheck: ({ db, fields }) => {
    const training = getTraining(db, fields.trainingTicketId)
    assertOnSale(db, training, fields.recommendId)
    const option = getPriceOptions(training).find(({ id }) => id === Number(fields.ticketItemIds))
    if (countTicketsLeft(db, training, option) <= 0) throwRejectionWithCode(TRAINING_ERROR.SOLD_OUT, '门票已售罄')
  },

  /** What the sign-up form shows. */
  getBuyTicketExplain: (call) => toSignUpForm(call, getTraining(call.db, call.fields.trainingTicketId)),
})
