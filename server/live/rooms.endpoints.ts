/*
 * Brings a user from the app into a live room and sells the room's handout there. The app asks
 * which domain to open and swaps its login token for an entry pass. The live web app then swaps
 * that pass, or the login token itself, for a viewer pass, and sends this as bearer token when it
 * asks for a view, confirms an invitation or pays. Paying stores a payment session under the order
 * number, and the `bridge-session` endpoint later checks what it receives against that session.
 */
import { randomUUID } from 'node:crypto'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { findUser } from '../core/users'
import { createPageHandler } from '../core/webPage'
import { MINUTE } from '../core/time'
import { getOrders, placeOrder } from '../database/payment/orders'
import { roomPage } from './roomPage'
import {
  canEnter,
  confirmInvitation,
  enterRoom,
  findHandoutOrder,
  HANDOUT_ORDER,
  getPaymentSessions,
  getRooms,
  type Room,
} from './rooms'
import { renderInvitation, renderRoom, renderRoomList } from './roomViews'
import { requirePass, findLoggedInUser, issuePass, jsonEndpoint, getLiveService, type ServiceCall } from './service'

const DOMAIN_TTL_SECONDS = 300
/**
 * In milliseconds, unlike the TTL above, because it is added to `db.now()`.
 */
const PAYMENT_SESSION_MS = 5 * MINUTE

/**
 * Without a configured domain, the web app is reached under the `/live-web` path that this server
 * handles itself.
 */
const getLiveDomain = ({ db, origin }: Call) => getLiveService(db).domain ?? `${origin}/live-web`

function getViewer({ db, bearerToken }: ServiceCall<unknown>) {
  const { userId, traceId } = requirePass(db, 'viewer', bearerToken)
  return { user: findUser(db, userId)!, traceId }
}

/** The app only shares links with HTTPS. The mock server has no HTTPS, so the link names another site. */
const getShareFields = (userId: number, room?: Room) => ({
  title: room?.title ?? 'Velmora 直播',
  desc: room && `${room.host}在直播间等你`,
  link: `https://live.velmora.example/#/pages/live/detail/index?liveId=${room?.id ?? ''}&shareUserId=${userId}`,
})

export default defineEndpoints({
  // The requests that the app sends.
  '/vlmr/web/user/v1.0/liveValidateSession': { unsigned: ({ requireUser }) => ({ userId: requireUser().userId }) },

  '/live-api/api/v1/app/live/domain-dispatch': jsonEndpoint((call) => {
    // This is a side effect on the shared state of the live service: it remembers the origin of
    // the app's latest dispatch request.
    getLiveService(call.db).origin = call.origin
    return {
      selectedDomain: getLiveDomain(call),
      traceId: call.body.traceId,
      assignmentTtl: DOMAIN_TTL_SECONDS,
      version: '1',
    }
  }),

  '/live-api/api/v1/app/live/domain-config': jsonEndpoint((call) => ({
    publishedDomain: getLiveDomain(call),
    ttl: DOMAIN_TTL_SECONDS,
    version: '1',
  })),

  '/live-api/api/v1/app/live/entry-ticket': jsonEndpoint(({ db, body }) => {
    const { userId } = findLoggedInUser(db, body.velmoraToken)
    const findRoomOnAir = () => getRooms(db).find((room) => room.videoUrl && canEnter(room, userId))
    // A missing, empty or non-numeric id becomes `NaN` or 0, so the user gets the first room that
    // has a video and is open to them. With the seed rooms, that is room 9.
    const room = Number(body.liveId)
      ? enterRoom(db, userId, body.liveId)
      : (findRoomOnAir() ?? rejectRequest('当前暂无可进入直播'))
    const { code, expiresAt } = issuePass(db, 'entry', userId, body.traceId ?? '')
    return { velmoraAuthCode: code, expireAt: expiresAt, liveId: room.id }
  }),

  '/live-api/api/v1/app/commerce/orders/{id}/payment/bridge-session': jsonEndpoint(
    ({ db, pathParam: orderNo, fields, bearerToken }) => {
      const session = getPaymentSessions(db).get(orderNo)
      // An unknown order number or a wrong access token is an error, whereas a paid order, another
      // payment number or an expired session only results in `valid: false`.
      if (!session || session.accessToken !== bearerToken) rejectWithCode(401, '支付会话无效')
      const isUnpaid = getOrders(db).some((order) => order.orderNo === orderNo && order.state === 'unpaid')
      const isCurrentSession = session.paymentNo === fields.paymentNo && session.expiresAt > db.now()
      return { valid: isUnpaid && isCurrentSession }
    },
  ),

  // The live web app, and the requests that it sends.
  '/live-web/': createPageHandler(() => roomPage),

  '/live-api/web/session': jsonEndpoint(({ db, body }) => {
    // The entry pass takes precedence if both credentials are present. An id for the trace is only
    // created if the body has none.
    const { velmoraAuthCode, velmoraToken, traceId = `web_${db.createId()}` } = body
    const { userId } = velmoraAuthCode ? requirePass(db, 'entry', velmoraAuthCode) : findLoggedInUser(db, velmoraToken)
    return issuePass(db, 'viewer', userId, traceId).code
  }),

  '/live-api/web/view': jsonEndpoint((call) => {
    const { liveId, entryTarget, sourceType = 'A' } = call.body
    const visit = { db: call.db, origin: call.origin, sourceType, ...getViewer(call) }
    const { userId } = visit.user
    // A room id takes precedence over `entryTarget`. An empty id, as on the button for all rooms,
    // leads to the list.
    if (liveId) {
      const room = enterRoom(call.db, userId, liveId)
      return { liveId, html: renderRoom(visit, room).text, share: getShareFields(userId, room) }
    }
    const view = entryTarget === 'whitelistConfirm' ? renderInvitation(visit) : renderRoomList(visit)
    return { html: view.text, share: getShareFields(userId) }
  }),

  '/live-api/web/confirm': jsonEndpoint((call) => {
    const { noticeCode, noticeTicket } = call.body
    const { user } = getViewer(call)
    const room = confirmInvitation(call.db, user.userId, noticeCode, noticeTicket)
    return { liveId: room.id }
  }),

  '/live-api/web/pay': jsonEndpoint((call) => {
    const { db } = call
    const { user } = getViewer(call)
    const room = enterRoom(db, user.userId, call.body.liveId)
    // The live web app doesn't send the login token of the app, so its pass says for whom the order is.
    const callOfViewer = { ...call, requireUser: () => user }
    // An order that the user already has for this handout is used again, so a second attempt to
    // pay doesn't place another one. For room 9, a new order gets the price of 990 cents from the
    // spread handout.
    const order =
      findHandoutOrder(db, user.userId, room) ??
      placeOrder(callOfViewer, { kind: HANDOUT_ORDER, productId: room.id, ...room.handout })
    if (order.state === 'paid') rejectRequest('讲义已经解锁')
    const session = { paymentNo: `P${db.createId()}`, accessToken: randomUUID() }
    // Each attempt replaces the session of the same order, so the access token of an earlier
    // attempt no longer matches. The expiry time stays on the server and isn't part of the
    // response.
    getPaymentSessions(db).set(order.orderNo, { ...session, expiresAt: db.now() + PAYMENT_SESSION_MS })
    return {
      session: { ...session, orderNo: order.orderNo },
      orderInfo: {
        appid: 'wx-stand-in',
        partnerid: '1600000001',
        prepayid: `wx${order.orderNo}`,
        noncestr: session.paymentNo,
        timestamp: Math.floor(db.now() / 1000),
        sign: 'stand-in',
      },
    }
  }),
})
