import { RequestError } from '@/apis/http'

/** Sends events to the server. Events that don't arrive stay on the phone, and are sent again later. */

export const POPUP_ANALYTICS_QUEUE_KEY = 'vlmr_popup_analytics_retry_queue'
const POPUP_ANALYTICS_QUEUE_LIMIT = 100

export interface KeyValueStorage {
  get(key: string): unknown
  set(key: string, value: unknown): unknown
}

interface EventQueueOptions<Event> {
  storage: KeyValueStorage
  /** Sends one event. */
  report(event: Event): Promise<unknown>
}

export function createEventQueue<Event extends { eventId: string }>({ storage, report }: EventQueueOptions<Event>) {
  function readQueue(): Event[] {
    const events = storage.get(POPUP_ANALYTICS_QUEUE_KEY)
    return Array.isArray(events) ? events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT) : []
  }
  function storeQueue(events: Event[]) {
    storage.set(POPUP_ANALYTICS_QUEUE_KEY, events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT))
  }

  async function sendEvent(event: Event): Promise<'settled' | 'retryLater'> {
    try {
      await report(event)
      return 'settled'
    } catch (error) {
      return shouldRetry(error) ? 'retryLater' : 'settled'
    }
  }

  async function sendQueue() {
    const queuedEvents = readQueue()
    if (!queuedEvents.length) return
    const failedEvents: Event[] = []
    for (const event of queuedEvents) {
      const result = await sendEvent(event)
      if (result === 'retryLater') failedEvents.push(event)
    }
    const queuedIds = new Set(queuedEvents.map(({ eventId }) => eventId))
    const newEvents = readQueue().filter(({ eventId }) => !queuedIds.has(eventId))
    storeQueue([...failedEvents, ...newEvents])
  }

  async function sendOrQueue(event: Event) {
    await sendQueue()
    const result = await sendEvent(event)
    if (result === 'settled') return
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
    send: (event: Event) => runAfterLatest(() => sendOrQueue(event)),
    /** Sends all events from the queue. The promise never rejects. */
    flush: () => runAfterLatest(sendQueue),
  }
}

/** Events are sent again after connection errors and server errors, but not if the server has rejected them. */
function shouldRetry(error: unknown): boolean {
  if (!(error instanceof RequestError)) return true
  const isRejected = error.code !== undefined
  const isServerError = error.status === undefined || error.status >= 500
  return !isRejected && isServerError
}
