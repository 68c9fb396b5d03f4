import { beforeEach, vi } from 'vitest'
// The app imports these two lazily, and advancing a fake clock doesn't wait for that.
import '@/app/PaymentNotice.vue'
import '@/services/purchase/productRecords'
import { RESPONSE_CODE } from '@/apis/http'
import type { Params } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { PAY_METHOD, type Purchase } from '@/services/purchase'
import { payingPages } from '@/services/purchase/payingPages'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { phone, resetPhone } from './simulatedPhone'
import { letAppReact } from './waits'

/**
 * For tests of the composables with which pages sell something. The test sets the responses of the server. WeChat never
 * tells how a payment has ended.
 */

// Use these two in `server.responses`, to make a request fail.
/** The request or its response is lost. */
export const NETWORK_FAILURE = Symbol('network failure')
/** The server rejects the request. */
export const REJECTION = Symbol('rejection')
/** The server no longer accepts the login. */
export const LOGIN_EXPIRED = Symbol('login expired')

export const server = {
  /** The data of the responses, by the end of the URL. All other requests succeed with an empty record. */
  responses: {} as Record<string, unknown>,
  requestedUrls: [] as string[],
}
export const countRequests = (urlEnd: string) => server.requestedUrls.filter((url) => url.endsWith(urlEnd)).length

async function respond(url: string) {
  server.requestedUrls.push(url)
  const urlEnd = Object.keys(server.responses).find((end) => url.endsWith(end))
  const data = urlEnd === undefined ? {} : server.responses[urlEnd]
  if (data === NETWORK_FAILURE) throw new TypeError() // As `fetch` does.
  return { status: 200, text: async () => JSON.stringify(toEnvelope(data)) }
}

function toEnvelope(data: unknown) {
  if (data === REJECTION) return { code: 1, msg: '不能重复操作' }
  if (data === LOGIN_EXPIRED) return { code: RESPONSE_CODE.UNAUTHORIZED, msg: '' }
  return { code: 0, data }
}

/** Call this once per file. Each test starts on Android, with empty storage and a fake clock. */
export function resetAppBeforeEach() {
  beforeEach(() => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', respond)
    localStorage.clear()
    server.responses = {}
    server.requestedUrls = []
    resetPhone()
    phone.automaticOutcome = 'unknown'
    payingPages.clear()
    feedback.toast = undefined
    feedback.dialogs.length = 0
  })
}

/** Opens a page that runs `setup`, and returns the result of `setup`. */
export async function openPageWith<T>(setup: () => T, query: Params = {}): Promise<T> {
  const result = await runInPage(setup, { query })
  await advanceTime()
  return result
}

export async function payWithWechat(purchase: Purchase, amount: string) {
  void purchase.pay({ method: PAY_METHOD.WECHAT, amount }) // Not awaited, since it may wait for the fake clock.
  await letAppReact()
}

export const confirmDialogIfOpen = () => feedback.dialogs[0]?.close({ confirmed: true, value: '' })
