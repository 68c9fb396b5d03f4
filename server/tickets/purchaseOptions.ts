/**
 * What a user can buy for a practical class (实战班). Before the date of the next activity is fixed, this is a deposit or
 * a voucher. Afterwards it is a ticket to the activity.
 */

import { INTRO_STATUS } from '../../src/apis/records/classSignUp'
import { TICKET_TYPE } from '../../src/apis/records/tickets'
import { QUERY_TYPE } from '../../src/services/payCodes'
import type { Call } from '../core/endpoints'
import type { Activity } from '../database/practice/activities'
import { findUnusedTicket, type ClassTicket } from '../database/tickets/classTickets'
import { getActivity, getOffer, getStrategy } from '../database/tickets/offers'
import { getActivityStatus, getPresaleStatus } from './introStatus'

/** Prices are in cents. */
export interface PurchaseOption {
  /** One of `INTRO_STATUS`. */
  status: number
  strategyId: number
  /** Missing for deposits and vouchers. */
  activity?: Activity
  /** One of `TICKET_TYPE`. */
  ticketType: number
  /** One of `QUERY_TYPE`, with which the app asks whether the order is paid. Missing if there is nothing to pay. */
  queryType?: number
  price: number
  /** The price without a deduction for the deposit. */
  listPrice: number
  /** The deposit or the voucher that the purchase uses up. */
  redeemedTicket?: ClassTicket
}

/** Only users with an assistant get to the sign-up forms, and the forms don't always send the assistant again. */
const HAS_ASSISTANT = { hasAssistant: true }

/** Returns what the user can buy before the next activity is fixed. `invitationType` is one of `INVITATION_TYPE`. */
export function findPresaleOption(call: Call, invitationType: number): PurchaseOption | undefined {
  const { id: strategyId } = getStrategy(call.fields.strategyId)
  const status = getPresaleStatus(call, strategyId, invitationType, HAS_ASSISTANT)
  return findPurchaseOption(call, status, strategyId)
}

/** Returns what the user can buy for the activity in the request. */
export function findActivityOption(call: Call): PurchaseOption | undefined {
  const activity = getActivity(call.db, call.fields.activityId)
  const status = getActivityStatus(call, activity, HAS_ASSISTANT)
  return findPurchaseOption(call, status, activity.strategyId, activity)
}

/** Returns `undefined` if the user can't buy anything with this status, which is one of `INTRO_STATUS`. */
export function findPurchaseOption(
  { db, requireUser }: Call,
  status: number,
  strategyId: number,
  activity?: Activity,
): PurchaseOption | undefined {
  const { userId } = requireUser()
  const { presale, retrainPrice } = getOffer(strategyId)
  const fullPrice = activity?.price ?? presale?.price ?? 0
  const deposit = findUnusedTicket(db, userId, strategyId, TICKET_TYPE.DEPOSIT)
  const voucher = findUnusedTicket(db, userId, strategyId, TICKET_TYPE.VOUCHER)

  const createOption = (
    option: Pick<PurchaseOption, 'ticketType' | 'price'> & Partial<PurchaseOption>,
  ): PurchaseOption => ({ status, strategyId, activity, listPrice: option.price, ...option })
  /** What is left to pay after the deposit. */
  const balance = {
    queryType: QUERY_TYPE.CLASS_BALANCE,
    price: fullPrice - (deposit?.order.price ?? 0),
    listPrice: fullPrice,
    redeemedTicket: deposit,
  }

  switch (status) {
    case INTRO_STATUS.PAY_DEPOSIT:
      return createOption({
        ticketType: TICKET_TYPE.DEPOSIT,
        queryType: QUERY_TYPE.CLASS_DEPOSIT,
        price: presale?.deposit ?? 0,
      })
    case INTRO_STATUS.BUY_VOUCHER:
      return createOption({ ticketType: TICKET_TYPE.VOUCHER, queryType: QUERY_TYPE.CLASS, price: fullPrice })
    case INTRO_STATUS.PAY_VOUCHER_BALANCE:
      return createOption({ ticketType: TICKET_TYPE.VOUCHER, ...balance })
    case INTRO_STATUS.BUY_TICKET:
      return createOption({ ticketType: TICKET_TYPE.REGULAR, queryType: QUERY_TYPE.CLASS, price: fullPrice })
    case INTRO_STATUS.PAY_TICKET_BALANCE:
      return createOption({ ticketType: TICKET_TYPE.REGULAR, ...balance })
    case INTRO_STATUS.RETRAIN:
      return createOption({ ticketType: TICKET_TYPE.RETRAIN, queryType: QUERY_TYPE.CLASS_AGAIN, price: retrainPrice })
    case INTRO_STATUS.EXCHANGE_VOUCHER:
      return createOption({ ticketType: TICKET_TYPE.REGULAR, price: 0, redeemedTicket: voucher })
    default:
      return undefined
  }
}
