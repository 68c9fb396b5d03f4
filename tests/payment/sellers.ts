import { beforeEach, vi } from 'vitest'
// The app loads both later, and a fake clock doesn't wait for that.
import '@/app/PaymentNotice.vue'
import '@/services/purchase/productRecords'
import type { Params } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { PAY_METHOD, type Purchase } from '@/services/purchase'
import { payingPages } from '@/services/purchase/payingPages'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

/**
 * For tests of the composables with which pages sell something. The server responds as the test says, and WeChat never tells how
 * a payment has ended.
 */

/** The request or its response is lost. */
export const LOST = Symbol('lost')
/** The server rejects the request. */
export const REJECTION = Symbol('rejection')

export const server = {
  /** The data of the responses by the end of the path. All other requests succeed with an empty record. */
  responses: {} as Record<string, unknown>,
  /** The URLs of all requests. */
  requests: [] as string[],
}
export const countRequests = (pathEnd: string) => server.requests.filter((url) => url.endsWith(pathEnd)).length

async function respond(url: string) {
  server.requests.push(url)
  const pathEnd = Object.keys(server.responses).find((end) => url.endsWith(end))
  const data = pathEnd === undefined ? {} : server.responses[pathEnd]
  if (data === LOST) throw new TypeError()
  const envelope = data === REJECTION ? { code: 1, msg: '不能重复操作' } : { code: 0, data }
  return { status: 200, text: async () => JSON.stringify(envelope) }
}

const bridge = {
  os: 'android' as 'android' | 'ios',
  on: () => () => {},
  async call(name: string) {
    if (name === 'isInstalled') return true
    return name.startsWith('payWith') ? 'unknown' : undefined
  },
}
window.velmoraBridge = bridge as never
export function switchToIos() {
  bridge.os = 'ios'
}

/** Call this once per file. Each test starts on Android, with empty storage and a fake clock. */
export function startEachTestAnew() {
  beforeEach(() => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', respond)
    localStorage.clear()
    server.responses = {}
    server.requests = []
    bridge.os = 'android'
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
  void purchase.pay({ method: PAY_METHOD.WECHAT, amount })
  await advanceTime(10)
}

export const confirmDialog = () => feedback.dialogs[0]?.close({ confirmed: true, value: '' })
