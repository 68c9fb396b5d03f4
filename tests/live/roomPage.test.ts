/** The script of the live web app, which the mock server provides. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { roomPage } from '../../server/live/roomPage'
import { advanceTime } from '../support/clock'

type PaymentCallback = (requestId: string, result: { ok: boolean }) => void

const getText = () => document.body.textContent

/** Runs the script in a new page. The app confirms every payment. */
function openRoomPage() {
  const page = document.createElement('div')
  page.append(document.createRange().createContextualFragment(roomPage.body.text))
  document.body.replaceChildren(page)
  const app = {
    send({ requestId }: { requestId: string }) {
      const room = window as unknown as { __velmoraLivePaymentCallback: PaymentCallback }
      room.__velmoraLivePaymentCallback(requestId, { ok: true })
    },
  }
  // The script uses `app` and `addEventListener` as globals. If it added its listeners to the window, they would remain
  // there during the next test.
  const addEventListener = page.addEventListener.bind(page)
  new Function('app', 'addEventListener', roomPage.script!)(app, addEventListener)
}

beforeEach(() => {
  location.hash = '#/pages/live/entry/index?liveId=9&velmoraAuthCode=ticket'
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

test('a response that is not JSON leads to a message that users understand', async () => {
  vi.stubGlobal('fetch', async () => new Response('<h1>Bad Gateway</h1>', { status: 502 }))
  openRoomPage()
  await advanceTime(0)
  expect(getText()).toContain('网络异常，请稍后重试')
})

// After a payment, the script reloads the room until the handout is unlocked.
test('a user who leaves the room after a payment is not taken back', async () => {
  const PAYMENT_CHECK_INTERVAL_MS = 700
  const room = {
    liveId: 9,
    html: '<button data-action="payForHandout">Pay</button><button data-room="">Leave</button>',
  }
  const list = { html: 'All rooms' }
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    if (!url.endsWith('/view')) return Response.json({ code: 0, data: 'viewer token' })
    const isRoomRequested = Boolean(JSON.parse(body).liveId)
    return Response.json({ code: 0, data: isRoomRequested ? room : list })
  })
  openRoomPage()
  await advanceTime(0)
  document.querySelector<HTMLElement>('[data-action]')!.click()
  await advanceTime(0)
  document.querySelector<HTMLElement>('[data-room]')!.click()
  await advanceTime(2 * PAYMENT_CHECK_INTERVAL_MS)
  expect(getText()).toContain(list.html)
})
