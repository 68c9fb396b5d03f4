import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { RequestError } from '@/apis/http'
import { usePagedList, useRequest } from '@/composables'
import { feedback } from '@/platform/feedback'
import { reopenAppAt, waitForPromises } from '../support/clock'

beforeEach(() => {
  feedback.toast = undefined
})
afterEach(() => {
  vi.useRealTimers()
})

const runInScope = <T>(create: () => T) => effectScope().run(create)!

interface FailureCase {
  situation: string
  respond: () => Promise<number[] | null | undefined>
  errorMessage: string
  /** Set if the server has rejected the request. */
  code?: number
}
const REJECTION_CODE = 7
const failures: FailureCase[] = [
  { situation: 'the response is null', respond: async () => null, errorMessage: '加载失败，请稍后再试' },
  { situation: 'the response has no data', respond: async () => undefined, errorMessage: '加载失败，请稍后再试' },
  {
    situation: 'the server rejects the request',
    respond: () => Promise.reject(new RequestError('已下架', 'rejected', { code: REJECTION_CODE })),
    errorMessage: '已下架',
    code: REJECTION_CODE,
  },
  {
    situation: 'there is no network',
    respond: () => Promise.reject(new RequestError('网络异常')),
    errorMessage: '网络异常',
  },
]

test.each(failures)('useRequest shows "$errorMessage" if $situation', async ({ respond, errorMessage, code }) => {
  const load = vi.fn(respond)
  const request = runInScope(() => useRequest(load, { immediate: false }))
  await request.reload()
  expect(request.errorMessage.value).toBe(errorMessage)
  expect(request.error.value?.code).toBe(code)
  expect(request.isLoading.value).toBe(false)

  load.mockResolvedValue([1])
  await request.reload()
  expect(request.errorMessage.value).toBe('')
  expect(request.error.value).toBeUndefined()

  load.mockImplementation(respond)
  await request.reload()
  expect(request.data.value).toEqual([1])
  expect(request.errorMessage.value).toBe('') // The page goes on showing the data instead of the error.
  expect(request.error.value).toBeInstanceOf(RequestError)
})

test.each(failures)('usePagedList shows "$errorMessage" if $situation', async ({ respond, errorMessage, code }) => {
  const load = vi.fn(respond)
  const list = runInScope(() => usePagedList({ load, getKey: (row) => row, immediate: false }))
  await list.reload()
  expect(list.errorMessage.value).toBe(errorMessage)
  expect(list.error.value?.code).toBe(code)
  expect(list.isEmpty.value).toBe(false)

  load.mockResolvedValue([1])
  await list.reload()
  expect(list.errorMessage.value).toBe('')
  expect(list.error.value).toBeUndefined()

  load.mockImplementation(respond)
  await list.reload()
  expect(list.rows.value).toEqual([1])
})

test('shows a toast if a refresh is rejected without a message, because the page itself still shows the data', async () => {
  const rejection = () => Promise.reject(new RequestError('', 'rejected', { code: REJECTION_CODE }))
  const load = vi.fn<() => Promise<number>>(rejection)
  const request = runInScope(() => useRequest(load, { immediate: false }))
  await request.reload()
  expect(request.errorMessage.value).toBe('暂时无法完成，请重试')
  expect(feedback.toast).toBeUndefined()

  load.mockResolvedValueOnce(1)
  await request.reload()
  await request.reload()
  expect(request.data.value).toBe(1)
  expect(feedback.toast?.text).toBe('暂时无法完成，请重试')
})

test('with `reloadAtMidnight`, never shows yesterday’s data', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await reopenAppAt(new Date(2025, 4, 6, 23, 59))
  const load = vi.fn(async () => '已打卡')
  const dailyRequest = runInScope(() => useRequest(load, { reloadAtMidnight: true }))
  const lastingRequest = runInScope(() => useRequest(load))
  await waitForPromises()

  // A request from before midnight is still running. The request for the new day fails.
  let respondLate = (_: string) => {}
  load.mockReturnValueOnce(
    new Promise((resolve) => {
      respondLate = resolve
    }),
  )
  void dailyRequest.reload()
  load.mockRejectedValue(new Error('The response was lost.'))
  await reopenAppAt(new Date(2025, 4, 7, 7))
  await waitForPromises()
  respondLate('已打卡')
  await waitForPromises()
  expect(dailyRequest.data.value).toBeUndefined()
  expect(dailyRequest.errorMessage.value).not.toBe('')
  expect(lastingRequest.data.value).toBe('已打卡')

  load.mockResolvedValue('打卡')
  await dailyRequest.reload()
  expect(dailyRequest.data.value).toBe('打卡')
})
