/**
 * A web view of this app or of another one can show the page of a promotion. The page tells that app, the host, what to
 * share.
 */

import { afterEach, expect, test, vi } from 'vitest'
import { buildPromotionPageUrl, getShareData } from '@/pages/meet/promotion/promotion'
import { getHostEnvironment, type HostEnvironment } from '@/platform/host'

afterEach(() => vi.useRealTimers())

const PROMOTION_ID = 7
const APP_WEB_VIEW: HostEnvironment = { plus: true }
const UNKNOWN_HOST: HostEnvironment = {}
/** A promotion may be shared if `shareEnabled` is 1. The server may send a number or a string. */
const MAY_BE_SHARED = 1
const MAY_BE_SHARED_AS_TEXT = '01'
const MUST_NOT_BE_SHARED = 2

const getSharePath = (host: HostEnvironment, shareEnabled: number | string) =>
  getShareData(host, PROMOTION_ID, { shareEnabled }, 'https://a')?.sharePath

test.each([MAY_BE_SHARED, MAY_BE_SHARED_AS_TEXT])(
  "the app's own web view gets the route of a promotion with `shareEnabled` %o",
  (shareEnabled) => {
    expect(getSharePath(APP_WEB_VIEW, shareEnabled)).toBe('/pages/meet/promotion/PromotionDetail?id=7')
  },
)

test("the app's own web view gets nothing about a promotion that must not be shared", () => {
  expect(getSharePath(APP_WEB_VIEW, MUST_NOT_BE_SHARED)).toBeUndefined()
})

test('an unknown host gets nothing', () => {
  expect(getSharePath(UNKNOWN_HOST, MAY_BE_SHARED)).toBeUndefined()
})

test('the URL of a promotion page has no extra slashes after the origin', () => {
  expect(buildPromotionPageUrl(PROMOTION_ID, 'https://a//')).toBe('https://a/pages/meet/promotion/PromotionDetail?id=7')
})

test.each([
  { title: 'a host that answers within 800 ms is recognized', responseMs: 799, expected: APP_WEB_VIEW },
  { title: 'a host that answers later counts as unknown', responseMs: 801, expected: UNKNOWN_HOST },
])('$title', async ({ responseMs, expected }) => {
  vi.useFakeTimers()
  const environmentRequest = getHostEnvironment({
    getEnv: (callback) => setTimeout(() => callback(APP_WEB_VIEW), responseMs),
  })
  vi.runAllTimers()
  expect(await environmentRequest).toEqual(expected)
})
