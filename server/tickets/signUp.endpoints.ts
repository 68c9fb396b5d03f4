/**
 * The endpoints for the form with which users sign up for a practical class (实战班), in which families practice what they
 * have learned.
 */

import {
  INTRO_STATUS,
  ORDER_ERROR,
  type OfflineOrderResult,
  type OfflineSignUpInfo,
} from '../../src/apis/records/classSignUp'
import { INVITATION_TYPE } from '../../src/apis/records/ticketInvitations'
import { TICKET_ERROR } from '../../src/apis/records/tickets'
import type { CodeOf } from '../../src/utils/codes'
import { defineEndpoints, throwRejectionWithCode, type Call, type Complete } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { formatYuan, parseCents, toYuan } from '../database/payment/orders'
import { requireStrategy } from '../database/practice/strategies'
import { getOffer } from '../database/tickets/offers'
import { findIdentity } from '../database/training/identities'
import { placeClassOrder } from './classOrders'
import { getIdentityError, readChild } from './participants'
import { findActivityOption, findPresaleOption, type PurchaseOption } from './purchaseOptions'

export default defineEndpoints({
  /** The form before the date of the next activity is fixed. The API calls this time `presell`. */
  actualCombatClassPresellWriteData: (call) =>
    createForm(call, findPresaleOption(call, Number(call.fields.presellType))),

  /** The form for an activity, which is one run of the class. */
  actualCombatClassActivityWriteData: (call) => createForm(call, findActivityOption(call)),

  /** Orders a ticket, a deposit or a voucher. */
  actualCombatClassCreateOrder(call) {
    const { activityId, price } = call.fields
    // Deposits and vouchers are for no activity yet.
    const option = activityId ? findActivityOption(call) : findPresaleOption(call, getInvitationType(call))
    return placeOrderIfValid(call, option, parseCents(price))
  },

  /**
   * Exchanges a voucher for a ticket. For users without a voucher, the price isn't 0, so `placeOrderIfValid` rejects
   * their order.
   */
  actualCombatClassFreeConvertibility: (call) => placeOrderIfValid(call, findActivityOption(call), 0),
})

/**
 * Returns the kind of invitation for which the user has filled in the form. The app sends back the form's `payType`,
 * which is one of `INTRO_STATUS`.
 */
const getInvitationType = ({ fields }: Call) =>
  Number(fields.payType) === INTRO_STATUS.PAY_DEPOSIT ? INVITATION_TYPE.DEPOSIT : INVITATION_TYPE.PRESALE

/** Returns what the form shows. Rejects the request if there is nothing that the user can buy. */
function createForm({ db, requireUser }: Call, option: PurchaseOption | undefined): Complete<OfflineSignUpInfo> {
  if (!option) return throwRejectionWithCode(TICKET_ERROR.SIGN_UP_CLOSED, '当前无法报名该活动')
  const { userId, telephone } = requireUser()
  const { status, strategyId, activity, price, listPrice } = option
  const { companion: childRules, requiredCredits } = getOffer(strategyId)
  const identity = findIdentity(db, userId)
  const paidDeposit = listPrice - price
  return {
    telephone,
    name: identity?.name,
    idNumber: identity?.idCard,
    price: formatYuan(price),
    originalPrice: formatYuan(listPrice),
    discountAmount: formatYuan(paidDeposit),
    discountDesc: paidDeposit > 0 ? `订金已抵扣${toYuan(paidDeposit)}元` : undefined,
    payType: status,
    typeId: strategyId,
    creditHour: status === INTRO_STATUS.RETRAIN ? requiredCredits : 0,
    presellTitle: requireStrategy(strategyId).name,
    activityTitle: activity?.name,
    companionConf: activity && childRules, // In presale, users can't add a child yet.
    serverTime: sendAsMilliseconds(db.now()),
  }
}

/**
 * Places the order, or returns why that isn't possible. `expectedPrice` is the price in cents that the user has seen.
 * It may have changed since.
 */
function placeOrderIfValid(
  call: Call,
  option: PurchaseOption | undefined,
  expectedPrice: number,
): Complete<OfflineOrderResult> {
  if (!option) return createRejection(ORDER_ERROR.CLOSED)
  if (option.price !== expectedPrice) return createRejection(ORDER_ERROR.PRICE_CHANGED)
  const { name, idNumber: idCard, companionType } = call.fields
  const holder = { name, idCard }
  // The app sends an empty `companionType` if the user brings no child.
  const child = companionType ? readChild(call.fields) : undefined
  const identityError = getIdentityError(call, option.strategyId, holder, child)
  if (identityError) return createRejection(identityError)

  const { id, orderNo } = placeClassOrder(call, option, holder, child)
  return {
    type: undefined,
    orderId: id,
    orderCode: orderNo,
    ticketType: option.ticketType,
    activityId: option.activity?.id ?? 0,
    isPay: option.price > 0,
  }
}

/** Creates the response for a rejected order. A response has to list all fields, but this one has only the `type`. */
const createRejection = (type: CodeOf<typeof ORDER_ERROR>) => ({
  type,
  orderCode: undefined,
  orderId: undefined,
  ticketType: undefined,
  activityId: undefined,
  isPay: undefined,
})
