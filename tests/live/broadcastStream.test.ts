/** The stream that the mock server provides for live broadcasts. */

import { expect, test } from 'vitest'
import { startHttpServer } from '../support/httpServer'

const SEGMENT_MS = 5000

const { server } = await startHttpServer()

// Players stop if the numbers decrease, as they would if they started again each day.
test('the numbers of the segments keep increasing at midnight', async () => {
  const nextMidnight = new Date().setUTCHours(24, 0, 0, 0)
  async function getFirstNumberAt(time: number) {
    server.db.now = () => time
    const response = await fetch(`${server.url}/broadcast/segments.m3u8`)
    const [, number] = /#EXT-X-MEDIA-SEQUENCE:(\d+)/.exec(await response.text())!
    return Number(number)
  }
  const lastNumberOfDay = await getFirstNumberAt(nextMidnight - SEGMENT_MS)
  expect(await getFirstNumberAt(nextMidnight)).toBe(lastNumberOfDay + 1)
})
