import { randomUUID } from 'node:crypto'
import { family, refuse, type Call } from '../core/family'
import { memberById } from '../core/members'
import { webPage } from '../core/webPage'
import { MINUTE } from '../core/time'
import { orders, placeOrder } from '../world/payment/orders'
import { roomPage } from './roomPage'
import { admits, confirmNotice, HANDOUT_ORDER, handoutOrder, paymentSessions, roomFor, rooms, type Room } from './rooms'
import { listView, noticeView, roomView } from './roomViews'
import { checkPass, issuePass, jsonCall, liveService, memberOfLogin, type ServiceCall } from './service'

const DOMAIN_SECONDS = 300
const PAYMENT_MS = 5 * MINUTE

const domainOf = ({ world, origin }: Call) => liveService(world).domain ?? `${origin}/live-web`

function viewerOf({ world, bearer }: ServiceCall<unknown>) {
  const { userId, traceId } = checkPass(world, 'viewer', bearer)
  return { member: memberById(world, userId)!, traceId }
}

/** The app shares only secure links, so these name a site that isn't the stand-in. */
const shareOf = (userId: number, room?: Room) => ({
  title: room?.title ?? 'Velmora 直播',
  desc: room && `${room.host}在直播间等你`,
  link: `https://live.velmora.example/#/pages/live/detail/index?liveId=${room?.id ?? ''}&shareUserId=${userId}`,
})

export default family({
  // What the app asks.
  '/vlmr/web/user/v1.0/liveValidateSession': { unsigned: ({ me }) => ({ userId: me().userId }) },

  '/live-api/api/v1/app/live/domain-dispatch': jsonCall((call) => {
    liveService(call.world).origin = call.origin
    return { selectedDomain: domainOf(call), traceId: call.sent.traceId, assignmentTtl: DOMAIN_SECONDS, version: '1' }
  }),

  '/live-api/api/v1/app/live/domain-config': jsonCall((call) => ({
    publishedDomain: domainOf(call),
    ttl: DOMAIN_SECONDS,
    version: '1',
  })),

  '/live-api/api/v1/app/live/entry-ticket': jsonCall(({ world, sent }) => {
    const { userId } = memberOfLogin(world, sent.velmoraToken)
    const room = Number(sent.liveId)
      ? roomFor(world, userId, sent.liveId)
      : (rooms(world).find((one) => one.film && admits(one, userId)) ?? refuse(1, '当前暂无可进入直播'))
    const { code, until } = issuePass(world, 'entry', userId, sent.traceId ?? '')
    return { velmoraAuthCode: code, expireAt: until, liveId: room.id }
  }),

  '/live-api/api/v1/app/commerce/orders/{id}/payment/bridge-session': jsonCall(({ world, rest, fields, bearer }) => {
    const session = paymentSessions(world).get(rest)
    if (!session || session.accessToken !== bearer) refuse(401, '支付会话无效')
    const unpaid = orders(world).some(({ no, state }) => no === rest && state === 'unpaid')
    return { valid: unpaid && session.paymentNo === fields.paymentNo && session.until > world.now() }
  }),

  // The live web app, and what it asks.
  '/live-web/': webPage(() => roomPage),

  '/live-api/web/session': jsonCall(({ world, sent }) => {
    const { velmoraAuthCode, velmoraToken, traceId = `web_${world.id()}` } = sent
    const { userId } = velmoraAuthCode ? checkPass(world, 'entry', velmoraAuthCode) : memberOfLogin(world, velmoraToken)
    return issuePass(world, 'viewer', userId, traceId).code
  }),

  '/live-api/web/view': jsonCall((call) => {
    const { liveId, entryTarget, sourceType = 'A' } = call.sent
    const visit = { world: call.world, origin: call.origin, sourceType, ...viewerOf(call) }
    const { userId } = visit.member
    const room = liveId ? roomFor(call.world, userId, liveId) : undefined
    const withoutRoom = entryTarget === 'whitelistConfirm' ? noticeView : listView
    return { liveId, html: (room ? roomView(visit, room) : withoutRoom(visit)).text, share: shareOf(userId, room) }
  }),

  '/live-api/web/confirm': jsonCall((call) => {
    const { noticeCode, noticeTicket } = call.sent
    return { liveId: confirmNotice(call.world, viewerOf(call).member.userId, noticeCode, noticeTicket).id }
  }),

  '/live-api/web/pay': jsonCall((call) => {
    const { world } = call
    const { member } = viewerOf(call)
    const room = roomFor(world, member.userId, call.sent.liveId)
    const order =
      handoutOrder(world, member.userId, room) ??
      placeOrder({ ...call, me: () => member }, { kind: HANDOUT_ORDER, subject: room.id, ...room.handout })
    if (order.state === 'paid') refuse(1, '讲义已经解锁')
    const session = { paymentNo: `P${world.id()}`, accessToken: randomUUID() }
    paymentSessions(world).set(order.no, { ...session, until: world.now() + PAYMENT_MS })
    return {
      session: { ...session, orderNo: order.no },
      orderInfo: {
        appid: 'wx-stand-in',
        partnerid: '1600000001',
        prepayid: `wx${order.no}`,
        noncestr: session.paymentNo,
        timestamp: Math.floor(world.now() / 1000),
        sign: 'stand-in',
      },
    }
  }),
})
