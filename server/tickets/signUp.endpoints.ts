import {
  INTRO_STATUS,
  INVITE_KIND,
  ORDER_REFUSAL,
  TICKET_CODE,
  TICKET_TYPE,
  type ClassIntro,
  type OfflineOrderResult,
  type OfflineSignUpInfo,
} from '../../src/apis/records/tickets'
import { creditsOf } from '../world/account/credits'
import { family, refuse, type Call, type Said } from '../core/family'
import { inMs } from '../core/time'
import { cents, yuan } from '../world/payment/orders'
import { runOf, type Run } from '../world/practice/runs'
import { HOUSE_ASSISTANT } from '../world/training/assistants'
import { identityOf } from '../world/training/identities'
import { placeIn, unused } from '../world/tickets/classTickets'
import { GRADES, isOpen, namedRun, namedStrategy, offerOf } from '../world/tickets/offers'
import { childIn, isFalse, objectionTo, saleOf, sell, type Sale } from './selling'
import { presaleStatus, retrainPlacesLeft, runStatus, servingAssistant } from './standing'

const poster = (strategyId: number) => `/static/classIntro/${strategyId}.png`
const holderIn = ({ name, idNumber }: Call['fields']) => ({ name, idCard: idNumber })

/** Each kind of class shows itself by other pictures. */
const UNSHOWN = {
  presellImg: undefined,
  activityTitle: undefined,
  activityImg: undefined,
  videoUrl: undefined,
  videoImgUrl: undefined,
  bannerImg: undefined,
  bannerUrl: undefined,
}

function assistantFields(call: Call, run?: Run) {
  const assistant = servingAssistant(call, run)
  return { name: assistant?.name, headImg: assistant?.headImg }
}

function runIntro(call: Call): Said<ClassIntro> {
  const run = namedRun(call.world, call.fields.activityId)
  const status = runStatus(call, run)
  const uninvited = status === INTRO_STATUS.FULL_PRICE && !servingAssistant(call, run)
  return {
    ...UNSHOWN,
    ...assistantFields(call, run),
    type: uninvited ? INTRO_STATUS.NO_ASSISTANT : status,
    activityTitle: run.name,
    activityImg: poster(run.strategyId),
  }
}

function presale(call: Call, kind: number) {
  const { id } = namedStrategy(call.fields.strategyId)
  // The form is opened by an invitation, which it doesn't name again.
  const invited = { ...call, fields: { professorId: String(HOUSE_ASSISTANT) } }
  return saleOf(call, presaleStatus(invited, id, kind), id)
}
function place(call: Call) {
  const run = namedRun(call.world, call.fields.activityId)
  return saleOf(call, runStatus(call, run), run.strategyId, run)
}

function formOf({ world, me }: Call, sale: Sale | undefined): Said<OfflineSignUpInfo> {
  if (!sale) refuse(TICKET_CODE.SIGN_UP_CLOSED, '当前无法报名该活动')
  const { status, strategyId, run, price, listPrice } = sale
  const { companion, credits } = offerOf(strategyId)
  const identity = identityOf(world, me().userId)
  return {
    telephone: me().telephone,
    name: identity?.name,
    idNumber: identity?.idCard,
    price: yuan(price),
    originalPrice: yuan(listPrice),
    discountAmount: yuan(listPrice - price),
    discountDesc: listPrice > price ? `订金已抵扣${(listPrice - price) / 100}元` : undefined,
    payType: status,
    typeId: strategyId,
    creditHour: status === INTRO_STATUS.RETRAIN ? credits : 0,
    presellTitle: namedStrategy(strategyId).name,
    activityTitle: run?.name,
    companionConf: run && companion,
    serverTime: inMs(world.now()),
  }
}

/** An order that was turned down. */
const NO_ORDER = {
  orderCode: undefined,
  orderId: undefined,
  ticketType: undefined,
  activityId: undefined,
  isPay: undefined,
}

function order(call: Call, sale: Sale | undefined, price: number): Said<OfflineOrderResult> {
  const { fields } = call
  if (!sale) return { ...NO_ORDER, type: ORDER_REFUSAL.CLOSED }
  if (sale.price !== price) return { ...NO_ORDER, type: ORDER_REFUSAL.PRICE }
  const child = fields.companionType ? childIn(fields) : undefined
  const type = objectionTo(call, sale, holderIn(fields), child)
  if (type) return { ...NO_ORDER, type }
  const { id, no } = sell(call, sale, holderIn(fields), child)
  const activityId = sale.run?.id ?? 0
  return { type: undefined, orderId: id, orderCode: no, ticketType: sale.type, activityId, isPay: price > 0 }
}

const NO_TICKET = { id: undefined, orderNo: undefined }

