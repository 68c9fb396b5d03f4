/*
 * Checks single requests whose result a page shows: failures and retries, closing the page, a
 * change of user and a change of day. `load` is a mock whose answers are queued in the order in
 * which the reloads will use them. Deferred responses let a test decide that an old answer arrives
 * after a newer one. The tests then compare the data, the message on the page and the toast.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { useAction, useRequest } from '@/composables'
import { feedback } from '@/platform/feedback'
import { reopenAppAt, waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { failureCases, logIn, runInScope, unmountAll } from './loadFixtures'

beforeEach(() => {
  feedback.toast = undefined
})
// Restores the real date after the midnight tests, even if one of them fails.
afterEach(() => {
  vi.useRealTimers()
})

test.each(failureCases)('the page shows "$errorMessage" if $situation, until a retry succeeds', async (failure) => {
  const load = vi.fn(failure.respond)
  const request = runInScope(() => useRequest(load, { immediate: false }))
  await request.reload()
  expect(request.errorMessage.value).toBe(failure.errorMessage)
  expect(request.error.value?.code).toBe(failure.code)
  expect(request.isLoading.value).toBe(false)

  load.mockResolvedValue([1])
  await request.reload()
  expect(request.errorMessage.value).toBe('')
  expect(request.error.value).toBeUndefined()
})

test.each(failureCases)('the page keeps its data if a reload fails because $situation', async ({ respond }) => {
  // The queued `[1]` answers the first call, and from the second call on `respond` produces the
  // failure.
  const load = vi.fn(respond).mockResolvedValueOnce([1])
  const request = runInScope(() => useRequest(load, { immediate: false }))
  await request.reload() // Succeeds.
  await request.reload() // Fails.
  expect(request.data.value).toEqual([1])
  // As long as there is data, the message on the page stays empty so that the data remains
  // visible. The failure is still available in `error`.
  expect(request.errorMessage.value).toBe('')
  expect(request.error.value).toBeInstanceOf(RequestError)
})

describe('if the server rejects the request without a message', () => {
  // The error has an empty message, so the text that the user sees has to come from the app.
  const reject = () => Promise.reject(new RequestError('', 'rejected', { code: 7 }))

  test('the page shows a general message', async () => {
    const request = runInScope(() => useRequest<number>(reject, { immediate: false }))
    await request.reload()
    expect(request.errorMessage.value).toBe('暂时无法完成，请重试')
    // Without data the page itself has room for the message, and a toast would repeat it. The next
    // test covers the opposite case.
    expect(feedback.toast).toBeUndefined()
  })

  test('a toast shows the message if the page still has data', async () => {
    const load = vi.fn<() => Promise<number>>(reject).mockResolvedValueOnce(1)
    const request = runInScope(() => useRequest(load, { immediate: false }))
    await request.reload() // Succeeds.
    await request.reload() // Is rejected.
    expect(request.data.value).toBe(1)
    expect(feedback.toast?.text).toBe('暂时无法完成，请重试')
  })

  test('there is no toast after the page has closed', async () => {
    const load = vi.fn<() => Promise<number>>(reject).mockResolvedValueOnce(1)
    const request = runInScope(() => useRequest(load, { immediate: false }))
    await request.reload()
    // Not awaited, so that the page closes before the rejection is handled.
    const reloading = request.reload()
    unmountAll()
    await reloading
    expect(feedback.toast).toBeUndefined()
  })
})

test('a button that waits for the data says nothing if the page closes meanwhile', async () => {
  const response = createDeferred<number>()
  const load = vi.fn(() => response.promise)
  const button = runInScope(() => {
    const request = useRequest(load)
    // The button shares the request of the page: `getLatestData` waits for the load that is
    // already running.
    return useAction(request.getLatestData)
  })
  // The tap happens while the first load is pending. The page closes next, and the response comes
  // last.
  const tap = button()
  unmountAll()
  response.resolve(1)
  await tap
  expect(feedback.toast).toBeUndefined()
  // One call means that neither the tap nor the closing of the page started a second request.
  expect(load).toHaveBeenCalledOnce()
})

describe('after another user has logged in', () => {
  beforeEach(() => {
    logIn(1)
  })

  test('the page ignores a response for the previous user', async () => {
    const user1Response = createDeferred<string>()
    // The pending response goes to the first load. The reload that the login starts gets `用户2`.
    const load = vi.fn(async () => '用户2').mockReturnValueOnce(user1Response.promise)
    const request = runInScope(() => useRequest(load))
    logIn(2)
    await waitForPromises()
    user1Response.resolve('用户1')
    await waitForPromises()
    expect(request.data.value).toBe('用户2')
  })

  test('the page shows an error instead of the previous user’s data if there is no network', async () => {
    const load = vi.fn(async () => '用户1')
    const request = runInScope(() => useRequest(load))
    await waitForPromises()
    // Has to precede the login, whose automatic reload is the one that should fail.
    load.mockRejectedValue(new RequestError('网络异常'))
    logIn(2)
    await waitForPromises()
    // The data of another user is removed before the outcome of the new request is known, so a
    // failure cannot leave it on the page.
    expect(request.data.value).toBeUndefined()
    expect(request.errorMessage.value).toBe('网络异常')
  })
})

describe('at midnight', () => {
  // Months count from 0, so 4 is May. The two times are one minute before midnight and seven hours
  // after it.
  const BEFORE_MIDNIGHT = new Date(2025, 4, 6, 23, 59)
  const NEXT_MORNING = new Date(2025, 4, 7, 7)

  beforeEach(async () => {
    vi.useFakeTimers({ toFake: ['Date'] }) // Only the date, because `waitForPromises` needs real timers.
    // The app has to be open on the old day first, so that reopening it in the morning is a change
    // of day.
    await reopenAppAt(BEFORE_MIDNIGHT)
  })

  test('with `reloadAtMidnight`, the page removes yesterday’s data and ignores a late response with it', async () => {
    const load = vi.fn(async () => '昨天')
    const request = runInScope(() => useRequest(load, { reloadAtMidnight: true }))
    await waitForPromises()

    // A reload begins before midnight, and its response arrives after the request for the new day has failed.
    const lateResponse = createDeferred<string>()
    // The order decides who gets which answer: the reload below takes the deferred response, and
    // the reload for the new day takes the rejection that is set up after it.
    load.mockReturnValueOnce(lateResponse.promise)
    void request.reload()
    load.mockRejectedValue(new RequestError('网络异常'))
    await reopenAppAt(NEXT_MORNING)
    await waitForPromises()
    // Yesterday's response is the last to arrive. It must neither bring back the old data nor
    // clear the error of the newer request.
    lateResponse.resolve('昨天')
    await waitForPromises()
    expect(request.data.value).toBeUndefined()
    expect(request.errorMessage.value).toBe('网络异常')

    load.mockResolvedValue('今天')
    await request.reload()
    expect(request.data.value).toBe('今天')
  })

  test('without `reloadAtMidnight`, the page keeps its data', async () => {
    const load = vi.fn(async () => '一直有效')
    const request = runInScope(() => useRequest(load))
    await waitForPromises()
    await reopenAppAt(NEXT_MORNING)
    await waitForPromises()
    expect(load).toHaveBeenCalledOnce()
    expect(request.data.value).toBe('一直有效')
  })
})
