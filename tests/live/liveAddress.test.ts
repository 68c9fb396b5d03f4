/** The page for live rooms only loads an address that the app has authorized shortly before. */

import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { isAuthorizedLiveWebviewUrl, takeLiveAuthorization } from '@/services/live/webview'

const ROOM_URL = 'https://room.example/#/a?b=%26' // "%26" is an encoded "&".
const authorization = { url: ROOM_URL, expiresAt: Date.now() + 60_000 }

beforeEach(() => localStorage.clear())

test('an authorization is valid until it expires', () => {
  const isValidAt = (time: number) => isAuthorizedLiveWebviewUrl(ROOM_URL, authorization, time)
  expect(isValidAt(authorization.expiresAt)).toBe(true)
  expect(isValidAt(authorization.expiresAt + 1)).toBe(false)
})

test('an authorization is only valid for exactly its address', () => {
  // The decoded address has another query: its "&" separates two parameters.
  expect(isAuthorizedLiveWebviewUrl(decodeURIComponent(ROOM_URL), authorization)).toBe(false)
})

test('an address without HTTPS is never authorized', () => {
  const url = 'http://room.example/'
  expect(isAuthorizedLiveWebviewUrl(url, { ...authorization, url })).toBe(false)
})

test('an authorization can only be used once', () => {
  storage.set('authorizedLivePaymentWebview', authorization)
  expect(takeLiveAuthorization(ROOM_URL)).toBe(true)
  expect(takeLiveAuthorization(ROOM_URL)).toBe(false)
})
