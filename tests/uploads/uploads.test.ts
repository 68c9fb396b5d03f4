// @vitest-environment node
/**
 * Before the app uploads a file to the object store, it gets a signed policy from the platform's server, which allows
 * the upload. In these tests, the mock server plays both parts.
 */

import { afterAll, beforeEach, describe, expect, test } from 'vitest'
import { loadSignatureSettings } from '../../server/core/settings'
import { startMockServer } from '../../server/core/mockServer'
import { getSeedUser, getLoginTokens } from '../../server/core/users'

const server = await startMockServer(loadSignatureSettings())
afterAll(() => server.close())

// The tests run in Node, because its `fetch` can reach the mock server. The app's modules need these browser globals as
// soon as they are loaded, so they are imported afterwards.
Object.assign(globalThis, { window: globalThis, location: { origin: server.url } })
// Only newer versions of Node have a `navigator`.
if (!globalThis.navigator) Object.assign(globalThis, { navigator: { userAgent: 'Android' } })
const { configureHttp } = await import('@/apis/http')
const { feedback } = await import('@/platform/feedback')
const { base64ToFile, readFile } = await import('@/platform/files')
const { uploadToObjectStore, uploadFile } = await import('@/services/uploads')

const STORE_PATH = '/upload/oss/velmora-demo'
const POLICY_PATH = '/vlmr/web/getAliOssSignature'
const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACw='
const createPictureFile = async () => ({ path: await base64ToFile(PICTURE, 'picture.gif') })

const TOKEN = 'token'
getLoginTokens(server.db).set(TOKEN, getSeedUser(server.db, 'main').userId)
beforeEach(() => configureHttp({ getToken: () => TOKEN }))

const getOverlayTexts = () => feedback.loadingOverlays.map(({ text }) => text)

describe('uploadToObjectStore', () => {
  test('the upload resolves with the address at which the file can be loaded', async () => {
    const picture = await createPictureFile()
    const showsLoading = true
    const { success, data: address } = await uploadToObjectStore(picture, showsLoading, 'avatars')
    expect(success).toBe(true)
    // The folder contains the time in ms, and the name of the file is random.
    expect(address).toMatch(/\/velmora-demo\/avatars\/\d{13}\/\w{32}$/)
    const storedPicture = await readFile(address)
    const originalPicture = await readFile(picture.path)
    expect(await storedPicture.text()).toBe(await originalPicture.text())
  })

  test('a loading overlay is visible until the upload is complete', async () => {
    const upload = uploadToObjectStore(await createPictureFile())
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
        data: { bucketName: 'velmora-demo', accessKeyId: 'mock-server', policy: btoa('{}'), signature: 'invalid' },
      },
    },
  ])('the upload rejects with a message for the user if $reason', async ({ path, response }) => {
    server.overrideNextResponse(path, response)
    await expect(uploadToObjectStore(await createPictureFile())).rejects.toMatchObject({
      msg: '上传失败',
      needsNoMessage: false,
    })
    expect(getOverlayTexts()).toEqual([])
  })

  test('the upload rejects with the reason `loginExpired` if the user isn’t logged in any more', async () => {
    configureHttp({ getToken: () => '' })
    await expect(uploadToObjectStore(await createPictureFile())).rejects.toMatchObject({ reason: 'loginExpired' })
    expect(getOverlayTexts()).toEqual([])
  })
})

// If the reason were `responseLost`, the app would take the file for one that the store may have received.
test('a file that can’t be read isn’t reported as a lost response', async () => {
  const missingFile = { path: `${server.url}/missing.png` }
  await expect(uploadFile(server.url + STORE_PATH, {}, missingFile)).rejects.toMatchObject({ reason: 'other' })
})

test('base64ToFile rejects an invalid picture', async () => {
  await expect(base64ToFile('data:image/png;base64,%%%', 'poster.png')).rejects.toThrow()
})
