/** Tests the controls on the video of a replay. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import ReplayControls from '@/features/live/replay/ReplayControls.vue'
import { advanceTime } from '../support/clock'
import { dispatchOnInput, renderOnPage, replaceText } from '../support/renderOnPage'

/** After this time without a touch, the progress bar has disappeared. */
const IDLE_MS = 10_000

beforeEach(() => {
  // With fake timers, the two idle periods of 10 seconds pass without real waiting.
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

test('the progress bar only disappears after the user has let go of the slider', async () => {
  const models = { fullscreen: false, volume: 1, brightness: 1 }
  const props = { position: 10, duration: 100, speed: 1, playing: true, waiting: false, ...models }
  await renderOnPage(() => h(ReplayControls, props))
  const isBarHidden = () => document.querySelector('.faded') !== null

  // A new value alone does not count as letting go. The whole idle time passes here, and the bar
  // has to stay.
  await replaceText('50')
  await advanceTime(IDLE_MS)
  expect(isBarHidden()).toBe(false)

  // The `change` event stands for letting go. The idle time starts again from here, so the bar is
  // still visible right after the event and gone 10,000 ms later.
  await dispatchOnInput('change')
  expect(isBarHidden()).toBe(false)
  await advanceTime(IDLE_MS)
  expect(isBarHidden()).toBe(true)
})
