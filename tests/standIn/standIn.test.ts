// @vitest-environment node
import { request } from 'node:http'
import { expect, test } from 'vitest'
import { expectedSign } from '../../server/core/signature'
import { realServer, SIGNING } from '../support/realServer'

/**
 * Both tests share this server, so the last request below also shows that it has survived the
 * earlier ones.
 */
const { server } = await realServer()

const codeOf = async (path: string, sign: string) =>
  (
    (await (await fetch(server.url + path, { method: 'POST', body: new URLSearchParams({ sign }) })).json()) as {
      code: number
    }
  ).code

test('refuses a wrong signature and an unknown path', async () => {
  // Signs no fields, because `codeOf` sends nothing besides the signature itself.
  const right = expectedSign({}, SIGNING)
  expect(await codeOf('/vlmr/web/getNavigationBar', right)).toBe(0)
  expect(await codeOf('/vlmr/web/getNavigationBar', 'x')).toBe(401)
  // The signature is right here, so the code can't come from the check of the signature.
  expect(await codeOf('/vlmr/web/no/such', right)).toBe(404)
})

test('outlives nonsense, and a browser that leaves in the middle of an upload', async () => {
  expect((await fetch(`${server.url}/%zz`)).status).toBe(400)
  expect((await fetch(`${server.url}/media/index.json`, { headers: { range: 'bytes=99999999-' } })).status).toBe(416)
  await new Promise((left) => {
    // Announces 1000 bytes but sends 4, so the server still expects 996 when the connection
    // breaks.
    const upload = request(`${server.url}/upload/qiniu`, { method: 'POST', headers: { 'content-length': 1000 } })
    // `destroy` with an error emits this event. Without a listener, Node would throw the error,
    // and the promise would stay pending.
    upload.on('error', () => setTimeout(left, 50))
    upload.write('half', () => setTimeout(() => upload.destroy(new Error('gone')), 50))
  })
  expect((await fetch(`${server.url}/static/logo.png`)).status).toBe(200)
})
