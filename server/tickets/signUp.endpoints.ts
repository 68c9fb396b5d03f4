import {
  INTRO_STATUS,
  INVITATION_TYPE,
  ORDER_ERROR,
  TICKET_ERROR,
  TICKET_TYPE,
  type ClassIntro,
  type OfflineOrderResult,
  type OfflineSignUpInfo,
} from '../../src/apis/records/tickets'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { creditsOf } from '../database/account/credits'
import { parseCents, formatYuan } from '../database/payment/orders'
import { findActivity, type Activity } from '../database/practice/runs'
import { findTicketForActivity, findUnusedTicket } from '../database/tickets/classTickets'
import { GRADES, isActivityOpen, getActivity, getStrategy, getOffer } from '../database/tickets/offers'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { findIdentity } from '../database/training/identities'
import { countRetrainTicketsLeft, findUserAssistant, getActivityStatus, getPresaleStatus } from './introStatus'
import { getOrderError, getSale, isIdentityInvalid, parseChild, placeClassOrder, type Sale } from './sales'

/** The introductions of classes, and the forms with which users sign up. */

/** Each kind of introduction has only some of these. */
const NO_PICTURES = {
  presellImg: undefined,
  activityTitle: undefined,
  activityImg: undefined,
  videoUrl: undefined,
  videoImgUrl: undefined,
  bannerImg: undefined,
  bannerUrl: undefined,
}
/** The fields of a rejected order, and of one on the older sign-up page. */
const NO_ORDER = {
  orderCode: undefined,
  orderId: undefined,
  ticketType: undefined,
  activityId: undefined,
  isPay: undefined,
}
const NO_OLD_ORDER = { id: undefined, orderNo: undefined }

export default defineEndpoints({
  getGradeList: () => GRADES,

  // Introductions

  actualCombatClassPresellIntroducePage(call) {
    const { id } = getStrategy(call.fields.strategyId)
    const type = getPresaleStatus(call, id, Number(call.fields.type))
    return { ...NO_PICTURES, ...getAssistantFields(call), type, presellImg: getPosterUrl(id) }
  },
  actualCombatClassOfflineActivityIntroducePage: (call) => ({
    ...getActivityIntro(call),
    videoUrl: `${call.origin}/media/rainbow-plate.webm`,
    videoImgUrl: '/static/cover/talk-2.png',
  }),
  actualCombatClassOnlineActivityIntroducePage: (call) => ({
    ...getActivityIntro(call),
    bannerImg: '/static/banner/family-1.png',
    bannerUrl: '/pages/home/wxLive/WxLive?id=1',
  }),

  // The sign-up form

  actualCombatClassPresellWriteData: (call) => toForm(call, getPresale(call, Number(call.fields.presellType))),
  actualCombatClassActivityWriteData: (call) => toForm(call, getActivitySale(call)),

  actualCombatClassCreateOrder(call) {
    const { activityId, payType, price } = call.fields
    const presellType = Number(payType) === INTRO_STATUS.DEPOSIT ? INVITATION_TYPE.DEPOSIT : INVITATION_TYPE.PRESALE
    const sale = activityId ? getActivitySale(call) : getPresale(call, presellType)
    return placeCheckedOrder(call, sale, parseCents(price))
  },
  actualCombatClassFreeConvertibility: (call) => placeCheckedOrder(call, getActivitySale(call), 0),

  // The child who comes along

  currentActiviteOrderLog(call) {
    const ticket = findOwnTicket(call, call.fields.activiteId)
    const activity = findActivity(call.db, ticket?.activityId)
    const companionConf =
      activity && isActivityOpen(call.db, activity) ? getOffer(activity.strategyId).companion : undefined
    return {
      canSettingCompanion: Boolean(companionConf && !ticket?.signedInAt),
      companionName: ticket?.child?.name,
      companionIdCard: ticket?.child?.idCard,
      companionGradeId: ticket?.child?.gradeId,
      companionConf,
      serverTime: inMilliseconds(call.db.now()),
    }
  },
  addOrEditCompanion(call) {
    const ticket = findOwnTicket(call, call.fields.activiteId) ?? rejectRequest('您还没有报名该活动')
    const child = parseChild(call.fields)
    if (isIdentityInvalid(call.db, child)) rejectRequest('身份证号与姓名不匹配，请重新填写')
    ticket.child = child
  },

  // The older sign-up page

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
      userScore: creditsOf(db, userId),
      ticketScore: credits,
      ticketNumber: countRetrainTicketsLeft(db, activity),
    }
  },
  offlineTicketCreateOrder(call) {
    const { db, requireUser, fields } = call
    const activity = getActivity(db, fields.activityId)
    const sale = getSale(call, INTRO_STATUS.RETRAIN, activity.strategyId, activity)!
    if (!isActivityOpen(db, activity)) return { ...NO_OLD_ORDER, type: ORDER_ERROR.CLOSED }
    if (findOwnTicket(call, fields.activityId)) rejectRequest('您已报名，无需重复操作')
    if (countRetrainTicketsLeft(db, activity) <= 0) rejectRequest('复训门票已售罄')
    if (creditsOf(db, requireUser().userId) < getOffer(activity.strategyId).credits) rejectRequest('当前学分不足')
    if (parseCents(fields.ticketPrice) !== sale.price) return { ...NO_OLD_ORDER, type: ORDER_ERROR.PRICE_CHANGED }
    if (getOrderError(call, sale, parseHolder(fields))) return { ...NO_OLD_ORDER, type: ORDER_ERROR.IDENTITY_MISMATCH }
    // The app doesn't ask for this payment by a number, but looks whether the ticket is there.
    const { id, orderNo } = placeClassOrder(call, { ...sale, queryType: undefined }, parseHolder(fields))
    return { type: undefined, id, orderNo }
  },
  signUpForFree(call) {
    const activity = getActivity(call.db, call.fields.activityId)
    const voucher = findUnusedTicket(call.db, call.requireUser().userId, activity.strategyId, TICKET_TYPE.VOUCHER)
    const canExchange = voucher && getActivityStatus(call, activity) === INTRO_STATUS.EXCHANGE
    if (!canExchange) return { state: 0, id: undefined, orderType: undefined }
    const { id } = placeClassOrder(call, getActivitySale(call)!, { name: voucher.name, idCard: voucher.idCard })
    return { state: 1, id, orderType: TICKET_TYPE.REGULAR }
  },
})

