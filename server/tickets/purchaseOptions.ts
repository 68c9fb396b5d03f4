/**
 * What a user can buy for a practical class (实战班). Before the date of the next activity is fixed, this is a deposit,
 * which is a part of the price, or a voucher, which is later exchanged for a ticket. Afterwards it is a ticket to the
 * activity.
 */

import { INTRO_STATUS } from '../../src/apis/records/classSignUp'
import { TICKET_TYPE } from '../../src/apis/records/tickets'
import { QUERY_TYPE } from '../../src/services/payCodes'
import type { INVITATION_TYPE } from '../../src/apis/records/ticketInvitations'
import type { CodeOf } from '../../src/utils/codes'
import type { Call } from '../core/endpoints'
import { requireActivity, type Activity } from '../database/practice/activities'
import { requireStrategy } from '../database/practice/strategies'
import { findUnusedPrepayment, type ClassTicket } from '../database/tickets/classTickets'
import { getOffer } from '../database/tickets/offers'
import { getActivityStatus, getPresaleStatus } from './introStatus'

/** What a user is about to sign up for. */
interface SignUp {
  status: CodeOf<typeof INTRO_STATUS>
  strategyId: number
  /** Missing for deposits and vouchers. */
  activity?: Activity
}

/** Prices are in cents. */
export interface PurchaseOption extends SignUp {
  ticketType: CodeOf<typeof TICKET_TYPE>
  /** The type with which the app asks whether the order is paid. Missing if there is nothing to pay. */
  queryType?: CodeOf<typeof QUERY_TYPE>
  price: number
  /** The price without a deduction for the deposit. */
  listPrice: number
  /** The deposit or the voucher that the purchase uses up. */
  redeemedTicket?: ClassTicket
}

/**
 * The introduction of a class doesn't let users without an assistant get to the sign-up form. So those who are there
 * have one, even if the request doesn't name the assistant.
 */
const HAS_ASSISTANT = { hasAssistant: true }

/** Returns what the user can buy before the next activity is fixed. */
export function findPresaleOption(
  call: Call,
  invitationType: CodeOf<typeof INVITATION_TYPE>,
): PurchaseOption | undefined {
  const { id: strategyId } = requireStrategy(call.fields.strategyId)
  const status = getPresaleStatus(call, strategyId, invitationType, HAS_ASSISTANT)
  return findPurchaseOption(call, { status, strategyId })
}

/** Returns what the user can buy for the activity in the request. */
export function findActivityOption(call: Call): PurchaseOption | undefined {
  const activity = requireActivity(call.db, call.fields.activityId)
  const status = getActivityStatus(call, activity, HAS_ASSISTANT)
  return findPurchaseOption(call, { status, strategyId: activity.strategyId, activity })
}

/** Returns what the user can buy with this status, or `undefined` if there is nothing. */
export function findPurchaseOption({ db, requireUser }: Call, signUp: SignUp): PurchaseOption | undefined {
  const { status, strategyId, activity } = signUp
  const { userId } = requireUser()
  const { presale, retrainPrice } = getOffer(strategyId)
  const fullPrice = activity ? activity.price : presale?.price
  if (fullPrice === undefined) return undefined // This class has no presale.

  const fullPayment = { queryType: QUERY_TYPE.CLASS, price: fullPrice, listPrice: fullPrice }
  const deposit = findUnusedPrepayment(db, userId, strategyId, TICKET_TYPE.DEPOSIT)
  const paymentAfterDeposit = {
    queryType: QUERY_TYPE.CLASS_BALANCE,
    price: fullPrice - (deposit?.order.price ?? 0),
    listPrice: fullPrice,
    redeemedTicket: deposit,
  }

  switch (status) {
    case INTRO_STATUS.PAY_DEPOSIT: {
      const { deposit: price } = presale! // Only classes with a presale have this status.
      const queryType = QUERY_TYPE.CLASS_DEPOSIT
      return { ...signUp, ticketType: TICKET_TYPE.DEPOSIT, queryType, price, listPrice: price }
    }
    case INTRO_STATUS.BUY_VOUCHER:
      return { ...signUp, ticketType: TICKET_TYPE.VOUCHER, ...fullPayment }
    case INTRO_STATUS.PAY_VOUCHER_BALANCE:
      return { ...signUp, ticketType: TICKET_TYPE.VOUCHER, ...paymentAfterDeposit }
    case INTRO_STATUS.BUY_TICKET:
      return { ...signUp, ticketType: TICKET_TYPE.REGULAR, ...fullPayment }
    case INTRO_STATUS.PAY_TICKET_BALANCE:
      return { ...signUp, ticketType: TICKET_TYPE.REGULAR, ...paymentAfterDeposit }
    case INTRO_STATUS.RETRAIN: {
      const queryType = QUERY_TYPE.CLASS_AGAIN
      return { ...signUp, ticketType: TICKET_TYPE.RETRAIN, queryType, price: retrainPrice, listPrice: retrainPrice }
    }
    case INTRO_STATUS.EXCHANGE_VOUCHER: {
      const voucher = findUnusedPrepayment(db, userId, strategyId, TICKET_TYPE.VOUCHER)
      return { ...signUp, ticketType: TICKET_TYPE.REGULAR, price: 0, listPrice: 0, redeemedTicket: voucher }
    }
    default:
      return undefined
  }
}