const ownPlace = ({ world, member }: Call, runId?: string) => placeIn(world, member?.userId, Number(runId))

export default family({
  getGradeList: () => GRADES,

  actualCombatClassPresellIntroducePage(call) {
    const { id } = namedStrategy(call.fields.strategyId)
    const type = presaleStatus(call, id, Number(call.fields.type))
    return { ...UNSHOWN, ...assistantFields(call), type, presellImg: poster(id) }
  },
  actualCombatClassOfflineActivityIntroducePage: (call) => ({
    ...runIntro(call),
    videoUrl: `${call.origin}/media/rainbow-plate.webm`,
    videoImgUrl: '/static/cover/talk-2.png',
  }),
  actualCombatClassOnlineActivityIntroducePage: (call) => ({
    ...runIntro(call),
    bannerImg: '/static/banner/family-1.png',
    bannerUrl: '/pages/home/wxLive/WxLive?id=1',
  }),

  actualCombatClassPresellWriteData: (call) => formOf(call, presale(call, Number(call.fields.presellType))),
  actualCombatClassActivityWriteData: (call) => formOf(call, place(call)),

  actualCombatClassCreateOrder(call) {
    const { activityId, payType, price } = call.fields
    const kind = Number(payType) === INTRO_STATUS.DEPOSIT ? INVITE_KIND.DEPOSIT : INVITE_KIND.PRESALE
    return order(call, activityId ? place(call) : presale(call, kind), cents(price))
  },
  actualCombatClassFreeConvertibility: (call) => order(call, place(call), 0),

  currentActiviteOrderLog(call) {
    const ticket = ownPlace(call, call.fields.activiteId)
    const run = runOf(call.world, ticket?.runId)
    const companionConf = run && isOpen(call.world, run) ? offerOf(run.strategyId).companion : undefined
    return {
      canSettingCompanion: Boolean(companionConf && !ticket?.signedIn),
      companionName: ticket?.child?.name,
      companionIdCard: ticket?.child?.idCard,
      companionGradeId: ticket?.child?.gradeId,
      companionConf,
      serverTime: inMs(call.world.now()),
    }
  },
  addOrEditCompanion(call) {
    const ticket = ownPlace(call, call.fields.activiteId) ?? refuse(1, '您还没有报名该活动')
    const child = childIn(call.fields)
    if (isFalse(call.world, child)) refuse(1, '身份证号与姓名不匹配，请重新填写')
    ticket.child = child
  },

  offlineTicketApplyInfo({ world, me, fields }) {
    const run = namedRun(world, fields.activityId)
    const { retrainPrice, credits } = offerOf(run.strategyId)
    const identity = identityOf(world, me().userId)
    return {
      mainImg: run.picture,
      ticketPrice: retrainPrice / 100,
      telphone: me().telephone,
      name: identity?.name,
      idNumber: identity?.idCard,
      userScore: creditsOf(world, me().userId),
      ticketScore: credits,
      ticketNumber: retrainPlacesLeft(world, run),
    }
  },
  offlineTicketCreateOrder(call) {
    const { world, me, fields } = call
    const run = namedRun(world, fields.activityId)
    const sale = saleOf(call, INTRO_STATUS.RETRAIN, run.strategyId, run)!
    if (!isOpen(world, run)) return { ...NO_TICKET, type: ORDER_REFUSAL.CLOSED }
    if (ownPlace(call, fields.activityId)) refuse(1, '您已报名，无需重复操作')
    if (retrainPlacesLeft(world, run) <= 0) refuse(1, '复训门票已售罄')
    if (creditsOf(world, me().userId) < offerOf(run.strategyId).credits) refuse(1, '当前学分不足')
    if (cents(fields.ticketPrice) !== sale.price) return { ...NO_TICKET, type: ORDER_REFUSAL.PRICE }
    if (objectionTo(call, sale, holderIn(fields))) return { ...NO_TICKET, type: ORDER_REFUSAL.OWN_IDENTITY }
    // Only the ticket itself tells of this payment.
    const { id, no } = sell(call, { ...sale, queryType: undefined }, holderIn(fields))
    return { type: undefined, id, orderNo: no }
  },
  signUpForFree(call) {
    const run = namedRun(call.world, call.fields.activityId)
    const voucher = unused(call.world, call.me().userId, run.strategyId, TICKET_TYPE.VOUCHER)
    if (!voucher || runStatus(call, run) !== INTRO_STATUS.EXCHANGE)
      return { state: 0, id: undefined, orderType: undefined }
    const { id } = sell(call, place(call)!, { name: voucher.name, idCard: voucher.idCard })
    return { state: 1, id, orderType: TICKET_TYPE.PLACE }
  },
})
