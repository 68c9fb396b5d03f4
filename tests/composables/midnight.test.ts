import { effectScope, nextTick } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { useRequest } from '@/composables'
import { reopenAppAt, waitForPromises } from '../support/clock'

afterEach(() => vi.useRealTimers())

test('today moves on at midnight, and an open page with it unless another day was picked', async () => {
  vi.resetModules()
  vi.useFakeTimers({ now: new Date(2025, 4, 6, 23, 59) })
  const { today } = await import('@/store/today')
  const { useSelectedDay } = await import('@/composables/useSelectedDay')
  const [open, picked] = effectScope().run(() => [useSelectedDay(), useSelectedDay()])!
  picked.value = new Date(2025, 4, 1).getTime()
  vi.advanceTimersByTime(65_000)
  await nextTick()
  expect([today.value, open.value, picked.value].map((time) => new Date(time).getDate())).toEqual([7, 7, 1])
})

test('a daily record takes yesterday’s answer away, also one that is on its way or when today’s is lost', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await reopenAppAt(new Date(2025, 4, 6, 23, 59))
  const load = vi.fn(async () => '已打卡')
  const [daily, lasting] = effectScope().run(() => [useRequest(load, { reloadAtMidnight: true }), useRequest(load)])!
  await waitForPromises()

  let answer = (_: string) => {}
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  void daily.reload()
  load.mockRejectedValue(new Error('lost'))
  await reopenAppAt(new Date(2025, 4, 7, 7))
  await waitForPromises()
  answer('已打卡')
  await waitForPromises()
  expect([daily.data.value, lasting.data.value]).toEqual([undefined, '已打卡'])
  expect(daily.errorMessage.value).not.toBe('')

  load.mockResolvedValue('打卡')
  await daily.reload()
  expect(daily.data.value).toBe('打卡')
})
