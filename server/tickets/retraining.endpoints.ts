/**
 * The older sign-up form, which some links still open. With it, users buy a ticket to attend a practical class again,
 * or exchange a voucher for a ticket.
 */

import { INTRO_STATUS, ORDER_ERROR } from '../../src/apis/records/classSignUp'
import { TICKET_TYPE } from '../../src/apis/records/tickets'
import type { CodeOf } from '../../src/utils/codes'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { getCreditBalance } from '../database/account/credits'
import { parseCents } from '../database/payment/orders'
import { requireActivity, type Activity } from '../database/practice/activities'
import { findTicketForActivity } from '../database/tickets/classTickets'
import { getOffer, isActivityOpen } from '../database/tickets/offers'
import { findIdentity, type Identity } from '../database/training/identities'
import { placeClassOrder } from './classOrders'
import { countRetrainTicketsLeft } from './introStatus'
import { getIdentityError } from './participants'
import { findActivityOption, findPurchaseOption } from './purchaseOptions'

/** A response has to list all fields, but a rejected order has none of these. */
const NO_ORDER = { id: undefined, orderNo: undefined }

/** `state` of the response to an exchange. */
const EXCHANGE_STATE = { REJECTED: 0, ACCEPTED: 1 }

export default defineEndpoints({
  /** The data for the form with which users buy a ticket to attend a class again. */
  offlineTicketApplyInfo({ db, requireUser, fields }) {
    const { userId, telephone } = requireUser()
    const activity = requireActivity(db, fields.activityId)
    const { retrainPrice, requiredCredits } = getOffer(activity.strategyId)
    const identity = findIdentity(db, userId)
    return {
      mainImg: activity.picture,
      ticketPrice: retrainPrice / 100,
      telphone: telephone, // The API misspells this name.
      name: identity?.name,
      idNumber: identity?.idCard,
      userScore: getCreditBalance(db, userId),
      ticketScore: requiredCredits,
      ticketNumber: countRetrainTicketsLeft(db, activity),
    }
  },

  /** Orders a ticket to attend a class again. */
  offlineTicketCreateOrder(call) {
    const { db, fields } = call
    const activity = requireActivity(db, fields.activityId)
    const holder = { name: fields.name, idCard: fields.idNumber }
    const orderError = getOrderError(call, activity, holder)
    if (orderError) return { ...NO_ORDER, type: orderError }

    const signUp = { status: INTRO_STATUS.RETRAIN, strategyId: activity.strategyId, activity }
    const option = findPurchaseOption(call, signUp)!
    // Without a `queryType`, `orderPayQuery` doesn't find the payment. For orders from this form, the app therefore
    // looks for the ticket.
    const { id, orderNo } = placeClassOrder(call, { ...option, queryType: undefined }, holder)
    return { type: undefined, id, orderNo }
  },

  /** Exchanges a voucher for a ticket. */
  signUpForFree(call) {
    const option = findActivityOption(call)
    const voucher = option?.status === INTRO_STATUS.EXCHANGE_VOUCHER ? option.redeemedTicket : undefined
    if (!option || !voucher) return { state: EXCHANGE_STATE.REJECTED, id: undefined, orderType: undefined }
    const holder = { name: voucher.name, idCard: voucher.idCard }
    const { id } = placeClassOrder(call, option, holder)
    return { state: EXCHANGE_STATE.ACCEPTED, id, orderType: TICKET_TYPE.REGULAR }
  },
})

/**
 * Returns why the user can't buy the ticket, or `undefined` if they can. This form only knows some of the errors. For
 * all others, the function rejects the request with a message, which the app shows.
 */
function getOrderError(call: Call, activity: Activity, holder: Identity): CodeOf<typeof ORDER_ERROR> | undefined {
  const { db, requireUser, fields } = call
  const { userId } = requireUser()
  const { retrainPrice, requiredCredits } = getOffer(activity.strategyId)
  if (!isActivityOpen(db, activity)) return ORDER_ERROR.CLOSED
  if (findTicketForActivity(db, userId, activity.id)) throwRejection('您已报名，无需重复操作')
  if (countRetrainTicketsLeft(db, activity) <= 0) throwRejection('复训门票已售罄')
  if (getCreditBalance(db, userId) < requiredCredits) throwRejection('当前学分不足')
  if (parseCents(fields.ticketPrice) !== retrainPrice) return ORDER_ERROR.PRICE_CHANGED
  if (getIdentityError(call, activity.strategyId, holder)) return ORDER_ERROR.IDENTITY_MISMATCH
  return undefined
}
