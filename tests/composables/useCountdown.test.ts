/*
 * Runs a countdown under fake timers and checks its text, its seconds left, its calls of `onEnd`
 * and its cleanup. `startCountdown` hands the tests the ref with the end time, so they can move or
 * remove it while the countdown runs. The clock then advances through `advanceTime`, or jumps
 * without running timers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { secondsFromNow, useCountdown } from '@/composables'
import { advanceTime } from '../support/clock'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * The effect scope takes the place of a component: stopping it disposes of what `useCountdown` has
 * set up, as unmounting would.
 */
function startCountdown(seconds: number) {
  const endTime = ref<number | undefined>(secondsFromNow(seconds))
  const onEnd = vi.fn()
  const scope = effectScope()
  const countdown = scope.run(() => useCountdown(() => endTime.value, onEnd))!
  return { endTime, onEnd, scope, countdown }
}

test('the countdown shows the right time after the phone has slept', async () => {
  const { countdown, onEnd } = startCountdown(3600)
  expect(countdown.text.value).toBe('01:00:00')
  // The jump leaves 10 of the 3600 seconds, and the next second leaves 9. A countdown that
  // subtracted one per tick would show 3599.
  vi.setSystemTime(secondsFromNow(3590)) // No timer runs meanwhile.
  await advanceTime(1000)
  expect(countdown.secondsLeft.value).toBe(9)
  expect(onEnd).not.toHaveBeenCalled()
})

test('the countdown runs `onEnd` once for each end time, even if this time has already passed', async () => {
  const { endTime, countdown, onEnd } = startCountdown(9)
  await advanceTime(60_000)
  expect(countdown.isOver.value).toBe(true)
  expect(onEnd).toHaveBeenCalledTimes(1)

  endTime.value = secondsFromNow(-5)
  await advanceTime() // `onEnd` runs in a timer of its own.
  expect(onEnd).toHaveBeenCalledTimes(2)
})

test('the countdown stops when its end time is removed', async () => {
  const { endTime, countdown, onEnd } = startCountdown(5)
  endTime.value = undefined
  await advanceTime(6000)
  expect(countdown.text.value).toBe('')
  expect(countdown.isOver.value).toBe(false)
  expect(onEnd).not.toHaveBeenCalled()
})

test('the countdown leaves no timer behind when its component is unmounted', async () => {
  const { scope, onEnd } = startCountdown(5)
  scope.stop()
  expect(vi.getTimerCount()).toBe(0)
  await advanceTime(6000)
  expect(onEnd).not.toHaveBeenCalled()
})
