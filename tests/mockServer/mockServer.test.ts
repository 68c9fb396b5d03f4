// @vitest-environment node
/** How the mock server responds to HTTP requests. */

import { request } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import type { CourseRecord } from '@/apis/records/lessons'
import { signMediaUrls } from '../../server/core/mediaUrls'
import { startMockServer } from '../../server/core/mockServer'
import { computeSignature } from '../../server/core/signature'
import { HOUR } from '../../server/core/time'
import { getSeedUser } from '../../server/core/users'
import { SIGNATURE_SETTINGS, startHttpServer } from '../support/httpServer'

/**
 * The server runs in the process of the tests, so they can read its `errors` and replace methods
 * of its `db`.
 */
const { server, sendRequest } = await startHttpServer()

// The tests share one server.
beforeEach(() => void server.errors.splice(0))

const getStatus = async (url: string, headers?: HeadersInit) => (await fetch(url, { headers })).status

test.each([
  { situation: 'with a valid signature', path: '/vlmr/web/getNavigationBar', code: 0 },
  { situation: 'with a wrong signature', path: '/vlmr/web/getNavigationBar', sign: 'wrong', code: 401 },
  { situation: 'for an unknown path', path: '/vlmr/web/no/such', code: 404 },
])('the server sends the code $code for a request $situation', async ({ path, sign, code }) => {
  // The signature is that of a request without fields. The case with the unknown path has a valid
  // one too, so its code 404 can't come from the signature.
  const body = new URLSearchParams({ sign: sign ?? computeSignature({}, SIGNATURE_SETTINGS) })
  const response = await fetch(server.url + path, { method: 'POST', body })
  // The code is a field of the JSON body. The HTTP status isn't checked here.
  expect(await response.json()).toMatchObject({ code })
})

test('the server rejects a URL with an invalid encoding', async () => {
  // `%zz` isn't a valid escape sequence, and decoding it with `decodeURIComponent` throws an
  // error. `fetch` sends it unchanged.
  expect(await getStatus(`${server.url}/%zz`)).toBe(400)
})

test('the server rejects a range that starts after the end of a media file', async () => {
  // The URL is signed so that a missing signature can't be the reason for the rejection.
  const url = server.url + signMediaUrls('/media/sleep.webm', server.db)
  expect(await getStatus(url, { range: 'bytes=99999999-' })).toBe(416)
})

test('the server keeps running if the connection breaks during an upload', async () => {
  // The header announces 1000 bytes, but only 18 follow, so the server is still waiting for the
  // rest when the connection breaks.
  const upload = request(`${server.url}/upload/qiniu`, { method: 'POST', headers: { 'content-length': 1000 } })
  upload.on('error', () => {}) // Node reports the broken connection as an error.
  upload.write('only the beginning')
  await wait(50) // The server receives the beginning.
  upload.destroy()
  await wait(50) // The server notices that the connection is broken.
  // Another request shows that the process still responds, and the empty list that the broken
  // upload doesn't count as an error of the server.
  expect(await getStatus(`${server.url}/static/logo.png`)).toBe(200)
  expect(server.errors).toEqual([])
})

test('the avatar that is missing on purpose is not found', async () => {
  const { headImgUrl } = getSeedUser(server.db, 'salesperson')
  expect(await getStatus(server.url + headImgUrl)).toBe(404)
})

// The tests that open all pages expect that there are no such errors.
test('the server records its own errors, also those outside of the API', async () => {
  // The URL is signed before the clock is replaced, so that the failure happens while the server
  // handles the request.
  const url = server.url + signMediaUrls('/media/sleep.webm', server.db)
  vi.spyOn(server.db, 'now').mockImplementation(() => {
    throw new Error('clock failed')
  })
  expect(await getStatus(url)).toBe(500)
  // The list must contain exactly this one error, which works because it is emptied before each
  // test.
  expect(server.errors).toEqual([expect.stringContaining('clock failed')])
})

test('the server sends the files of an app, whose folder may end with a slash', async () => {
  const appServer = await startMockServer({ ...SIGNATURE_SETTINGS, app: 'docs/' })
  // This also closes the second server if an expectation fails.
  onTestFinished(appServer.close)
  expect(await getStatus(`${appServer.url}/building.md`)).toBe(200)
  // With a plain `/../`, `fetch` would shorten the path before sending it. The encoded slash gets
  // the two dots to the server, where the decoded path would lead out of `docs` to an existing
  // file.
  expect(await getStatus(`${appServer.url}/..%2fpackage.json`)).toBe(404)
})

describe('media files', () => {
  /** This course has both audio and video. */
  const COURSE_ID = 2011
  const loadCourse = async () => {
    const path = '/vlmr/web/study/v1.0/getCourseDetail'
    const { data } = await sendRequest<CourseRecord>('main', path, { courseId: COURSE_ID })
    // The cast only affects the types. A field that is missing in the response would still be
    // `undefined` here.
    return data as Required<CourseRecord>
  }

  test('media files have a new URL in each response', async () => {
    const course = await loadCourse()
    // Both URLs belong to the same course, so only the way in which they are signed can make them
    // different.
    expect((await loadCourse()).videoAddress).not.toBe(course.videoAddress)
  })

  test('media files are only sent for signed URLs', async () => {
    const { videoAddress } = await loadCourse()
    expect(await getStatus(videoAddress)).toBe(200)
    // The signature is in the query, so the part before the question mark is the bare address of
    // the file.
    const [unsignedUrl] = videoAddress.split('?')
    expect(await getStatus(unsignedUrl)).toBe(403)
  })

  test('a frame of a video can be loaded as a picture', async () => {
    const { videoAddress } = await loadCourse()
    // The URL already has a query with its signature, and the app appends this as a second one.
    const response = await fetch(`${videoAddress}?vframe/jpg/offset/0`)
    expect(response.headers.get('content-type')).toMatch('image/')
  })

  test('the URLs of media files expire after an hour, also those in the playlist of a video', async () => {
    const { resourceAddress, videoAddress, videoM3u8Url } = await loadCourse()
    const playlistResponse = await fetch(videoM3u8Url)
    const playlist = await playlistResponse.text()
    // The pattern stops at white space and at quotes, so it finds paths on their own line as well
    // as those in a quoted attribute. A playlist without any such path fails the test, since
    // `match` then returns `null`.
    const segments = playlist.match(/\/media\/[^\s"]+/g)!.map((path) => server.url + path)
    const urls = [resourceAddress, videoAddress, videoM3u8Url, ...segments]
    // All URLs must work first. Otherwise, the status 403 below could have another reason than
    // their age. The second argument of `expect` shows which URL failed.
    for (const url of urls) expect(await getStatus(url), url).toBe(200)

    // Moving the server's clock replaces the wait. The URLs were signed a moment ago, so at this
    // time they are at least one hour old.
    vi.spyOn(server.db, 'now').mockImplementation(() => Date.now() + HOUR)
    for (const url of urls) expect(await getStatus(url), `${url} after an hour`).toBe(403)
  })
})
