/** Tests the player for the stream of a broadcast. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { attachVideoSource } from '@/components/video/attachVideoSource'
import BroadcastVideo from '@/features/live/broadcast/BroadcastVideo.vue'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/components/video/attachVideoSource', () => ({ attachVideoSource: vi.fn(() => () => {}) }))

const MINUTE_MS = 60_000

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

test('a stream that stalls is loaded again, even if its URL stays the same', async () => {
  const component = () => h(BroadcastVideo, { streamUrl: '/live.m3u8', fullscreen: false, interrupted: false })
  await runInPage(() => {}, { component })
  expect(attachVideoSource).toHaveBeenCalledTimes(1)
  // The video has no real source, so its position never changes. The app compares the position once a minute.
  await advanceTime(2 * MINUTE_MS)
  expect(attachVideoSource).toHaveBeenCalledTimes(2)
})
