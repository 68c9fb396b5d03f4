// @vitest-environment node
import { afterAll, beforeEach, expect, test } from 'vitest'
import { users } from '../../server/core/users'
import { loadSignatureSettings } from '../../server/core/settings'
import { startMockServer } from '../../server/core/mockServer'

/** The real server needs Node's own network, so the app gets just what it asks of a browser. */
const server = await startMockServer(loadSignatureSettings())
Object.assign(globalThis, { window: globalThis, location: { origin: server.url } })
if (!globalThis.navigator) Object.assign(globalThis, { navigator: { userAgent: 'Android' } })
const { getAliOssToken } = await import('@/apis/common')
const { configureHttp } = await import('@/apis/http')
const { feedback } = await import('@/platform/feedback')
const { base64ToFile, readFile } = await import('@/platform/files')
const { uploadAliOss } = await import('@/services/uploads')

const STORE = '/upload/oss/velmora-demo'
const DOT = 'data:image/gif;base64,R0lGODlhAQABAAAAACw='
users(server.db).tokens.set('T', 1001)
afterAll(() => server.close())
beforeEach(() => configureHttp({ getToken: () => 'T' }))

test('an uploaded file can be fetched under the answered address', async () => {
  const path = await base64ToFile(DOT, 'dot.gif')
  const upload = uploadAliOss({ path }, true, 'avatars')
  expect(feedback.loadingOverlays.map(({ text }) => text)).toEqual(['上传中...'])
  const { success, data } = await upload
  expect(success).toBe(true)
  expect(data).toMatch(/\/velmora-demo\/avatars\/\d{13}\/\w{32}$/)
  expect(await (await readFile(data)).text()).toBe(await (await readFile(path)).text())
  expect(feedback.loadingOverlays).toEqual([])
})

test.each([
  ['the store refuses it', () => server.overrideResponse(STORE, { status: 403 })],
  ['the line breaks', () => server.overrideResponse(STORE, { dropRequest: true })],
  [
    'the pass is forged',
    () =>
      server.overrideResponse('/vlmr/web/getAliOssSignature', {
        data: { bucketName: 'velmora-demo', accessKeyId: 'mock-server', policy: 'e30=', signature: 'x' },
      }),
  ],
])('an upload fails when %s, and leaves no cover', async (_, prepare) => {
  prepare()
  await expect(uploadAliOss({ path: await base64ToFile(DOT, 'dot.gif') })).rejects.toMatchObject({
    msg: '上传失败',
    isSilent: false,
  })
  expect(feedback.loadingOverlays).toEqual([])
})

test('without a login the refusal of the pass is the failure', async () => {
  configureHttp({ getToken: () => '' })
  await expect(uploadAliOss({ path: DOT })).rejects.toMatchObject({ reason: 'loginExpired' })
  expect(feedback.loadingOverlays).toEqual([])
})

test('a file that could not be written is a failure', async () => {
  await expect(base64ToFile('data:image/png;base64,%%%', 'poster.png')).rejects.toThrow()
})

/** Sends a file to the store under a key of the sender's choice; answers the status. */
async function put(token: string, key: string, file: Blob) {
  configureHttp({ getToken: () => token })
  const { accessKeyId, policy, signature } = await getAliOssToken()
  const body = new FormData()
  for (const [name, value] of Object.entries({ key, policy, signature, OSSAccessKeyId: accessKeyId, file }))
    body.append(name, value)
  return (await fetch(server.url + STORE, { method: 'POST', body })).status
}
const stored = (key: string) => fetch(`${server.url}/upload/files/${key}`)

test.each([
  ['image/jpeg', 'image/jpeg'],
  ['video/webm;codecs=vp9', 'video/webm'],
  ['text/html', 'application/octet-stream'],
  ['image/svg+xml', 'application/octet-stream'],
  ['video/x+xml', 'application/octet-stream'],
  ['image/png,text/html', 'application/octet-stream'],
])('a file sent as %s is served as %s', async (type, served) => {
  await put('T', 'velmora-demo/typed', new Blob(['<script></script>'], { type }))
  expect((await stored('velmora-demo/typed')).headers.get('content-type')).toBe(served)
})

test("nobody overwrites another member's file", async () => {
  users(server.db).tokens.set('U', 1002)
  expect(await put('T', 'velmora-demo/mine', new Blob(['mine']))).toBe(204)
  expect(await put('U', 'velmora-demo/mine', new Blob(['theirs']))).toBe(403)
  expect(await (await stored('velmora-demo/mine')).text()).toBe('mine')
})
