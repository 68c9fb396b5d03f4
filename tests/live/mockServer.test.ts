/** Which tokens the mock server accepts in requests for live rooms, their orders, and the diagnostics of replays. */

import { expect, test } from 'vitest'
import { getSeedUser } from '../../server/core/users'
import { getRooms } from '../../server/live/rooms'
import { issueToken } from '../../server/live/tokens'
import { startHttpServer } from '../support/httpServer'

/**
 * All tests share this one server and its database, so the orders and confirmations that one test
 * creates are still there for the next ones.
 */
const { server, createToken } = await startHttpServer()
const loginToken = createToken('main')
const publicRoom = getRooms(server.db).find(({ invitation }) => !invitation)!
const closedRoom = getRooms(server.db).find(({ invitation }) => invitation)!
const INVALID_TOKEN = 'invalid'

/**
 * Without a bearer token the request has no `authorization` header at all. The two ways to log in
 * to the live service rely on this, as they send their token or ticket in the body.
 */
function post(path: string, body: object, bearerToken?: string) {
  const headers: HeadersInit = bearerToken ? { authorization: `Bearer ${bearerToken}` } : {}
  return fetch(server.url + path, { method: 'POST', body: JSON.stringify(body), headers })
}

/** Resolves with the JSON of the response. Its `code` is 0 after a success. */
async function callLiveService(path: string, body: object, bearerToken?: string) {
  const response = await post(`/live-api/${path}`, body, bearerToken)
  return response.json()
}

/** Logs in to the live web app. Its requests need this token instead of the app's login token. */
async function createViewerToken(): Promise<string> {
  const { data } = await callLiveService('web/session', { velmoraToken: loginToken })
  return data
}

test('a ticket for a room requires a login', async () => {
  const { code } = await callLiveService('api/v1/app/live/entry-ticket', { velmoraToken: INVALID_TOKEN })
  expect(code).toBe(401)
})

test('a ticket for a room can be used once', async () => {
  const { data } = await callLiveService('api/v1/app/live/entry-ticket', { velmoraToken: loginToken })
  // Each call sends the same code again, so the only difference between the two results is that
  // the first call has used up the ticket.
  const redeemTicket = () => callLiveService('web/session', { velmoraAuthCode: data.velmoraAuthCode })
  expect((await redeemTicket()).code).toBe(0)
  expect((await redeemTicket()).code).toBe(401)
})

interface PaymentSession {
  orderNo: string
  paymentNo: string
  accessToken: string
}

/** Starts to pay for the handout of a room. */
async function startPayment(): Promise<PaymentSession> {
  // Each payment logs in to the web app anew, so two calls don't share the result of one login.
  const { data } = await callLiveService('web/pay', { liveId: publicRoom.id }, await createViewerToken())
  return data.session
}

/**
 * The two numbers go into the URL and the token into the header, so a test can combine parts of
 * different sessions.
 */
function checkSession({ orderNo, paymentNo, accessToken }: PaymentSession) {
  const path = `api/v1/app/commerce/orders/${orderNo}/payment/bridge-session?paymentNo=${paymentNo}`
  return callLiveService(path, {}, accessToken)
}

test('only the latest payment session of an order is valid, and only with its own token', async () => {
  const earlierSession = await startPayment()
  const latestSession = await startPayment()
  // The first order has not been paid, so there is no second one.
  expect(latestSession.orderNo).toBe(earlierSession.orderNo)

  // The earlier session is refused as a whole, because its token no longer fits. With the latest
  // token but the earlier payment number, the request itself is accepted, and only `valid` is
  // false. That is why the two checks read different fields.
  const responseToWrongToken = await checkSession(earlierSession)
  expect(responseToWrongToken.code).toBe(401)
  const responseToWrongNumber = await checkSession({ ...latestSession, paymentNo: earlierSession.paymentNo })
  expect(responseToWrongNumber.data.valid).toBe(false)
  expect((await checkSession(latestSession)).data.valid).toBe(true)
})

test('a closed room opens after the user has confirmed the invitation', async () => {
  const viewerToken = await createViewerToken()
  const { noticeCode, noticeTicket } = closedRoom.invitation!
  const enterRoom = () => callLiveService('web/view', { liveId: closedRoom.id }, viewerToken)
  // The reply to the wrong ticket isn't checked here. What counts is that the room stays closed
  // afterwards.
  await callLiveService('web/confirm', { noticeCode, noticeTicket: 'guessed' }, viewerToken)
  expect((await enterRoom()).msg).toBe('本场直播仅限受邀学员观看')

  await callLiveService('web/confirm', { noticeCode, noticeTicket }, viewerToken)
  expect((await enterRoom()).data.html).toContain(closedRoom.title)
})

test('an order can only be assigned to a live room with the token that the room has passed to the shop', async () => {
  // This address is outside `/live-api/`, and the test reads the HTTP status instead of a `code`
  // in the JSON.
  async function bindOrder(token: string) {
    const response = await post('/api/v1/app/purchase/order-binding', { traceId: 'T', orderNo: 'unknown' }, token)
    return response.status
  }
  expect(await bindOrder(await createViewerToken())).toBe(401)

  const { userId } = getSeedUser(server.db, 'main')
  // The token is issued directly in the server's database, without a visit to a room. It gets the
  // same trace id `T` that `bindOrder` sends.
  const { token } = issueToken(server.db, 'handOff', userId, 'T')
  // The server accepts the token, but doesn't find the order.
  expect(await bindOrder(token)).toBe(404)
})

test('diagnostics are only accepted with a login', async () => {
  // The status is returned without parsing the body, because a 204 response has none and `json()`
  // would reject.
  const sendDiagnostics = async (token: string) => {
    const response = await post('/web/meeting/tencent/replayDiagnostics', { events: [{ seq: 1 }] }, token)
    return response.status
  }
  expect(await sendDiagnostics(INVALID_TOKEN)).toBe(401)
  expect(await sendDiagnostics(loginToken)).toBe(204)
})
