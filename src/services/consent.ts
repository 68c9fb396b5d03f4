import { privacyConsent, setPrivacyConsent } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { isAndroid } from '@/platform/system'
import { isLoggedIn } from '@/store/session'

/** Whether the member agreed to the privacy terms. Android's engine keeps the answer too, and starts by it. */
const RECORD = 'agreePrivacy'

export async function hasConsent(): Promise<boolean> {
  if (isAndroid() && (await privacyConsent())) storage.set(RECORD, 1)
  return Number(storage.get(RECORD) ?? 0) !== 0
}

/** A withdrawal ends the app and keeps the login: the next start opens nothing until the member has agreed again. */
export const awaitsConsent = () => isAndroid() && isLoggedIn() && storage.get(RECORD) === 0

export async function setConsent(given: boolean): Promise<void> {
  storage.set(RECORD, given ? 1 : 0)
  if (isAndroid()) await setPrivacyConsent(given)
}
