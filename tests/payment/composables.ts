/**
 * Runs the composables of pages that sell something, without their templates. The test chooses the responses of the
 * server (`fakeServer.ts`). WeChat never tells how a payment has ended.
 */

import { beforeEach } from 'vitest'
// The app imports these two lazily, and advancing a fake clock doesn't wait for that.
import '@/app/PaymentNotice.vue'
import '@/services/purchase/productRecords'
import type { Params } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { PAY_METHOD, type Purchase } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { startFakeServer } from './fakeServer'
import { resetApp } from './resetApp'
import { phone, resetPhone } from './simulatedPhone'
import { letAppReact } from './waits'

/** Starts each test on Android, with empty storage and a fake clock. Call this once per file. */
export function resetAppBeforeEach() {
  beforeEach(() => {
    resetApp()
    startFakeServer()
    resetPhone()
    phone.automaticOutcome = 'unknown'
  })
}

/** Opens a page that runs `setup`, and returns the result of `setup`. */
export async function openPageWith<T>(setup: () => T, query: Params = {}): Promise<T> {
  const result = await runInPage(setup, { query })
  await advanceTime() // The page receives the responses to its first requests.
  return result
}

export async function payWithWechat(purchase: Purchase, amount: string) {
  void purchase.pay({ method: PAY_METHOD.WECHAT, amount }) // Not awaited, since it may wait for the fake clock.
  await letAppReact()
}

export const confirmDialogIfOpen = () => feedback.dialogs[0]?.close({ confirmed: true, value: '' })
