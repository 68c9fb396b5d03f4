/**
 * Opens the live web app, to which all live rooms belong. It runs inside the page `LiveWebview`. That page only loads
 * an address that `openLiveWebview` has authorized less than a minute ago. So a link from outside can't open another
 * website there.
 */

import { push, type NavigationResult } from '@/navigation'
import { storage } from '@/platform/storage'
import { isSecureAddress } from './sites'

const LIVE_WEBVIEW_AUTH_STORAGE_KEY = 'authorizedLivePaymentWebview'
const AUTHORIZATION_MS = 60_000
interface LiveAuthorization {
  url: string
  expiresAt: number
}

/**
 * Authorizes the address and opens it with `push`, or with the `navigate` that is passed. Doesn't check to which
 * website it leads: if it comes from outside, call `isLiveRoomUrl` first.
 */
export function openLiveWebview(address: string, navigate: typeof push = push): Promise<NavigationResult> {
  const url = address.trim()
  const authorization: LiveAuthorization = { url, expiresAt: Date.now() + AUTHORIZATION_MS }
  storage.set(LIVE_WEBVIEW_AUTH_STORAGE_KEY, authorization)
  return navigate('pages/live/webview/LiveWebview', { url })
}

/** Returns whether the page may load this address, and removes the authorization, even if it is for another address. */
export function takeLiveAuthorization(url: string): boolean {
  const authorization = storage.get<LiveAuthorization>(LIVE_WEBVIEW_AUTH_STORAGE_KEY)
  storage.remove(LIVE_WEBVIEW_AUTH_STORAGE_KEY)
  return isAuthorizedLiveWebviewUrl(url, authorization)
}

/** Whether the authorization is for this address and still valid. */
export const isAuthorizedLiveWebviewUrl = (url: string, authorization?: Partial<LiveAuthorization>, now = Date.now()) =>
  isSecureAddress(url) && authorization?.url === url && Number(authorization.expiresAt) >= now
