/*
 * Checks with a simulated clock that a debounced function runs once per burst, and not after its
 * scope has stopped.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { debounce } from '@/composables'

afterEach(() => vi.useRealTimers())

test('a burst runs once, with what came last, and nothing runs after its component has ended', () => {
  vi.useFakeTimers()
  const searched: string[] = []
  const component = effectScope()
  const search = component.run(() => debounce((word: string) => searched.push(word), 500))!
  for (const word of ['睡', '睡眠']) {
    search(word)
    // Stops 1 ms short of the delay. The second word starts the wait anew, so nothing has run
    // after 998 ms.
    vi.advanceTimersByTime(499)
  }
  expect(searched).toEqual([])
  vi.advanceTimersByTime(1)
  search('饮食')
  component.stop()
  vi.advanceTimersByTime(500)
  expect(searched).toEqual(['睡眠'])
})
