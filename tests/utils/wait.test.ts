/*
 * Pins that a promise settles as usual, or rejects with the given error once the time is up. Fake
 * timers save the wait.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { withTimeout } from '@/utils/wait'

const TIMEOUT_ERROR = new Error('too late')

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

test('withTimeout rejects after the timeout', async () => {
  // The expectation must be attached before the clock moves, or the rejection would have no
  // handler when it occurs.
  const rejected = expect(withTimeout(new Promise(() => {}), 5000, TIMEOUT_ERROR)).rejects.toBe(TIMEOUT_ERROR)
  await vi.advanceTimersByTimeAsync(5000)
  await rejected
})

test('withTimeout settles like the promise before the timeout, and removes its timer', async () => {
  await expect(withTimeout(Promise.resolve('4.4'), 5000, TIMEOUT_ERROR)).resolves.toBe('4.4')
  await expect(withTimeout(Promise.reject(new Error('offline')), 5000, TIMEOUT_ERROR)).rejects.toThrow('offline')
  expect(vi.getTimerCount()).toBe(0)
})
