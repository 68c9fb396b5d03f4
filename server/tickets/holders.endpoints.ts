import {
  SIGN_IN,
  STAMP,
  TICKET_CODE,
  type OfflineTicket,
  type Rating,
  type TicketListItem,
} from '../../src/apis/records/tickets'
import { identityCardDesensitization } from '../../src/utils/identity'
import { unfinishedBusiness } from '../world/account/deregistration'
import { family, refuse, type Call, type Said } from '../core/family'
import { DAY, HOUR } from '../core/time'
import { slice, type World } from '../core/world'
import { runOf } from '../world/practice/runs'
import { assistantOf } from '../world/training/assistants'
import { identityOf } from '../world/training/identities'
import { stateOf, tickets } from '../world/training/tickets'
import { trainingOf } from '../world/training/trainings'
import { counts, isPlace, isRedeemed, placeIn, ticketsHeldBy, titleOf } from '../world/tickets/classTickets'
import { isOpen, namedRun, VENUES } from '../world/tickets/offers'
import type { ClassTicket } from '../world/tickets/ticket'

/** What holders do with their tickets: look at them, sign in, and rate the class. */

const TRAININGS = '1'
const UNUSED = '2'
const DOORS_OPEN = 9 * HOUR

function isUnused(world: World, ticket: ClassTicket) {
  const run = runOf(world, ticket.runId)
  return counts(world, ticket) && !ticket.signedIn && (!run || isOpen(world, run))
}

unfinishedBusiness.add((world, userId) =>
  ticketsHeldBy(world, userId).some((one) => isUnused(world, one)) ? ['实战班门票'] : [],
)

function rowOf(world: World, ticket: ClassTicket): Said<TicketListItem> {
  const run = runOf(world, ticket.runId)
  return {
    ticketId: ticket.id,
    orderId: ticket.order.id,
    ticketType: ticket.type,
    title: titleOf(world, ticket),
    site: run && (run.deliveryMode === 'OFFLINE' ? VENUES[run.id] : '线上'),
    usefulTime: run ? run.starts + DOORS_OPEN : ticket.until,
    ticketNo: undefined,
    upgraded: false,
  }
}

const trainingRows = (world: World, userId: number) =>
  tickets(world)
    .filter(
      (one) =>
        one.order.userId === userId && one.role === 'buyer' && ['valid', 'upgraded'].includes(stateOf(world, one)),
    )
    .map((ticket): Said<TicketListItem> => {
      const { id, title, address, starts } = trainingOf(world, ticket.order.subject)
      const upgraded = stateOf(world, ticket) === 'upgraded'
      return {
        ticketId: id,
        orderId: ticket.order.id,
        ticketType: undefined,
        title,
        site: address,
        usefulTime: starts,
        ticketNo: ticket.no,
        upgraded,
      }
    })

function stampOf(world: World, ticket: ClassTicket): number {
  if (ticket.refund) return STAMP.REFUNDED
  if (ticket.postponed) return STAMP.POSTPONED
  if (ticket.signedIn) return STAMP.SIGNED_IN
  return isRedeemed(world, ticket) ? STAMP.USED : 0
}

function detail({ world, me }: Call, fits: (ticket: ClassTicket) => boolean): Said<OfflineTicket> {
  const ticket = ticketsHeldBy(world, me().userId).find(fits) ?? refuse(1, '门票不存在')
  const { type: ticketType, phone, name, idCard, assistantId, child } = ticket
  return {
    title: titleOf(world, ticket),
    ticketStatus: stampOf(world, ticket),
    ticketType,
    phone,
    name,
    idCard,
    recommendName: assistantOf(assistantId)?.name,
    companion: child && { name: child.name, idCard: identityCardDesensitization(child.idCard) },
  }
}

/** By user. */
export const ratings = slice(() => ({
  ofAssistant: new Map<number, Said<Rating>>(),
  ofClass: new Map<number, Said<Rating>>(),
}))
const mayRateClass = ({ world, me }: Call) =>
  ticketsHeldBy(world, me().userId).some((one) => isPlace(one) && one.signedIn)

type Stars = Exclude<keyof Rating, 'opinion'>
function rate({ me, fields }: Call, given: Map<number, Said<Rating>>, ...rows: Stars[]) {
  if (given.has(me().userId)) refuse(1, '您已评价过了')
  if (rows.some((row) => !/^[1-5]$/.test(fields[row]))) refuse(1, '请完成所有评价')
  const starsFor = (row: Stars) => (rows.includes(row) ? Number(fields[row]) : undefined)
  given.set(me().userId, {
    assistant: starsFor('assistant'),
    meeting: starsFor('meeting'),
    studentShare: starsFor('studentShare'),
    teacher: starsFor('teacher'),
    opinion: fields.opinion,
  })
}

const NOBODY = {
  headimgurl: undefined,
  name: undefined,
  telphone: undefined,
  idNumber: undefined,
  professorName: undefined,
  checkType: undefined,
}

export default family({
  ticketManagementList({ world, me, fields }) {
    const { userId } = me()
    const held = ticketsHeldBy(world, userId)
    const shown = held.filter((one) => isUnused(world, one) === (fields.type === UNUSED))
    return {
      identify: held.length > 0 || Boolean(identityOf(world, userId)),
      ticketList: fields.ticketType === TRAININGS ? trainingRows(world, userId) : shown.map((one) => rowOf(world, one)),
    }
  },
  formTicketDetail: (call) => detail(call, ({ id }) => id === Number(call.fields.ticketId)),
  payTicketDetail: (call) => detail(call, ({ order, exchange = order }) => exchange.id === Number(call.fields.orderId)),

  confirmOfflineSignIn({ world, me, fields }) {
    const run = namedRun(world, fields.activityId)
    const ticket = placeIn(world, me().userId, run.id)
    if (!ticket) return { ...NOBODY, title: run.name, signInState: SIGN_IN.STRANGER }
    return {
      title: run.name,
      signInState: ticket.signedIn ? SIGN_IN.DONE : SIGN_IN.OPEN,
      headimgurl: me().headImgUrl,
      name: ticket.name,
      telphone: ticket.phone,
      idNumber: identityCardDesensitization(ticket.idCard),
      professorName: assistantOf(ticket.assistantId)?.name,
      checkType: ticket.type,
    }
  },
  offlinePracticeSignIn({ world, me, fields }) {
    const run = namedRun(world, fields.activityId)
    const ticket = placeIn(world, me().userId, run.id) ?? refuse(1, '您不是本期实战班学员')
    if (world.now() < run.starts - DAY || !isOpen(world, run)) refuse(1, '现在不是签到时间')
    ticket.signedIn ??= world.now()
  },

  getAssistantScore: ({ world, me }) =>
    ratings(world).ofAssistant.get(me().userId) ?? refuse(TICKET_CODE.NOT_RATED, '暂未评价'),
  submitAssistantScore: (call) => rate(call, ratings(call.world).ofAssistant, 'assistant'),
  getTicketScore: (call) => ({
    permission: mayRateClass(call),
    ticketScorePojo: ratings(call.world).ofClass.get(call.me().userId),
  }),
  sumbitTicketScore(call) {
    if (!mayRateClass(call)) refuse(1, '学习结束后才能评价')
    rate(call, ratings(call.world).ofClass, 'meeting', 'studentShare', 'teacher')
  },
})