// Introductions

function getActivityIntro(call: Call): Complete<ClassIntro> {
  const activity = getActivity(call.db, call.fields.activityId)
  const status = getActivityStatus(call, activity)
  const needsInvitation = status === INTRO_STATUS.FULL_PRICE && !findUserAssistant(call, activity)
  return {
    ...NO_PICTURES,
    ...getAssistantFields(call, activity),
    type: needsInvitation ? INTRO_STATUS.NO_ASSISTANT : status,
    activityTitle: activity.name,
    activityImg: getPosterUrl(activity.strategyId),
  }
}

function getAssistantFields(call: Call, activity?: Activity) {
  const assistant = findUserAssistant(call, activity)
  return { name: assistant?.name, headImg: assistant?.headImg }
}

const getPosterUrl = (strategyId: number) => `/static/classIntro/${strategyId}.png`

// The sign-up form

function getPresale(call: Call, presellType: number): Sale | undefined {
  const { id } = getStrategy(call.fields.strategyId)
  // Only invited users get to the form, and the form doesn't send the invitation again.
  const invitedCall = { ...call, fields: { professorId: String(DEFAULT_ASSISTANT_ID) } }
  return getSale(call, getPresaleStatus(invitedCall, id, presellType), id)
}

function getActivitySale(call: Call): Sale | undefined {
  const activity = getActivity(call.db, call.fields.activityId)
  return getSale(call, getActivityStatus(call, activity), activity.strategyId, activity)
}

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
function placeCheckedOrder(call: Call, sale: Sale | undefined, shownPrice: number): Complete<OfflineOrderResult> {
  const { fields } = call
  if (!sale) return { ...NO_ORDER, type: ORDER_ERROR.CLOSED }
  if (sale.price !== shownPrice) return { ...NO_ORDER, type: ORDER_ERROR.PRICE_CHANGED }
  const holder = parseHolder(fields)
  const child = fields.companionType ? parseChild(fields) : undefined
  const error = getOrderError(call, sale, holder, child)
  if (error) return { ...NO_ORDER, type: error }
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

const parseHolder = ({ name, idNumber }: Call['fields']) => ({ name, idCard: idNumber })

const findOwnTicket = ({ db, user }: Call, activityId?: string) =>
  findTicketForActivity(db, user?.userId, Number(activityId))
