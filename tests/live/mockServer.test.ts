/** Which tokens the mock server accepts in requests for live rooms, orders and diagnostics, and its live stream. */

import { expect, test } from 'vitest'
import { getSeedUser } from '../../server/core/users'
import { getRooms } from '../../server/live/rooms'
import { issueToken } from '../../server/live/tokens'
import { startHttpServer } from '../support/httpServer'

const { server, createToken } = await startHttpServer()
const loginToken = createToken('main')
const publicRoom = getRooms(server.db).find(({ invitation }) => !invitation)!
const closedRoom = getRooms(server.db).find(({ invitation }) => invitation)!

const post = (path: string, body: object, bearerToken = '') =>
  fetch(server.url + path, {
    method: 'POST',
    body: JSON.stringify(body),
    headers: { authorization: `Bearer ${bearerToken}` },
  })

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
  const { code } = await callLiveService('api/v1/app/live/entry-ticket', { velmoraToken: 'other' })
  expect(code).toBe(401)
})

test('a ticket for a room can be used once', async () => {
  const { data: ticket } = await callLiveService('api/v1/app/live/entry-ticket', { velmoraToken: loginToken })
  expect((await callLiveService('web/session', ticket)).code).toBe(0)
  expect((await callLiveService('web/session', ticket)).code).toBe(401)
})

interface PaymentSession {
  orderNo: string
  paymentNo: string
  accessToken: string
}

test('only the latest payment session of an order is valid, and only with its own token', async () => {
  async function startPayment(): Promise<PaymentSession> {
    const { data } = await callLiveService('web/pay', { liveId: publicRoom.id }, await createViewerToken())
    return data.session
  }
  const checkSession = ({ orderNo, paymentNo, accessToken }: PaymentSession) =>
    callLiveService(
      `api/v1/app/commerce/orders/${orderNo}/payment/bridge-session?paymentNo=${paymentNo}`,
      {},
      accessToken,
    )
  const earlierSession = await startPayment()
  const latestSession = await startPayment()
  // The first order has not been paid, so there is no second one.
  expect(latestSession.orderNo).toBe(earlierSession.orderNo)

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
  await callLiveService('web/confirm', { noticeCode, noticeTicket: 'guessed' }, viewerToken)
  expect((await enterRoom()).msg).toBe('本场直播仅限受邀学员观看')

  await callLiveService('web/confirm', { noticeCode, noticeTicket }, viewerToken)
  expect((await enterRoom()).data.html).toContain(closedRoom.title)
})

test('an order can only be reported with the token that the user got for the shop', async () => {
  async function reportOrder(token: string) {
    const response = await post('/api/v1/app/purchase/order-binding', { traceId: 'T', orderNo: 'unknown' }, token)
    return response.status
  }
  expect(await reportOrder(await createViewerToken())).toBe(401)

  const { userId } = getSeedUser(server.db, 'main')
  const { token } = issueToken(server.db, 'handOff', userId, 'T')
  // The server accepts the token, but doesn't find the order.
  expect(await reportOrder(token)).toBe(404)
})

test('diagnostics are only accepted with a login', async () => {
  const sendDiagnostics = async (token: string) => {
    const response = await post('/web/meeting/tencent/replayDiagnostics', { events: [{ seq: 1 }] }, token)
    return response.status
  }
  expect(await sendDiagnostics('other')).toBe(401)
  expect(await sendDiagnostics(loginToken)).toBe(204)
})

test('the numbers of the segments in the live stream keep increasing at midnight', async () => {
  const SEGMENT_MS = 5000
  const nextMidnight = new Date().setUTCHours(24, 0, 0, 0)
  async function getFirstSegmentAt(time: number) {
    server.db.now = () => time
    const response = await fetch(`${server.url}/broadcast/segments.m3u8`)
    const [, number] = /#EXT-X-MEDIA-SEQUENCE:(\d+)/.exec(await response.text())!
    return Number(number)
  }
  const lastOfDay = await getFirstSegmentAt(nextMidnight - SEGMENT_MS)
  expect(await getFirstSegmentAt(nextMidnight)).toBe(lastOfDay + 1)
})
