import { afterEach, describe, expect, it, vi } from 'vitest'
import { compareNumericVersions, compareVersions, shouldShowIosHomeConfig } from '@/utils/versions'
import { withTimeout } from '@/utils/wait'

afterEach(() => vi.useRealTimers())

describe('versions', () => {
  it.each([
    ['4.4', '4.4.0', 0, 0],
    ['4.10.0', '4.9.9', 1, 1],
    ['4.04', '4.4', 0, 0],
    ['4.4.477', '4.4.478', -1, -1],
    ['', '4.4.478', -1, undefined],
    ['4.4.479b', '4.4.478', 1, undefined],
  ])('compares %s with %s', (a, b, loose, strict) => {
    expect([compareVersions(a, b), compareNumericVersions(a, b)]).toEqual([loose, strict])
  })

  it('hides the home configuration only from a newer app', () => {
    expect(['4.4.477', '4.4.478', '', undefined].map((online) => shouldShowIosHomeConfig('4.4.478', online))).toEqual([
      false,
      true,
      true,
      true,
    ])
  })

  it('gives up after the time and drops the timer before', async () => {
    vi.useFakeTimers()
    const tooLate = new Error('too late')
    const late = expect(withTimeout(new Promise(() => {}), 5000, tooLate)).rejects.toBe(tooLate)
    await vi.advanceTimersByTimeAsync(5000)
    await late
    await expect(withTimeout(Promise.resolve('4.4'), 5000, tooLate)).resolves.toBe('4.4')
    await expect(withTimeout(Promise.reject(new Error('offline')), 5000, tooLate)).rejects.toThrow('offline')
    expect(vi.getTimerCount()).toBe(0)
  })
})
