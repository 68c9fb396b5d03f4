/**
 * The page of a promotion can run in a web view of this app or of another one, the host. The page tells the host what
 * to share.
 */

import { afterEach, expect, test, vi } from 'vitest'
import { buildPromotionPageUrl, getShareData } from '@/pages/meet/promotion/promotion'
import { getHostEnvironment, type HostEnvironment } from '@/platform/host'

afterEach(() => vi.useRealTimers())

const PROMOTION_ID = 7

/** This app's own web view identifies itself as `plus`. */
const APP_WEB_VIEW: HostEnvironment = { plus: true }
const MINI_PROGRAM: HostEnvironment = { miniprogram: true }
const UNKNOWN_HOST: HostEnvironment = {}

// Values of `shareEnabled`, for which the server may send a number or a text. A promotion may be shared if the value
// converts to the number 1.
const SHARE_ENABLED = 1
const SHARE_ENABLED_AS_TEXT = '01'
const SHARE_DISABLED = 2

const getSharePath = (host: HostEnvironment, shareEnabled: number | string) =>
  getShareData({ host, id: PROMOTION_ID, promotion: { shareEnabled }, site: 'https://a' })?.sharePath

test.each([SHARE_ENABLED, SHARE_ENABLED_AS_TEXT])(
  "the app's own web view gets the route of a promotion with `shareEnabled` %o",
  (shareEnabled) => {
    expect(getSharePath(APP_WEB_VIEW, shareEnabled)).toBe('/pages/meet/promotion/PromotionDetail?id=7')
  },
)

test("the app's own web view gets nothing about a promotion that must not be shared", () => {
  expect(getSharePath(APP_WEB_VIEW, SHARE_DISABLED)).toBeUndefined()
})

test('a mini program always gets the whole URL, because it always has a share button', () => {
  expect(getSharePath(MINI_PROGRAM, SHARE_DISABLED)).toBe('https://a/pages/meet/promotion/PromotionDetail?id=7')
})

test('an unknown host gets nothing to share', () => {
  expect(getSharePath(UNKNOWN_HOST, SHARE_ENABLED)).toBeUndefined()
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
