import { callPhone, isPackagedApp } from './bridge'
import { runtimeStorage } from './storage'

/** Android itself remembers whether the user has agreed to the privacy policy. */

declare module './bridge' {
  interface BridgeCalls {
    privacyConsent(): boolean
    setPrivacyConsent(isGiven: boolean): void
  }
}

const MOCK_CONSENT_KEY = 'privacyConsent'

export const hasPrivacyConsent = async () =>
  isPackagedApp() ? callPhone('privacyConsent') : runtimeStorage.get(MOCK_CONSENT_KEY) === true

export async function setPrivacyConsent(isGiven: boolean) {
  if (isPackagedApp()) await callPhone('setPrivacyConsent', isGiven)
  else runtimeStorage.set(MOCK_CONSENT_KEY, isGiven)
}
