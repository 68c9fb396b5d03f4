/** What the app tells the server about pop-up pictures. */

import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { createPopupAnalytics } from '@/pages/index/popup/analytics'
import { POPUP_ANALYTICS_QUEUE_KEY, POPUP_ANALYTICS_QUEUE_LIMIT, type PopupEvent } from '@/pages/index/popup/eventQueue'
import { storage } from '@/platform/storage'

// The queue is kept in storage, so an event left by one test would change the counts in the next.
beforeEach(() => localStorage.clear())

/** Returns the ids of the events that are stored on the phone, to be sent later. */
function getQueuedIds() {
  // Nothing is stored under the key until an event has to wait, so a missing value means an empty
  // queue.
  const events = storage.get<PopupEvent[]>(POPUP_ANALYTICS_QUEUE_KEY) ?? []
  return events.map(({ eventId }) => eventId)
}

/**
 * The fixed clock makes `clientTime` predictable; month 0 is January. Ids are not fixed, so the
 * tests read them from the display and from `getAnonymousId`.
 */
const createAnalytics = (report: (event: PopupEvent) => Promise<unknown>) =>
  createPopupAnalytics({ storage, report, now: () => Date.UTC(2026, 0, 2) })

test('the app reports once that a picture is shown, and once that the user taps it', async () => {
  const report = vi.fn(async () => null)
  const { createDisplay, reportShow, reportClick, getAnonymousId } = createAnalytics(report)
  const display = createDisplay(7)
  // The three reports start together, so the second showing must be recognized while the first is
  // still being sent. Two calls remain, the showing before the tap.
  await Promise.all([reportShow(display), reportShow(display), reportClick(display)])

  const { displayId } = display
  const commonFields = { popupId: 7, displayId, anonymousId: getAnonymousId(), clientTime: '2026-01-02T00:00:00.000Z' }
  expect(report.mock.calls).toEqual([
    [{ ...commonFields, eventType: 'SHOW', eventId: `${displayId}:SHOW` }],
    [{ ...commonFields, eventType: 'CLICK', eventId: `${displayId}:CLICK` }],
  ])
})

test('the app reports nothing while no picture is shown', async () => {
  const report = vi.fn(async () => null)
  await createAnalytics(report).reportShow(undefined)
  expect(report).not.toHaveBeenCalled()
})

const connectionError = new RequestError('')
/**
 * The 503 and the 404 share the same kind of error. Only the status tells the app whether to keep
 * the event or drop it.
 */
const createHttpError = (status: number) => new RequestError('', 'responseLost', { status })
const rejection = new RequestError('', 'rejected', { code: 1 })

async function reportWithError(error: RequestError) {
  const { createDisplay, reportShow } = createAnalytics(() => Promise.reject(error))
  // The report fails, but `reportShow` must still resolve. If it passed the error on, the tests
  // below would fail here, before they look at the queue.
  await reportShow(createDisplay(1))
}

test.each([
  { name: 'a connection error', error: connectionError },
  { name: 'a server error', error: createHttpError(503) },
])('the app keeps the event for later after $name', async ({ error }) => {
  await reportWithError(error)
  expect(getQueuedIds()).toHaveLength(1)
})

test.each([
  { name: 'the server does not know the address', error: createHttpError(404) },
  { name: 'the server has rejected it', error: rejection },
])('the app drops the event if $name', async ({ error }) => {
  await reportWithError(error)
  expect(getQueuedIds()).toEqual([])
})

test('the app sends the latest stored events in their order, once there is a connection', async () => {
  // The reporter reads this on each call, so the same client goes online without being created
  // again.
  let isOnline = false
  const sentIds: string[] = []
  const { createDisplay, reportShow, flushQueue } = createAnalytics(async ({ eventId }) => {
    if (!isOnline) throw connectionError
    sentIds.push(eventId)
  })
  // Three events more than the limit, so the three oldest must give way and the queue ends up
  // exactly full.
  const displays = Array.from({ length: POPUP_ANALYTICS_QUEUE_LIMIT + 3 }, (_, popupId) => createDisplay(popupId))
  // Awaiting each report in turn fixes the order of the queue, which the comparison below relies
  // on.
  for (const display of displays) await reportShow(display)
  const latestIds = displays.slice(-POPUP_ANALYTICS_QUEUE_LIMIT).map(({ displayId }) => `${displayId}:SHOW`)
  expect(getQueuedIds()).toEqual(latestIds)

  isOnline = true
  await flushQueue()
  expect(sentIds).toEqual(latestIds)
  // Events that were sent must leave the queue, or the next flush would send them again.
  expect(getQueuedIds()).toEqual([])
})
