/** The script of the live web app that the mock server provides. */

import { beforeEach, expect, test, vi } from 'vitest'
import { roomPage } from '../../server/live/roomPage'
import { advanceTime } from '../support/clock'

const getText = () => document.body.textContent

/** Runs the script in a new page. The app confirms every payment. */
function openRoomPage() {
  const page = document.createElement('div')
  page.append(document.createRange().createContextualFragment(roomPage.body.text))
  document.body.replaceChildren(page)
  const app = {
    send({ requestId }: { requestId: string }) {
      const { __velmoraLivePaymentCallback: reply } = window as unknown as Record<string, (...args: unknown[]) => void>
      reply(requestId, { ok: true })
    },
  }
  // The script would add its listeners to the window, where they would remain during the next test.
  const addEventListener = page.addEventListener.bind(page)
  new Function('app', 'addEventListener', roomPage.script!)(app, addEventListener)
}

beforeEach(() => {
  location.hash = '#/pages/live/entry/index?liveId=9&velmoraAuthCode=ticket'
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

test('a response that is not JSON leads to a message that users understand', async () => {
  vi.stubGlobal('fetch', async () => new Response('<h1>Bad Gateway</h1>', { status: 502 }))
  openRoomPage()
  await advanceTime()
  expect(getText()).toContain('网络异常，请稍后重试')
})

test('a user who leaves the room after a payment is not taken back', async () => {
  const PAYMENT_CHECK_INTERVAL_MS = 700
  const room = {
    liveId: 9,
    html: '<button data-action="payForHandout">Pay</button><button data-room="">Leave</button>',
  }
  const list = { html: 'All rooms' }
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    const data = url.endsWith('/view') && !JSON.parse(body).liveId ? list : room
    return Response.json({ code: 0, data })
  })
  openRoomPage()
  await advanceTime()
  document.querySelector<HTMLElement>('[data-action]')!.click()
  await advanceTime()
  document.querySelector<HTMLElement>('[data-room]')!.click()
  await advanceTime(2 * PAYMENT_CHECK_INTERVAL_MS)
  expect(getText()).toContain(list.html)
})
