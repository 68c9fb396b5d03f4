import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { leadsToSite } from '@/services/live/sites'
import { isAuthorizedLiveWebviewUrl, takeLiveAuthorization } from '@/services/live/webview'

/** The page for live rooms only loads an address that the app has authorized a moment before. */

const URL_OF_ROOM = 'https://room.example/#/a?b=%26'
const authorization = { url: URL_OF_ROOM, expiresAt: Date.now() + 60_000 }

beforeEach(() => localStorage.clear())

test('an authorization is valid until it expires', () => {
  const { expiresAt } = authorization
  expect(isAuthorizedLiveWebviewUrl(URL_OF_ROOM, authorization, expiresAt)).toBe(true)
  expect(isAuthorizedLiveWebviewUrl(URL_OF_ROOM, authorization, expiresAt + 1)).toBe(false)
})

test('an authorization is only valid for exactly its address', () => {
  expect(isAuthorizedLiveWebviewUrl(decodeURIComponent(URL_OF_ROOM), authorization)).toBe(false)
})

test('an address without HTTPS is never authorized', () => {
  const url = 'http://room.example/'
  expect(isAuthorizedLiveWebviewUrl(url, { ...authorization, url })).toBe(false)
})

test('an authorization can be used once', () => {
  storage.set('authorizedLivePaymentWebview', authorization)
  expect(takeLiveAuthorization(URL_OF_ROOM)).toBe(true)
  expect(takeLiveAuthorization(URL_OF_ROOM)).toBe(false)
})

test.each([
  { address: '/pages/live', site: 'https://room.example', isOnSite: true },
  { address: 'https://room.example/a', site: 'https://room.example/live-web', isOnSite: true },
  { address: '//evil.example', site: 'https://room.example', isOnSite: false },
  // No address belongs to an incomplete site, as it may come from the live service.
  { address: '//evil.example', site: 'room.example', isOnSite: false },
  { address: '//evil.example', site: '', isOnSite: false },
])('$address leads to the site "$site": $isOnSite', ({ address, site, isOnSite }) => {
  expect(leadsToSite(address, site)).toBe(isOnSite)
})
