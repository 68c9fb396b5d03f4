// @vitest-environment node
import { request } from 'node:http'
import { expect, test } from 'vitest'
import type { CourseRecord } from '@/apis/records/lessons'
import { signMediaUrls } from '../../server/core/mediaUrls'
import { computeSignature } from '../../server/core/signature'
import { HOUR } from '../../server/core/time'
import { startHttpServer, SIGNATURE_SETTINGS } from '../support/httpServer'

const { server, sendRequest } = await startHttpServer()

test.each([
  { situation: 'with a valid signature', path: '/vlmr/web/getNavigationBar', code: 0 },
  { situation: 'with a wrong signature', path: '/vlmr/web/getNavigationBar', sign: 'wrong', code: 401 },
  { situation: 'for an unknown path', path: '/vlmr/web/no/such', code: 404 },
])('sends the code $code for a request $situation', async ({ path, sign, code }) => {
  const body = new URLSearchParams({ sign: sign ?? computeSignature({}, SIGNATURE_SETTINGS) })
  const response = await fetch(server.url + path, { method: 'POST', body })
  expect(await response.json()).toMatchObject({ code })
})

test('rejects a URL with an invalid encoding', async () => {
  expect((await fetch(`${server.url}/%zz`)).status).toBe(400)
})

test('rejects a range that starts after the end of a media file', async () => {
  const url = server.url + signMediaUrls('/media/sleep.webm', server.db)
  expect((await fetch(url, { headers: { range: 'bytes=99999999-' } })).status).toBe(416)
})

test('keeps running if the connection breaks during an upload', async () => {
  await new Promise((resolve) => {
    const upload = request(`${server.url}/upload/qiniu`, { method: 'POST', headers: { 'content-length': 1000 } })
    upload.on('error', () => setTimeout(resolve, 50))
    upload.write('half', () => setTimeout(() => upload.destroy(new Error('connection closed')), 50))
  })
  expect((await fetch(`${server.url}/static/logo.png`)).status).toBe(200)
})

test('sends new URLs for media files in each response, which expire after an hour', async () => {
  const COURSE_ID = 2011
  const loadCourse = async () => {
    const path = '/vlmr/web/study/v1.0/getCourseDetail'
    return (await sendRequest<CourseRecord>('main', path, { courseId: COURSE_ID })).data
  }
  const getStatus = async (url = '') => (await fetch(url)).status

  const course = await loadCourse()
  expect((await loadCourse()).videoAddress).not.toBe(course.videoAddress)
  expect(await getStatus(course.videoAddress!.split('?')[0]), 'without a signature').toBe(403)
  expect(await getStatus(`${course.videoAddress}?vframe/jpg/offset/0`), 'a frame of the video').toBe(200)

  const playlist = await (await fetch(course.videoM3u8Url!)).text()
  const segments = playlist.match(/\/media\/[^\s"]+/g)!.map((path) => server.url + path)
  const urls = [course.resourceAddress, course.videoAddress, course.videoM3u8Url, ...segments]
  for (const url of urls) expect(await getStatus(url), url).toBe(200)
  server.db.now = () => Date.now() + HOUR
  for (const url of urls) expect(await getStatus(url), `${url} after an hour`).toBe(403)
})
