import { expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'

test('the selected day changes at midnight if it was today, and stays if it was another day', async () => {
  vi.resetModules() // `today` starts with the time at which its module is loaded.
  vi.useFakeTimers({ now: new Date(2025, 4, 6, 23, 59) })
  const { today } = await import('@/store/today')
  const { useSelectedDay } = await import('@/composables/useSelectedDay')
  const [unchangedDay, earlierDay] = effectScope().run(() => [useSelectedDay(), useSelectedDay()])!
  earlierDay.value = new Date(2025, 4, 1).getTime()

  vi.advanceTimersByTime(65_000) // The app changes the day a few seconds after midnight.
  await nextTick()
  expect(today.value).toBe(new Date(2025, 4, 7).getTime())
  expect(unchangedDay.value).toBe(new Date(2025, 4, 7).getTime())
  expect(earlierDay.value).toBe(new Date(2025, 4, 1).getTime())
  vi.useRealTimers()
})
