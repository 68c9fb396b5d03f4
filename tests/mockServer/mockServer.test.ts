// @vitest-environment node
import { request } from 'node:http'
import { expect, test } from 'vitest'
import type { CourseRecord } from '@/apis/records/lessons'
import { signMediaUrls } from '../../server/core/mediaUrls'
import { computeSignature } from '../../server/core/signature'
import { startHttpServer, SIGNATURE_SETTINGS } from '../support/httpServer'

const { server, sendRequest } = await startHttpServer()

const codeOf = async (path: string, sign: string) =>
  (
    (await (await fetch(server.url + path, { method: 'POST', body: new URLSearchParams({ sign }) })).json()) as {
      code: number
    }
  ).code

test('refuses a wrong signature and an unknown path', async () => {
  const right = computeSignature({}, SIGNATURE_SETTINGS)
  expect(await codeOf('/vlmr/web/getNavigationBar', right)).toBe(0)
  expect(await codeOf('/vlmr/web/getNavigationBar', 'x')).toBe(401)
  expect(await codeOf('/vlmr/web/no/such', right)).toBe(404)
})

test('outlives nonsense, and a browser that leaves in the middle of an upload', async () => {
  expect((await fetch(`${server.url}/%zz`)).status).toBe(400)
  const sound = server.url + signMediaUrls('/media/sleep.webm', server.db)
  expect((await fetch(sound, { headers: { range: 'bytes=99999999-' } })).status).toBe(416)
  await new Promise((left) => {
    const upload = request(`${server.url}/upload/qiniu`, { method: 'POST', headers: { 'content-length': 1000 } })
    upload.on('error', () => setTimeout(left, 50))
    upload.write('half', () => setTimeout(() => upload.destroy(new Error('gone')), 50))
  })
  expect((await fetch(`${server.url}/static/logo.png`)).status).toBe(200)
})

test('each answer names a recording by another address, which is of no use after an hour', async () => {
  const ask = async () =>
    (await sendRequest<CourseRecord>('main', '/vlmr/web/study/v1.0/getCourseDetail', { courseId: 2011 })).data
  const statusOf = async (address = '') => (await fetch(address)).status
  const [one, other] = [await ask(), await ask()]
  expect(other.videoAddress).not.toBe(one.videoAddress)
  const addresses = [one.resourceAddress, one.videoAddress, one.videoM3u8Url]
  const pieces = (await (await fetch(one.videoM3u8Url!)).text())
    .match(/\/media\/[^\s"]+/g)!
    .map((path) => server.url + path)
  const all = [...addresses, ...pieces]
  expect(await Promise.all(all.map(statusOf))).toEqual(all.map(() => 200))
  expect(await statusOf(one.videoAddress!.split('?')[0])).toBe(403)
  expect(await statusOf(`${one.videoAddress}?vframe/jpg/offset/0`)).toBe(200)
  server.db.now = () => Date.now() + 3_600_000
  expect(await Promise.all(all.map(statusOf))).toEqual(all.map(() => 403))
})
