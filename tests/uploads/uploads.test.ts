// @vitest-environment node
/**
 * Before the app uploads a file to the object store, it gets a signed policy from the platform's server, which allows
 * the upload. In these tests, the mock server plays both parts.
 */

import { afterAll, beforeEach, describe, expect, test } from 'vitest'
import { loadSignatureSettings } from '../../server/core/settings'
import { startMockServer } from '../../server/core/mockServer'
import { getSeedUser, getLoginTokens, type SeedUserKey } from '../../server/core/users'

const server = await startMockServer(loadSignatureSettings())
afterAll(() => server.close())

// The tests run in Node, because its `fetch` can reach the mock server. The app's modules need these browser globals as
// soon as they are loaded, so they are imported afterwards.
Object.assign(globalThis, { window: globalThis, location: { origin: server.url } })
if (!globalThis.navigator) Object.assign(globalThis, { navigator: { userAgent: 'Android' } })
const { getAliOssToken } = await import('@/apis/uploads')
const { configureHttp } = await import('@/apis/http')
const { feedback } = await import('@/platform/feedback')
const { base64ToFile, readFile } = await import('@/platform/files')
const { uploadAliOss, uploadFile } = await import('@/services/uploads')

const STORE_PATH = '/upload/oss/velmora-demo'
const POLICY_PATH = '/vlmr/web/getAliOssSignature'
const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACw='
const createPictureFile = async () => ({ path: await base64ToFile(PICTURE, 'picture.gif') })

function logIn(user: SeedUserKey) {
  const token = `token-${user}`
  getLoginTokens(server.db).set(token, getSeedUser(server.db, user).userId)
  configureHttp({ getToken: () => token })
}
beforeEach(() => logIn('main'))

const getOverlayTexts = () => feedback.loadingOverlays.map(({ text }) => text)

describe('uploadAliOss', () => {
  test('resolves with the address at which the file can be loaded', async () => {
    const picture = await createPictureFile()
    const showsLoading = true
    const { success, data: address } = await uploadAliOss(picture, showsLoading, 'avatars')
    expect(success).toBe(true)
    expect(address).toMatch(/\/velmora-demo\/avatars\/\d{13}\/\w{32}$/)
    const storedPicture = await readFile(address)
    const originalPicture = await readFile(picture.path)
    expect(await storedPicture.text()).toBe(await originalPicture.text())
  })

  test('shows a loading overlay until the upload is complete', async () => {
    const upload = uploadAliOss(await createPictureFile())
    expect(getOverlayTexts()).toEqual(['上传中...'])
    await upload
    expect(getOverlayTexts()).toEqual([])
  })

  test.each([
    { reason: 'the store rejects the file', path: STORE_PATH, response: { status: 403 } },
    { reason: 'the connection is lost', path: STORE_PATH, response: { dropRequest: true } },
    {
      reason: 'the signature of the policy is invalid',
      path: POLICY_PATH,
      response: {
        data: { bucketName: 'velmora-demo', accessKeyId: 'mock-server', policy: 'e30=', signature: 'invalid' },
      },
    },
  ])('rejects with a message for the user if $reason', async ({ path, response }) => {
    server.overrideNextResponse(path, response)
    await expect(uploadAliOss(await createPictureFile())).rejects.toMatchObject({ msg: '上传失败', isSilent: false })
    expect(getOverlayTexts()).toEqual([])
  })

  test('rejects with the reason `loginExpired` if the user isn’t logged in any more', async () => {
    configureHttp({ getToken: () => '' })
    await expect(uploadAliOss(await createPictureFile())).rejects.toMatchObject({ reason: 'loginExpired' })
    expect(getOverlayTexts()).toEqual([])
  })
})

test('a file that can’t be read doesn’t count as an upload whose response was lost', async () => {
  const missingFile = { path: `${server.url}/missing.png` }
  await expect(uploadFile(server.url + STORE_PATH, {}, missingFile)).rejects.toMatchObject({ reason: 'other' })
})

test('base64ToFile rejects an invalid picture', async () => {
  await expect(base64ToFile('data:image/png;base64,%%%', 'poster.png')).rejects.toThrow()
})

describe('the mock server’s object store', () => {
  const loadFile = (key: string) => fetch(`${server.url}/upload/files/${key}`)

  /** Uploads a file as the current user, and returns the HTTP status. */
  async function upload(key: string, file: Blob): Promise<number> {
    const { accessKeyId, policy, signature } = await getAliOssToken()
    const form = new FormData()
    const fields = { key, policy, signature, OSSAccessKeyId: accessKeyId }
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    form.append('file', file)
    const { status } = await fetch(server.url + STORE_PATH, { method: 'POST', body: form })
    return status
  }

  // If the server sent uploads as HTML or SVG, users could upload a page with scripts, and send its address to others.
  test.each([
    { uploadedAs: 'image/jpeg', servedAs: 'image/jpeg' },
    { uploadedAs: 'video/webm;codecs=vp9', servedAs: 'video/webm' },
    { uploadedAs: 'text/html', servedAs: 'application/octet-stream' },
    { uploadedAs: 'image/svg+xml', servedAs: 'application/octet-stream' },
    { uploadedAs: 'video/x+xml', servedAs: 'application/octet-stream' },
    { uploadedAs: 'image/png,text/html', servedAs: 'application/octet-stream' },
  ])('serves $uploadedAs as $servedAs', async ({ uploadedAs, servedAs }) => {
    const key = 'velmora-demo/page'
    expect(await upload(key, new Blob(['<script></script>'], { type: uploadedAs }))).toBe(204)
    const { headers } = await loadFile(key)
    expect(headers.get('content-type')).toBe(servedAs)
  })

  test('doesn’t let a user replace the file of another user', async () => {
    const key = 'velmora-demo/text'
    expect(await upload(key, new Blob(['original']))).toBe(204)
    logIn('customer')
    expect(await upload(key, new Blob(['replacement']))).toBe(403)
    const file = await loadFile(key)
    expect(await file.text()).toBe('original')
  })
})
