/** Android itself remembers whether the user has agreed to the privacy policy. */

import { callNative, isPackagedApp } from './bridge'
import { platformStorage } from './storage'

declare module './bridge' {
  interface BridgeCalls {
    privacyConsent(): boolean
    setPrivacyConsent(isGiven: boolean): void
  }
}

const MOCK_CONSENT_KEY = 'privacyConsent'

/**
 * In a browser, only a stored `true` counts, so consent that was never set, or was withdrawn with
 * `false`, reads as not given.
 */
export const hasPrivacyConsent = async () =>
  isPackagedApp() ? callNative('privacyConsent') : platformStorage.get(MOCK_CONSENT_KEY) === true

export async function setPrivacyConsent(isGiven: boolean) {
  // The await passes a failure of the native call on to the caller.
  if (isPackagedApp()) await callNative('setPrivacyConsent', isGiven)
  else platformStorage.set(MOCK_CONSENT_KEY, isGiven)
}
