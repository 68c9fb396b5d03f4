import {
  CLASS_KIND,
  INVITE_KIND,
  STUDENT_ORDER,
  STUDENT_TICKET,
  TICKET_CODE,
  TICKET_TYPE,
} from '../../src/apis/records/tickets'
import { invitationPath } from '../../src/features/tickets/invitation'
import { identityCardDesensitization } from '../../src/utils/identity'
import { callerAs } from '../world/account/standing'
import { personOf } from '../world/circle/people'
import { family, pageOf, refuse, type Call } from '../core/family'
import type { World } from '../core/world'
import { qrPicture } from '../core/pictures/qrCode'
import { enrol, OFFLINE_STRATEGY, runOf, runs, strategies, studentIn } from '../world/practice/runs'
import {
  classTickets,
  counts,
  isPlace,
  isRedeemed,
  keepTicket,
  placeIn,
  titleOf,
  VOUCHER_LASTS,
} from '../world/tickets/classTickets'
import { namedStrategy, offerOf, openRuns } from '../world/tickets/offers'
import type { ClassTicket } from '../world/tickets/ticket'

/** Sales staff invite people, and look after those who came by them. */

const staff = (call: Call) => callerAs(call, 'sales')

/** The tickets that the caller looks after; a deposit or voucher that was used lives on in what it brought. */
function served(call: Call): ClassTicket[] {
  const { userId } = staff(call)
  return classTickets(call.world).filter((one) => one.assistantId === userId && !isRedeemed(call.world, one))
}
const ofOrder = (all: ClassTicket[], orderId: unknown) => all.filter(({ order }) => order.id === Number(orderId))

function servedTicket(call: Call): ClassTicket {
  const ticket = served(call).find(({ id }) => id === Number(call.fields.ticketId)) ?? refuse(1, '门票不存在')
  return ticket.holderGone ? refuse(TICKET_CODE.STUDENT_GONE, '该用户已注销') : ticket
}

function statusOf(held: ClassTicket[]): number {
  if (held.some(({ refund }) => refund)) return STUDENT_ORDER.REFUNDED
  if (held.some(({ signedIn }) => signedIn)) return STUDENT_ORDER.DONE
  return held[0].type === TICKET_TYPE.DEPOSIT ? STUDENT_ORDER.DEPOSIT : STUDENT_ORDER.OPEN
}

function stateOf(ticket: ClassTicket): number {
  if (ticket.postponed) return STUDENT_TICKET.POSTPONED
  if (ticket.signedIn) return STUDENT_TICKET.SIGNED_IN
  return isPlace(ticket) ? STUDENT_TICKET.SIGNED_UP : STUDENT_TICKET.FREE
}

const usable = (held: ClassTicket[]) => held.filter(({ type, refund }) => type !== TICKET_TYPE.DEPOSIT && !refund)

function rowOf(world: World, held: ClassTicket[]) {
  const [{ order, name, phone, holderGone }] = held
  return {
    orderId: order.id,
    strategyName: namedStrategy(order.subject).name,
    status: statusOf(held),
    headImg: personOf(world, order.userId).headImgUrl,
    name,
    phone,
    freeCount: usable(held).filter(({ signedIn, postponed }) => !signedIn && !postponed).length,
    createTime: order.created,
    memberStatus: holderGone ? 0 : 1,
  }
}

function namedOrder(call: Call): ClassTicket[] {
  const held = ofOrder(served(call), call.fields.orderId)
  return held.length ? held : refuse(1, '订单不存在')
}

