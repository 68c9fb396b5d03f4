import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { debounce } from '@/composables'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

test('a debounced function runs its callback once, with the latest arguments, when the calls have stopped', () => {
  const callback = vi.fn()
  const search = effectScope().run(() => debounce(callback, 500))!
  search('睡')
  vi.advanceTimersByTime(499)
  search('睡眠')
  vi.advanceTimersByTime(499)
  expect(callback).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(callback).toHaveBeenCalledExactlyOnceWith('睡眠')
})

test('a debounced function runs nothing after its component was unmounted', () => {
  const callback = vi.fn()
  const component = effectScope()
  const search = component.run(() => debounce(callback, 500))!
  search('饮食')
  component.stop()
  vi.advanceTimersByTime(500)
  expect(callback).not.toHaveBeenCalled()
})
