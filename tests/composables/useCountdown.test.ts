import { afterEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { secondsFromNow, useCountdown } from '@/composables'

afterEach(() => {
  vi.useRealTimers()
})

test('a countdown goes by the clock, ends once for each moment, and dies with its page', async () => {
  vi.useFakeTimers()
  const over = vi.fn()
  const end = ref<number | undefined>(secondsFromNow(3600))
  const scope = effectScope()
  const countdown = scope.run(() => useCountdown(() => end.value, over))!
  expect(countdown.text.value).toBe('01:00:00')

  vi.setSystemTime(secondsFromNow(3590)) // the phone slept
  await vi.advanceTimersByTimeAsync(1000)
  expect([countdown.secondsLeft.value, over.mock.calls.length]).toEqual([9, 0])
  await vi.advanceTimersByTimeAsync(60_000)
  expect([countdown.isOver.value, over.mock.calls.length]).toEqual([true, 1])

  end.value = secondsFromNow(0)
  await vi.advanceTimersByTimeAsync(10)
  expect(over).toHaveBeenCalledTimes(2)
  end.value = secondsFromNow(5)
  await vi.advanceTimersByTimeAsync(10)
  scope.stop()
  expect([countdown.isOver.value, vi.getTimerCount()]).toEqual([false, 0])
})