export default family({
  strategyList(call) {
    staff(call)
    return { strategyList: strategies.map(({ id, name }) => ({ strategyId: id, strategyName: name })) }
  },

  studentFromList(call) {
    const { phone: word = '', status, strategyId, pageNumber, pageSize } = call.fields
    const all = served(call).filter(({ order }) => !strategyId || order.subject === Number(strategyId))
    const rows = [...new Set(all.map(({ order }) => order.id))]
      .map((id) => rowOf(call.world, ofOrder(all, id)))
      .filter((row) => (!status || row.status === Number(status)) && `${row.name} ${row.phone}`.includes(word.trim()))
      .sort((a, b) => b.createTime - a.createTime)
    return { totalCount: rows.length, studentList: pageOf(rows, pageNumber, pageSize) }
  },

  studentDetail(call) {
    const { world } = call
    const held = namedOrder(call)
    return {
      ...rowOf(world, held),
      nickname: personOf(world, held[0].order.userId).nickName,
      idCard: identityCardDesensitization(held[0].idCard),
      ticketList: usable(held).map((one) => ({
        ticketId: one.id,
        title: titleOf(world, one),
        ticketStatus: stateOf(one),
        usefulTime: one.until,
      })),
    }
  },

  signUpActivityList(call) {
    const [{ order }] = namedOrder(call)
    const free = openRuns(call.world, order.subject).filter(({ id }) => !placeIn(call.world, order.userId, id))
    return {
      activityList: free.map(({ id, name, strategyId }) => ({
        activityId: id,
        activityName: name,
        typeId: strategyId,
      })),
    }
  },

  helpOtherSignUp(call) {
    const { world, fields } = call
    const voucher = servedTicket(call)
    const { subject, userId } = voucher.order
    if (voucher.type !== TICKET_TYPE.VOUCHER || !counts(world, voucher)) refuse(1, '该门票已使用')
    const run = openRuns(world, subject).find(({ id }) => id === Number(fields.activityId)) ?? refuse(1, '活动已关闭')
    if (placeIn(world, userId, run.id)) refuse(1, '该学员已报名')
    keepTicket(world, { ...voucher, id: world.id(), type: TICKET_TYPE.PLACE, runId: run.id, redeems: voucher })
    enrol(world, run, personOf(world, userId))
  },

  adjournmentApplication(call) {
    const { world } = call
    const ticket = servedTicket(call)
    if (!isPlace(ticket) || !counts(world, ticket) || ticket.signedIn) refuse(1, '该门票不能延期')
    const { id: _id, runId, child: _child, redeems: _redeems, exchange: _exchange, ...kept } = ticket
    keepTicket(world, { ...kept, id: world.id(), type: TICKET_TYPE.VOUCHER, until: world.now() + VOUCHER_LASTS })
    ticket.postponed = true
    const student = studentIn(world, runId!, ticket.order.userId)
    runs(world).students = runs(world).students.filter((one) => one !== student)
  },

  activityTypeList(call) {
    staff(call)
    return {
      typeList: strategies.toReversed().map(({ id, name }) => ({
        typeId: id,
        typeName: name,
        strategyId: id,
        activityType: id === OFFLINE_STRATEGY ? CLASS_KIND.OFFLINE : CLASS_KIND.ONLINE,
      })),
    }
  },

  activityContentList(call) {
    staff(call)
    const { id, name } = namedStrategy(call.fields.strategyId)
    const { presale } = offerOf(id)
    return {
      contentList: [
        ...openRuns(call.world, id).map((run) => ({
          activityId: run.id,
          activityName: run.name,
          type: INVITE_KIND.RUN,
        })),
        ...(presale?.deposit ? [{ activityId: 0, activityName: `${name} 订金`, type: INVITE_KIND.DEPOSIT }] : []),
        ...(presale ? [{ activityId: 0, activityName: `${name} 预售`, type: INVITE_KIND.PRESALE }] : []),
      ],
    }
  },

  inviteNewActualPoster(call) {
    const { userId, nickName, headImgUrl } = staff(call)
    const { type, contentId, activityId } = call.fields
    const { id: strategyId } = namedStrategy(contentId)
    const link = invitationPath(
      {
        strategyId,
        activityType:
          runOf(call.world, activityId)?.deliveryMode === 'OFFLINE' ? CLASS_KIND.OFFLINE : CLASS_KIND.ONLINE,
      },
      { type: Number(type), activityId: Number(activityId) },
      userId,
    )
    return {
      backgroundImg: `/static/classInvitation/${strategyId}.png`,
      headImg: headImgUrl,
      name: nickName,
      qrCode: qrPicture(call.origin + link),
    }
  },
})
