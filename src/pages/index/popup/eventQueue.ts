/** Sends events about pop-up pictures to the server. Events that don't arrive stay on the phone, and are sent later. */

import { RequestError } from '@/apis/http'

/** The fields that the server expects. This is a `type`, because requests don't accept an `interface` as their fields. */
export type PopupEvent = {
  popupId: number
  eventType: 'SHOW' | 'CLICK'
  /** Identifies one appearance of the picture on the screen. */
  displayId: string
  eventId: string
  /** Identifies the phone, even when nobody is logged in. */
  anonymousId: string
  /** In the format of ISO 8601. */
  clientTime: string
}

export const POPUP_ANALYTICS_QUEUE_KEY = 'vlmr_popup_analytics_retry_queue'

/** The number of events that can wait. If there are more, the oldest are dropped. */
export const POPUP_ANALYTICS_QUEUE_LIMIT = 100

export interface KeyValueStorage {
  get<T>(key: string): T | undefined
  set(key: string, value: unknown): unknown
}

interface EventQueueOptions {
  storage: KeyValueStorage
  /** Sends one event to the server. */
  postEvent(event: PopupEvent): Promise<unknown>
}

export function createPopupEventQueue({ storage, postEvent }: EventQueueOptions) {
  function readQueue(): PopupEvent[] {
    const events = storage.get<PopupEvent[]>(POPUP_ANALYTICS_QUEUE_KEY)
    return Array.isArray(events) ? events : []
  }
  function storeQueue(events: PopupEvent[]) {
    storage.set(POPUP_ANALYTICS_QUEUE_KEY, events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT))
  }

  /**
   * Sends the events one after another, and returns those that have to be sent again. A failure doesn't stop the others:
   * an event to which the server always responds with an error would hold them back forever.
   */
  async function postEvents(events: PopupEvent[]): Promise<PopupEvent[]> {
    const failedEvents: PopupEvent[] = []
    for (const event of events) {
      try {
        await postEvent(event)
      } catch (error) {
        if (shouldRetry(error)) failedEvents.push(event)
      }
    }
    return failedEvents
  }

  async function sendQueue() {
    const queuedEvents = readQueue()
    if (!queuedEvents.length) return
    const failedEvents = await postEvents(queuedEvents)
    // A second home tab has a queue of its own with the same storage. It may have added events in the meantime.
    const queuedIds = new Set(queuedEvents.map(({ eventId }) => eventId))
    const newEvents = readQueue().filter(({ eventId }) => !queuedIds.has(eventId))
    storeQueue([...failedEvents, ...newEvents])
  }

  async function sendAfterQueue(event: PopupEvent) {
    await sendQueue()
    const failedEvents = await postEvents([event])
    if (failedEvents.length) storeQueue([...readQueue(), ...failedEvents])
  }

  /** The end of the latest task. Tasks run one after another, because two of them could send the same queued event. */
  let lastTask = Promise.resolve()
  function runInOrder(task: () => Promise<void>): Promise<void> {
    lastTask = lastTask.then(task).catch(() => undefined)
    return lastTask
  }

  return {
    /** Sends all events from the queue, and then this one. The promise never rejects. */
    send: (event: PopupEvent) => runInOrder(() => sendAfterQueue(event)),
    /** Sends all events from the queue. The promise never rejects. */
    flush: () => runInOrder(sendQueue),
  }
}

/** Whether to send an event again: after connection errors and server errors, but not if the server has rejected it. */
function shouldRetry(error: unknown): boolean {
  // Any other error has happened in the app, so the server hasn't received the event.
  if (!(error instanceof RequestError)) return true
  const isRejected = error.code !== undefined
  if (isRejected) return false
  // Without a response, there is no status.
  return error.status === undefined || error.status >= 500
}
