/** Tests whether a looping sound reports that it can't play. */

import { expect, test, vi } from 'vitest'
import { createLoopingSound } from '@/platform/sound'

test.each([
  { case: 'the browser allows sound only after a tap', errorName: 'NotAllowedError', isPaused: true },
  { case: 'the file is missing', errorName: 'NotSupportedError', isPaused: true },
  { case: 'the sound was paused while it was loading', errorName: 'AbortError', isPaused: false },
])('if $case, `onPause` runs: $isPaused', async ({ errorName, isPaused }) => {
  // Only the name tells the cases apart, as the message is always the same.
  const error = Object.assign(new Error('failed'), { name: errorName })
  // This can't be an arrow function, because `new` doesn't work with those. The object it returns
  // replaces the new instance.
  vi.stubGlobal('Audio', function createElement() {
    return { play: () => Promise.reject(error) }
  })
  const onPause = vi.fn()
  createLoopingSound('/music.mp3', onPause).play()
  // Lets the handler of the rejected promise run before the check.
  await Promise.resolve()
  expect(onPause).toHaveBeenCalledTimes(isPaused ? 1 : 0)
})
