import {
  INTRO_STATUS,
  INVITATION_TYPE,
  ORDER_ERROR,
  TICKET_ERROR,
  type OfflineOrderResult,
  type OfflineSignUpInfo,
} from '../../src/apis/records/tickets'
import { defineEndpoints, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { formatYuan, parseCents } from '../database/payment/orders'
import { getOffer, getStrategy } from '../database/tickets/offers'
import { findIdentity } from '../database/training/identities'
import { findActivitySale, findPresale, getIdentityError, placeClassOrder, readChild, type Sale } from './sales'

/** The form with which users sign up for a practical class (实战班), in which families practice what they have learned. */

/** The fields of the response to a rejected order. */
const NO_ORDER = {
  orderCode: undefined,
  orderId: undefined,
  ticketType: undefined,
  activityId: undefined,
  isPay: undefined,
}

export default defineEndpoints({
  actualCombatClassPresellWriteData: (call) => toForm(call, findPresale(call, Number(call.fields.presellType))),
  actualCombatClassActivityWriteData: (call) => toForm(call, findActivitySale(call)),

  actualCombatClassCreateOrder(call) {
    // The app sends back the `payType` of the form, which is the status of the sale.
    const { activityId, payType, price } = call.fields
    const presellType = Number(payType) === INTRO_STATUS.PAY_DEPOSIT ? INVITATION_TYPE.DEPOSIT : INVITATION_TYPE.PRESALE
    const sale = activityId ? findActivitySale(call) : findPresale(call, presellType)
    return placeOrderIfValid(call, sale, parseCents(price))
  },
  // Exchanges a voucher for a ticket, which costs nothing.
  actualCombatClassFreeConvertibility: (call) => placeOrderIfValid(call, findActivitySale(call), 0),
})

function toForm({ db, requireUser }: Call, sale: Sale | undefined): Complete<OfflineSignUpInfo> {
  if (!sale) rejectWithCode(TICKET_ERROR.SIGN_UP_CLOSED, '当前无法报名该活动')
  const { userId, telephone } = requireUser()
  const { status, strategyId, activity, price, listPrice } = sale
  const { companion, credits } = getOffer(strategyId)
  const identity = findIdentity(db, userId)
  const discount = listPrice - price
  return {
    telephone,
    name: identity?.name,
    idNumber: identity?.idCard,
    price: formatYuan(price),
    originalPrice: formatYuan(listPrice),
    discountAmount: formatYuan(discount),
    discountDesc: discount > 0 ? `订金已抵扣${discount / 100}元` : undefined,
    payType: status,
    typeId: strategyId,
    creditHour: status === INTRO_STATUS.RETRAIN ? credits : 0,
    presellTitle: getStrategy(strategyId).name,
    activityTitle: activity?.name,
    companionConf: activity && companion,
    serverTime: inMilliseconds(db.now()),
  }
}

/** `shownPrice` is the price in cents that the user has seen. */
function placeOrderIfValid(call: Call, sale: Sale | undefined, shownPrice: number): Complete<OfflineOrderResult> {
  const { name, idNumber: idCard, companionType } = call.fields
  if (!sale) return { ...NO_ORDER, type: ORDER_ERROR.CLOSED }
  if (sale.price !== shownPrice) return { ...NO_ORDER, type: ORDER_ERROR.PRICE_CHANGED }
  const holder = { name, idCard }
  const child = companionType ? readChild(call.fields) : undefined
  const identityError = getIdentityError(call, sale, holder, child)
  if (identityError) return { ...NO_ORDER, type: identityError }

  const { id, orderNo } = placeClassOrder(call, sale, holder, child)
  return {
    type: undefined,
    orderId: id,
    orderCode: orderNo,
    ticketType: sale.type,
    activityId: sale.activity?.id ?? 0,
    isPay: shownPrice > 0,
  }
}
