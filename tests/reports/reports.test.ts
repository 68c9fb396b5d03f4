/*
 * Runs the services for promotion, study time, campaigns and signatures against a stubbed `fetch`
 * and a fixed clock. The tests call a service, move the clock where time matters, and compare the
 * result with the storage or with `sent()`, which turns the recorded calls into paths and form
 * fields. The storage and the mock are new for each test, but the session is not, so tests that
 * depend on a login set it themselves.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { withAppInBackground } from '@/platform/appState'
import { storage } from '@/platform/storage'
import { finishNewDaysFun } from '@/services/campaign'
import { followPromoter, checkPromoteIdTime, getPromoteIdForOrder, setPromoteId } from '@/services/promotion'
import { getSign } from '@/services/signing'
import { cancelTimer, pageDwellTime, setSubTypeOfResource } from '@/services/studyTime'
import { digest } from '@/apis/signature'
import { config } from '@/config'
import { session, startSession } from '@/store/session'

/**
 * All values come out as strings, since they are read back from the encoded body.
 */
const sent = () =>
  vi
    .mocked(fetch)
    .mock.calls.map(([url, options]) => [
      new URL(String(url)).pathname,
      Object.fromEntries(new URLSearchParams(options!.body as string)),
    ])

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: 1_800_000_000_000 })
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response('{"code":0,"msg":"","data":null}')),
  )
  // Vitest runs a function returned by `beforeEach` as the cleanup after the test.
  return () => vi.useRealTimers()
})

test.each([0, -1, '', 'abc', 'undefined', undefined])('%j is nobody who shared a link', (id) => {
  setPromoteId(id)
  expect([storage.get('promoteId'), sent()]).toEqual([undefined, []])
})

test('who shared a link is named by orders for ten minutes, and followed as soon as there is a login', () => {
  setPromoteId('123')
  expect(sent()).toEqual([])
  startSession({ token: 't', userinfo: { userId: 1 } })
  followPromoter()
  followPromoter()
  expect(sent()).toMatchObject([['/vlmr/web/study/v1.0/lockFans', { recommendId: '123', lockType: 'SHARE' }]])
  // With `true`, the id only counts for orders, so the number of requests stays at one although
  // the user is logged in.
  setPromoteId(456, true)
  expect(sent()).toHaveLength(1)
  vi.advanceTimersByTime(9 * 60_000)
  expect(getPromoteIdForOrder()).toBe(456)
  vi.advanceTimersByTime(60_000)
  expect(getPromoteIdForOrder()).toBe('')
  expect(storage.get('promoteId')).toBeUndefined()
})

test('a time ahead of the clock does not count', () => {
  setPromoteId(1, true)
  vi.setSystemTime(Date.now() - 1000)
  expect([checkPromoteIdTime(), storage.get('promoteId')]).toEqual([false, undefined])
})

// The first 59 seconds are dropped and not carried over. The report then has 30 + 35 = 65 seconds,
// without the two hours in the background, and the last 120 seconds pass while no timer is
// running.
test('study time is one count without what passes in the pocket, reported once and from a minute on', async () => {
  const watch = (seconds: number) => {
    pageDwellTime()
    vi.advanceTimersByTime(seconds * 1000)
  }
  watch(59)
  await cancelTimer()
  watch(30)
  await withAppInBackground(async () => vi.advanceTimersByTime(7_200_000))
  watch(35)
  await Promise.all([cancelTimer(), cancelTimer()])
  vi.advanceTimersByTime(120_000)
  await cancelTimer()
  expect(sent()).toMatchObject([['/studyDuration', { duration: '65' }]])
})

test('how a member came to an item is forgotten with the next item', () => {
  storage.set('subTypeOfResource', { subTypeOfResource: 3, pkId: 8 })
  // The stored id is a number and this one a string, yet they count as the same item.
  setSubTypeOfResource('8')
  expect(storage.get('subTypeOfResource')).toEqual({ subTypeOfResource: 3, pkId: 8 })
  setSubTypeOfResource(9)
  expect(storage.get('subTypeOfResource')).toEqual({ subTypeOfResource: '', pkId: 9 })
})

test('a campaign report that fails answers nothing', async () => {
  vi.mocked(fetch).mockRejectedValueOnce(new Error('offline'))
  expect(await finishNewDaysFun(4)).toBeUndefined()
  expect(sent()).toMatchObject([['/vlmr/web/study/fulfilTask', { activityId: '', taskType: '4' }]])
})

test('an upload of its own is signed for members only', () => {
  session.token = ''
  expect(getSign({})).toBeUndefined()
  session.token = 'T'
  expect(getSign({})).toEqual({ token: 'T', sign: digest(`T${config.salt}`) })
  // The values are joined in the order of their field names, not in the order given: `a`, `b` and
  // `postTime` yield `12x` between the token and the salt.
  expect(getSign({ b: 2, a: 1, postTime: 'x' })?.sign).toBe(digest(`T12x${config.salt}`))
})
