import { afterEach, expect, test, vi } from 'vitest'
import { buildPromotionPageUrl, getShareData } from '@/pages/meet/promotion/promotion'
import { getHostEnvironment, type HostEnvironment } from '@/platform/host'

/** The page of a promotion can run inside another app, the host, and tells it how to share the promotion. */

afterEach(() => vi.useRealTimers())

const PROMOTION_ID = 7
const APP_WEB_VIEW: HostEnvironment = { plus: true }
/** A promotion may be shared if `shareEnabled` is 1. The server also sends this number as a string. */
const MAY_BE_SHARED = '01'
const MUST_NOT_BE_SHARED = 2

const getSharePath = (host: HostEnvironment, shareEnabled: number | string) =>
  getShareData(host, PROMOTION_ID, { shareEnabled }, 'https://a')?.sharePath

test("the app's own web view gets the route of a promotion that may be shared", () => {
  expect(getSharePath(APP_WEB_VIEW, MAY_BE_SHARED)).toBe('/pages/meet/promotion/PromotionDetail?id=7')
})

test("the app's own web view gets nothing about a promotion that must not be shared", () => {
  expect(getSharePath(APP_WEB_VIEW, MUST_NOT_BE_SHARED)).toBeUndefined()
})

test('an unknown host gets nothing', () => {
  expect(getSharePath({}, 1)).toBeUndefined()
})

test('the address of a promotion contains the origin without slashes at its end', () => {
  expect(buildPromotionPageUrl(PROMOTION_ID, 'https://a//')).toBe('https://a/pages/meet/promotion/PromotionDetail?id=7')
})

test.each([
  { title: 'a host that answers within 800 ms is recognized', responseMs: 799, expected: APP_WEB_VIEW },
  { title: 'a host that answers later counts as unknown', responseMs: 801, expected: {} },
])('$title', async ({ responseMs, expected }) => {
  vi.useFakeTimers()
  const environmentRequest = getHostEnvironment({
    getEnv: (callback) => setTimeout(callback, responseMs, APP_WEB_VIEW),
  })
  vi.runAllTimers()
  expect(await environmentRequest).toEqual(expected)
})
