/** The page for live rooms only loads an address that the app has authorized a moment before. */

import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { leadsToSite } from '@/services/live/sites'
import { isAuthorizedLiveWebviewUrl, takeLiveAuthorization } from '@/services/live/webview'

const ROOM_URL = 'https://room.example/#/a?b=%26'
const authorization = { url: ROOM_URL, expiresAt: Date.now() + 60_000 }

beforeEach(() => localStorage.clear())

test('an authorization is valid until it expires', () => {
  const { expiresAt } = authorization
  expect(isAuthorizedLiveWebviewUrl(ROOM_URL, authorization, expiresAt)).toBe(true)
  expect(isAuthorizedLiveWebviewUrl(ROOM_URL, authorization, expiresAt + 1)).toBe(false)
})

test('an authorization is only valid for exactly its address', () => {
  // Decoded, the address would have another query.
  expect(isAuthorizedLiveWebviewUrl(decodeURIComponent(ROOM_URL), authorization)).toBe(false)
})

test('an address without HTTPS is never authorized', () => {
  const url = 'http://room.example/'
  expect(isAuthorizedLiveWebviewUrl(url, { ...authorization, url })).toBe(false)
})

test('an authorization can be used once', () => {
  storage.set('authorizedLivePaymentWebview', authorization)
  expect(takeLiveAuthorization(ROOM_URL)).toBe(true)
  expect(takeLiveAuthorization(ROOM_URL)).toBe(false)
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
