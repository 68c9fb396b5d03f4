import { INTRO_STATUS, ORDER_ERROR, TICKET_TYPE } from '../../src/apis/records/tickets'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { getCreditBalance } from '../database/account/credits'
import { parseCents } from '../database/payment/orders'
import { findTicketForActivity, findUnusedTicket } from '../database/tickets/classTickets'
import { getActivity, getOffer, isActivityOpen } from '../database/tickets/offers'
import { findIdentity } from '../database/training/identities'
import { countRetrainTicketsLeft, getActivityStatus } from './introStatus'
import { findActivitySale, findSale, getIdentityError, placeClassOrder } from './sales'

/**
 * The older sign-up form, which some links still open. With it, users buy a ticket to attend a practical class again,
 * or exchange a voucher for a ticket.
 */

/** The fields of the response to a rejected order. */
const NO_ORDER = { id: undefined, orderNo: undefined }
/** `state` of the response to an exchange. */
const EXCHANGE_STATE = { REJECTED: 0, ACCEPTED: 1 }

export default defineEndpoints({
  /** What the form shows. */
  offlineTicketApplyInfo({ db, requireUser, fields }) {
    const { userId, telephone } = requireUser()
    const activity = getActivity(db, fields.activityId)
    const { retrainPrice, credits } = getOffer(activity.strategyId)
    const identity = findIdentity(db, userId)
    return {
      mainImg: activity.picture,
      ticketPrice: retrainPrice / 100,
      telphone: telephone,
      name: identity?.name,
      idNumber: identity?.idCard,
      userScore: getCreditBalance(db, userId),
      ticketScore: credits,
      ticketNumber: countRetrainTicketsLeft(db, activity),
    }
  },

  offlineTicketCreateOrder(call) {
    const { db, requireUser, fields } = call
    const { userId } = requireUser()
    const activity = getActivity(db, fields.activityId)
    // The conditions for this sale are checked below, because the app expects a different response for each of them.
    const sale = findSale(call, INTRO_STATUS.RETRAIN, activity.strategyId, activity)!
    const holder = { name: fields.name, idCard: fields.idNumber }
    if (!isActivityOpen(db, activity)) return { ...NO_ORDER, type: ORDER_ERROR.CLOSED }
    if (findTicketForActivity(db, userId, activity.id)) rejectRequest('您已报名，无需重复操作')
    if (countRetrainTicketsLeft(db, activity) <= 0) rejectRequest('复训门票已售罄')
    if (getCreditBalance(db, userId) < getOffer(activity.strategyId).credits) rejectRequest('当前学分不足')
    if (parseCents(fields.ticketPrice) !== sale.price) return { ...NO_ORDER, type: ORDER_ERROR.PRICE_CHANGED }
    if (getIdentityError(call, sale, holder)) return { ...NO_ORDER, type: ORDER_ERROR.IDENTITY_MISMATCH }
    // The app finds out whether this order is paid by looking for the ticket, so the payment has no `queryType`.
    const { id, orderNo } = placeClassOrder(call, { ...sale, queryType: undefined }, holder)
    return { type: undefined, id, orderNo }
  },

  /** Exchanges a voucher for a ticket. */
  signUpForFree(call) {
    const activity = getActivity(call.db, call.fields.activityId)
    const voucher = findUnusedTicket(call.db, call.requireUser().userId, activity.strategyId, TICKET_TYPE.VOUCHER)
    const canExchange = voucher && getActivityStatus(call, activity) === INTRO_STATUS.EXCHANGE_VOUCHER
    if (!canExchange) return { state: EXCHANGE_STATE.REJECTED, id: undefined, orderType: undefined }
    const { id } = placeClassOrder(call, findActivitySale(call)!, { name: voucher.name, idCard: voucher.idCard })
    return { state: EXCHANGE_STATE.ACCEPTED, id, orderType: TICKET_TYPE.REGULAR }
  },
})
