import { afterAll, expect, test } from 'vitest'
import { users } from '../../server/core/users'
import { startMockServer } from '../../server/core/mockServer'

const server = await startMockServer({ salt: '', digest: 'sha256' })
users(server.db).tokens.set('login', 1001)
afterAll(server.close)

const post = (path: string, sent: object, bearer = '') =>
  fetch(server.url + path, {
    method: 'POST',
    body: JSON.stringify(sent),
    headers: { authorization: `Bearer ${bearer}` },
  })
const ask = async (path: string, sent: object, bearer?: string) =>
  (await post(`/live-api/${path}`, sent, bearer)).json()
const viewer = async () => (await ask('web/session', { velmoraToken: 'login' })).data

test('an entry code needs a login and works once', async () => {
  expect((await ask('api/v1/app/live/entry-ticket', { velmoraToken: 'other' })).code).toBe(401)
  const { data } = await ask('api/v1/app/live/entry-ticket', { velmoraToken: 'login' })
  expect([(await ask('web/session', data)).code, (await ask('web/session', data)).code]).toEqual([0, 401])
})

test('only the latest payment session counts, with its own bearer', async () => {
  const pay = async () => (await ask('web/pay', { liveId: 9 }, await viewer())).data.session
  const check = async ({ orderNo, paymentNo, accessToken }: Record<string, string>) => {
    const path = `api/v1/app/commerce/orders/${orderNo}/payment/bridge-session?paymentNo=${paymentNo}`
    const { code, data } = await ask(path, {}, accessToken)
    return data?.valid ?? code
  }
  const stale = await pay()
  const latest = await pay()
  expect(await Promise.all([stale, { ...latest, paymentNo: stale.paymentNo }, latest].map(check))).toEqual([
    401,
    false,
    true,
  ])
})

test('a closed room opens after its notice is confirmed', async () => {
  const bearer = await viewer()
  await ask('web/confirm', { noticeCode: 'N11', noticeTicket: 'guessed' }, bearer)
  expect((await ask('web/view', { liveId: 11 }, bearer)).msg).toBe('本场直播仅限受邀学员观看')
  await ask('web/confirm', { noticeCode: 'N11', noticeTicket: 'welcome' }, bearer)
  expect((await ask('web/view', { liveId: 11 }, bearer)).data.html).toContain('护眼答疑')
})

test('order bindings and diagnostics want their own bearers', async () => {
  const batch = (bearer: string) => post('/web/meeting/tencent/replayDiagnostics', { events: [{ seq: 1 }] }, bearer)
  const answers = [
    await post('/api/v1/app/purchase/order-binding', {}, await viewer()),
    await batch('other'),
    await batch('login'),
  ]
  expect(answers.map(({ status }) => status)).toEqual([401, 401, 204])
})
