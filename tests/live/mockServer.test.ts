import { afterAll, expect, test } from 'vitest'
import { getUsers } from '../../server/core/users'
import { startMockServer } from '../../server/core/mockServer'

/** The mock server's live service, and how it checks who sends a request. */

const LOGIN_TOKEN = 'login'
const USER_ID = 1001
const OPEN_ROOM_ID = 9
const CLOSED_ROOM_ID = 11

const server = await startMockServer({ salt: '', digest: 'sha256' })
getUsers(server.db).tokens.set(LOGIN_TOKEN, USER_ID)
afterAll(server.close)

const post = (path: string, body: object, bearerToken = '') =>
  fetch(server.url + path, {
    method: 'POST',
    body: JSON.stringify(body),
    headers: { authorization: `Bearer ${bearerToken}` },
  })
async function callLiveService(path: string, body: object, bearerToken?: string) {
  const response = await post(`/live-api/${path}`, body, bearerToken)
  return response.json()
}
/** Resolves with the token for requests from inside a room. */
async function createViewerToken(): Promise<string> {
  const { data } = await callLiveService('web/session', { velmoraToken: LOGIN_TOKEN })
  return data
}

test('a ticket for a room requires a login', async () => {
  const { code } = await callLiveService('api/v1/app/live/entry-ticket', { velmoraToken: 'other' })
  expect(code).toBe(401)
})

test('a ticket for a room can be used once', async () => {
  const { data: ticket } = await callLiveService('api/v1/app/live/entry-ticket', { velmoraToken: LOGIN_TOKEN })
  expect((await callLiveService('web/session', ticket)).code).toBe(0)
  expect((await callLiveService('web/session', ticket)).code).toBe(401)
})

test('only the latest payment session of an order is valid, and only with its own token', async () => {
  async function startPayment(): Promise<Record<string, string>> {
    const { data } = await callLiveService('web/pay', { liveId: OPEN_ROOM_ID }, await createViewerToken())
    return data.session
  }
  const checkSession = ({ orderNo, paymentNo, accessToken }: Record<string, string>) =>
    callLiveService(
      `api/v1/app/commerce/orders/${orderNo}/payment/bridge-session?paymentNo=${paymentNo}`,
      {},
      accessToken,
    )
  const earlierSession = await startPayment()
  const latestSession = await startPayment()
  expect((await checkSession(earlierSession)).code).toBe(401)
  const mixedSession = { ...latestSession, paymentNo: earlierSession.paymentNo }
  expect((await checkSession(mixedSession)).data.valid).toBe(false)
  expect((await checkSession(latestSession)).data.valid).toBe(true)
})

test('a closed room opens after the user has confirmed the invitation', async () => {
  const viewerToken = await createViewerToken()
  const openRoom = () => callLiveService('web/view', { liveId: CLOSED_ROOM_ID }, viewerToken)
  await callLiveService('web/confirm', { noticeCode: 'N11', noticeTicket: 'guessed' }, viewerToken)
  expect((await openRoom()).msg).toBe('本场直播仅限受邀学员观看')

  await callLiveService('web/confirm', { noticeCode: 'N11', noticeTicket: 'welcome' }, viewerToken)
  expect((await openRoom()).data.html).toContain('护眼答疑')
})

test('an order cannot be reported with the token of a viewer', async () => {
  const response = await post('/api/v1/app/purchase/order-binding', {}, await createViewerToken())
  expect(response.status).toBe(401)
})

test('diagnostics are only accepted with a login', async () => {
  const sendDiagnostics = (token: string) =>
    post('/web/meeting/tencent/replayDiagnostics', { events: [{ seq: 1 }] }, token)
  expect((await sendDiagnostics('other')).status).toBe(401)
  expect((await sendDiagnostics(LOGIN_TOKEN)).status).toBe(204)
})
