/** What the app tells the server about pop-up pictures. */

import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { createPopupAnalytics, type PopupEvent } from '@/pages/index/popup/analytics'
import { POPUP_ANALYTICS_QUEUE_KEY } from '@/pages/index/popup/eventQueue'
import { storage } from '@/platform/storage'

beforeEach(() => localStorage.clear())

/** Returns the ids of the events that are stored on the phone, to be sent later. */
function getQueuedIds() {
  const events = storage.get<PopupEvent[]>(POPUP_ANALYTICS_QUEUE_KEY) ?? []
  return events.map(({ eventId }) => eventId)
}

/** Creates analytics with a fixed time. The random ids are replaced with `id1`, `id2` and so on. */
function createAnalytics(report: (event: PopupEvent) => Promise<unknown>) {
  let lastId = 0
  return createPopupAnalytics({ storage, report, createId: () => `id${++lastId}`, now: () => Date.UTC(2026, 0, 2) })
}

test('reports once that a picture is shown, and once that the user taps it', async () => {
  const report = vi.fn(async () => null)
  const { createDisplay, reportShow, reportClick } = createAnalytics(report)
  const display = createDisplay(7)
  await Promise.all([reportShow(display), reportShow(display), reportClick(display)])

  // The first id was created for the display. The second one, for the phone, is created with the first event.
  const commonFields = { popupId: 7, displayId: 'id1', anonymousId: 'id2', clientTime: '2026-01-02T00:00:00.000Z' }
  expect(report.mock.calls).toEqual([
    [{ ...commonFields, eventType: 'SHOW', eventId: 'id1:SHOW' }],
    [{ ...commonFields, eventType: 'CLICK', eventId: 'id1:CLICK' }],
  ])
})

test('reports nothing while no picture is shown', async () => {
  const report = vi.fn(async () => null)
  await createAnalytics(report).reportShow(undefined)
  expect(report).not.toHaveBeenCalled()
})

test.each([
  { name: 'a connection error', error: new RequestError(''), isKept: true },
  { name: 'a server error', error: new RequestError('', 'responseLost', { status: 503 }), isKept: true },
  { name: 'an unknown address', error: new RequestError('', 'responseLost', { status: 404 }), isKept: false },
  { name: 'a rejection', error: new RequestError('', 'rejected', { code: 1 }), isKept: false },
])('after $name, keeps the event for later: $isKept', async ({ error, isKept }) => {
  const { createDisplay, reportShow } = createAnalytics(() => Promise.reject(error))
  await reportShow(createDisplay(1))
  expect(getQueuedIds()).toHaveLength(isKept ? 1 : 0)
})

test('sends the latest 100 stored events in their order, once there is a connection', async () => {
  const MAX_STORED_EVENTS = 100
  let isOnline = false
  const sentIds: string[] = []
  const { createDisplay, reportShow, flushQueue } = createAnalytics(async ({ eventId }) => {
    if (!isOnline) throw new RequestError('')
    sentIds.push(eventId)
  })
  const displays = Array.from({ length: MAX_STORED_EVENTS + 3 }, (_, popupId) => createDisplay(popupId))
  for (const display of displays) await reportShow(display)
  const latestIds = displays.slice(-MAX_STORED_EVENTS).map(({ displayId }) => `${displayId}:SHOW`)
  expect(getQueuedIds()).toEqual(latestIds)

  isOnline = true
  await flushQueue()
  expect(sentIds).toEqual(latestIds)
  expect(getQueuedIds()).toEqual([])
})
