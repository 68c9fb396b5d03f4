/** Tests what stays on the phone when a login ends. */

import { expect, test } from 'vitest'
import { platformStorage, storage } from '@/platform/storage'
import { endSession, isLoggedIn, session, startSession } from '@/store/session'
import type { SessionEndReason } from '@/store/storageKeys'

const APPLE_PAYMENT_KEY = 'iosRecoverPayInfo1'
const ONBOARDING_KEY = 'zarvic:onboarding:v1:401:9'

// `SessionEndReason` says what the reasons mean.
test.each<{ reason: SessionEndReason; keepsConsent: boolean; keepsDrafts: boolean }>([
  { reason: 'expired', keepsConsent: true, keepsDrafts: true },
  { reason: 'replaced', keepsConsent: false, keepsDrafts: true },
  { reason: 'logout', keepsConsent: true, keepsDrafts: false },
  { reason: 'deleted', keepsConsent: false, keepsDrafts: false },
])('after a login ended as "$reason", the phone keeps the consent: $keepsConsent, drafts: $keepsDrafts', (expected) => {
  startSession({ token: 't', userinfo: { userId: 1, telephone: '138' } })
  storage.set('agreePrivacy', 1)
  storage.setDraft('homework', '写了一半')
  storage.set(APPLE_PAYMENT_KEY, { receipt: 'paid' })
  storage.set(ONBOARDING_KEY, '1')
  storage.set('other', 1) // Stands for all values without a rule of their own.

  endSession(expected.reason)
  expect(storage.get('agreePrivacy')).toBe(expected.keepsConsent ? 1 : undefined)
  expect(storage.get('homework')).toBe(expected.keepsDrafts ? '写了一半' : undefined)
  expect(storage.get(APPLE_PAYMENT_KEY), 'payments always stay').toEqual({ receipt: 'paid' })
  expect(storage.get(ONBOARDING_KEY), 'what the user has seen once always stays').toBe('1')
  expect(storage.get('other')).toBeUndefined()

  expect(isLoggedIn()).toBe(false)
  expect(storage.get('token')).toBeUndefined()
  expect(platformStorage.get('token')).toBeUndefined()
  expect(session.isBindTel).toBeUndefined()
})
