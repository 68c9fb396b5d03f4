/** Sends events about pop-up pictures to the server. Events that don't arrive stay on the phone, and are sent later. */

import { RequestError } from '@/apis/http'
import type { PopupEvent } from './analytics'

export const POPUP_ANALYTICS_QUEUE_KEY = 'vlmr_popup_analytics_retry_queue'
/** If more events are waiting, the oldest are dropped. */
const POPUP_ANALYTICS_QUEUE_LIMIT = 100

export interface KeyValueStorage {
  get(key: string): unknown
  set(key: string, value: unknown): unknown
}

interface EventQueueOptions {
  storage: KeyValueStorage
  /** Sends one event to the server. */
  report(event: PopupEvent): Promise<unknown>
}

export function createPopupEventQueue({ storage, report }: EventQueueOptions) {
  function readQueue(): PopupEvent[] {
    const events = storage.get(POPUP_ANALYTICS_QUEUE_KEY)
    return Array.isArray(events) ? events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT) : []
  }
  function storeQueue(events: PopupEvent[]) {
    storage.set(POPUP_ANALYTICS_QUEUE_KEY, events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT))
  }

  /** Returns `done` also if the server has rejected the event, because sending it again would not help. */
  async function sendEvent(event: PopupEvent): Promise<'done' | 'retryLater'> {
    try {
      await report(event)
      return 'done'
    } catch (error) {
      return shouldRetry(error) ? 'retryLater' : 'done'
    }
  }

  async function sendQueue() {
    const queuedEvents = readQueue()
    if (!queuedEvents.length) return
    const failedEvents: PopupEvent[] = []
    for (const event of queuedEvents) {
      const result = await sendEvent(event)
      if (result === 'retryLater') failedEvents.push(event)
    }
    // A second home tab has a queue of its own with the same storage. It may have added events in the meantime.
    const queuedIds = new Set(queuedEvents.map(({ eventId }) => eventId))
    const newEvents = readQueue().filter(({ eventId }) => !queuedIds.has(eventId))
    storeQueue([...failedEvents, ...newEvents])
  }

  async function sendOrQueue(event: PopupEvent) {
    await sendQueue()
    const result = await sendEvent(event)
    if (result === 'done') return
    const queuedEvents = readQueue()
    const isQueued = queuedEvents.some(({ eventId }) => eventId === event.eventId)
    if (!isQueued) storeQueue([...queuedEvents, event])
  }

  /** Tasks run one after another. Otherwise two of them could send the same queued event. */
  let latestTask = Promise.resolve()
  function runAfterLatest(task: () => Promise<void>): Promise<void> {
    latestTask = latestTask.then(task).catch(() => undefined)
    return latestTask
  }

  return {
    /** Sends all events from the queue, and then this one. The promise never rejects. */
    send: (event: PopupEvent) => runAfterLatest(() => sendOrQueue(event)),
    /** Sends all events from the queue. The promise never rejects. */
    flush: () => runAfterLatest(sendQueue),
  }
}

/** Events are sent again after connection errors and server errors, but not if the server has rejected them. */
function shouldRetry(error: unknown): boolean {
  if (!(error instanceof RequestError)) return true
  const isRejected = error.code !== undefined
  const hasNoResponse = error.status === undefined
  const isServerError = error.status !== undefined && error.status >= 500
  return !isRejected && (hasNoResponse || isServerError)
}
