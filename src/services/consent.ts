/**
 * Whether the user has agreed to the privacy terms. The app's storage has 1 if they have, 0 if they have declined or
 * withdrawn the consent, and nothing if they haven't answered yet. Android remembers a consent as well.
 */

import { hasPrivacyConsent, setPrivacyConsent } from '@/platform/privacyConsent'
import { storage } from '@/platform/storage'
import { isAndroid } from '@/platform/system'
import { isLoggedIn } from '@/store/session'
import { CONSENT_KEY } from '@/store/storageKeys'

export async function hasConsent(): Promise<boolean> {
  // Android may know of a consent that the app's storage lacks.
  if (isAndroid() && (await hasPrivacyConsent())) storage.set(CONSENT_KEY, 1)
  return Boolean(Number(storage.get(CONSENT_KEY)))
}

/**
 * Whether the user has withdrawn the consent. That closes the app but keeps the login. After the next start, links and
 * push messages open nothing until the user has agreed again.
 */
export const hasWithdrawnConsent = () => isAndroid() && isLoggedIn() && storage.get(CONSENT_KEY) === 0

export async function saveConsent(isGiven: boolean): Promise<void> {
  storage.set(CONSENT_KEY, isGiven ? 1 : 0)
  if (isAndroid()) await setPrivacyConsent(isGiven)
}
