import { RequestError } from '@/apis/http'

/** Tells the server which pop-up pictures users see and tap. Events that can't be sent are stored and sent later. */

const POPUP_ANALYTICS_ANONYMOUS_KEY = 'vlmr_popup_analytics_anonymous_id'
export const POPUP_ANALYTICS_QUEUE_KEY = 'vlmr_popup_analytics_retry_queue'
const POPUP_ANALYTICS_QUEUE_LIMIT = 100

/** One appearance of a picture. The server gets at most one `SHOW` and one `CLICK` for it. */
export interface PopupDisplay {
  popupId: number
  displayId: string
  showReported: boolean
  clickReported: boolean
}

export interface PopupEvent {
  popupId: number
  eventType: 'SHOW' | 'CLICK'
  displayId: string
  eventId: string
  anonymousId: string
  clientTime: string
}

interface Options {
  storage: { get(key: string): unknown; set(key: string, value: unknown): unknown }
  /** Sends the event to the server. */
  report(event: PopupEvent): Promise<unknown>
  createId?: () => string
  now?: () => number
}

export function createPopupAnalytics({ storage, report, createId = createRandomId, now = Date.now }: Options) {
  function readQueue(): PopupEvent[] {
    const events = storage.get(POPUP_ANALYTICS_QUEUE_KEY)
    return Array.isArray(events) ? events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT) : []
  }
  function storeQueue(events: PopupEvent[]) {
    storage.set(POPUP_ANALYTICS_QUEUE_KEY, events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT))
  }

  /** Resolves with true if the event has to be sent again later. */
  async function sendEvent(event: PopupEvent): Promise<boolean> {
    try {
      await report(event)
      return false
    } catch (error) {
      return shouldRetry(error)
    }
  }

  async function sendQueue() {
    const queuedEvents = readQueue()
    if (!queuedEvents.length) return
    const failedEvents: PopupEvent[] = []
    for (const event of queuedEvents) {
      const hasFailed = await sendEvent(event)
      if (hasFailed) failedEvents.push(event)
    }
    const queuedIds = new Set(queuedEvents.map(({ eventId }) => eventId))
    const newEvents = readQueue().filter(({ eventId }) => !queuedIds.has(eventId))
    storeQueue([...failedEvents, ...newEvents])
  }

  async function sendOrQueue(event: PopupEvent) {
    await sendQueue()
    const hasFailed = await sendEvent(event)
    if (!hasFailed) return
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

  function getAnonymousId(): string {
    const storedId = storage.get(POPUP_ANALYTICS_ANONYMOUS_KEY)
    if (storedId) return String(storedId)
    const newId = createId()
    storage.set(POPUP_ANALYTICS_ANONYMOUS_KEY, newId)
    return newId
  }

  function reportOnce(
    display: PopupDisplay | undefined,
    eventType: PopupEvent['eventType'],
    reportedFlag: 'showReported' | 'clickReported',
  ): Promise<void> {
    if (!display || display[reportedFlag]) return Promise.resolve()
    display[reportedFlag] = true
    const { popupId, displayId } = display
    const event = {
      popupId,
      eventType,
      displayId,
      eventId: `${displayId}:${eventType}`,
      anonymousId: getAnonymousId(),
      clientTime: new Date(now()).toISOString(),
    }
    return runAfterLatest(() => sendOrQueue(event))
  }

  return {
    createDisplay: (id: number | string): PopupDisplay => ({
      popupId: Number(id),
      displayId: createId(),
      showReported: false,
      clickReported: false,
    }),
    reportShow: (display?: PopupDisplay) => reportOnce(display, 'SHOW', 'showReported'),
    reportClick: (display?: PopupDisplay) => reportOnce(display, 'CLICK', 'clickReported'),
    flushQueue: () => runAfterLatest(sendQueue),
    getAnonymousId,
  }
}

/**
 * After a connection error or a server error, the event is sent again. If the server has rejected it, that wouldn't help.
 */
function shouldRetry(error: unknown): boolean {
  if (!(error instanceof RequestError)) return true
  return error.code === undefined && (error.status === undefined || error.status >= 500)
}

function createRandomId(): string {
  // `randomUUID` only exists on web pages with HTTPS.
  if ('randomUUID' in crypto) return crypto.randomUUID()
  const bytes = (crypto as Crypto).getRandomValues(new Uint8Array(16))
  // These bits say that the UUID is a random one (version 4).
  bytes[6] = (bytes[6] & 0x0f) | 0x40
  bytes[8] = (bytes[8] & 0x3f) | 0x80
  return [...bytes]
    .map((byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}
