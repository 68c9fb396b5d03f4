/** Tests the swipes with which users change the position, the volume and the brightness of a video. */

import { expect, test, vi } from 'vitest'
import { useSwipes } from '@/features/live/replay/useSwipes'

/**
 * The surface is 400 pixels high, so a finger that moves up by 100 of them adds a quarter to the
 * starting level of 0.5, which makes 0.75.
 */
const HEIGHT = 400
const surface = { clientWidth: 800, clientHeight: HEIGHT, setPointerCapture() {} }
const createEvent = (offsetX: number, offsetY: number, isPrimary = true) =>
  ({ offsetX, offsetY, isPrimary, currentTarget: surface }) as unknown as PointerEvent

test('a second finger on the video does not change the volume', () => {
  const onEnd = vi.fn()
  const { swipe, pointerListeners } = useSwipes({
    getLevel: () => 0.5,
    getDuration: () => 600,
    onMove() {},
    onEnd,
    onTap() {},
  })
  const { pointerdown, pointermove, pointerup } = pointerListeners
  pointerdown(createEvent(700, 200))
  pointermove(createEvent(700, 200 - HEIGHT / 4))
  expect(swipe.value).toEqual({ kind: 'volume', level: 0.75 })

  // If this finger counted, its 90 pixels downwards would change the level, and lifting it would
  // end the swipe too early. `onEnd` must run once, with the 0.75 of the first finger.
  const isPrimary = false
  pointerdown(createEvent(600, 300, isPrimary))
  pointermove(createEvent(600, 390, isPrimary))
  pointerup(createEvent(600, 390, isPrimary))
  pointermove(createEvent(700, 200 - HEIGHT / 4))
  pointerup(createEvent(700, 200 - HEIGHT / 4))
  expect(onEnd.mock.calls).toEqual([[{ kind: 'volume', level: 0.75 }]])
})
