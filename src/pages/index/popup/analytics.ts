import { RequestError } from '@/apis/http'

/** Tells the server which pop-up pictures were seen and tapped. What finds no connection waits in storage for the next try. */

const POPUP_ANALYTICS_ANONYMOUS_KEY = 'vlmr_popup_analytics_anonymous_id'
export const POPUP_ANALYTICS_QUEUE_KEY = 'vlmr_popup_analytics_retry_queue'
const POPUP_ANALYTICS_QUEUE_LIMIT = 100

/** One showing of one picture: seen and tapped count once each. */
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
  report(event: PopupEvent): Promise<unknown>
  createId?: () => string
  now?: () => number
}

export function createPopupAnalytics({ storage, report, createId = randomId, now = Date.now }: Options) {
  function read(): PopupEvent[] {
    const kept = storage.get(POPUP_ANALYTICS_QUEUE_KEY)
    return Array.isArray(kept) ? kept.slice(-POPUP_ANALYTICS_QUEUE_LIMIT) : []
  }
  const write = (events: PopupEvent[]) => {
    storage.set(POPUP_ANALYTICS_QUEUE_KEY, events.slice(-POPUP_ANALYTICS_QUEUE_LIMIT))
  }

  /** Answers whether the event has to be sent again. */
  const failed = (event: PopupEvent) => report(event).then(() => false, isWorthRetrying)

  async function flush() {
    const waiting = read()
    const tried = new Set(waiting.map(({ eventId }) => eventId))
    const again: PopupEvent[] = []
    if (!waiting.length) return
    for (const event of waiting) if (await failed(event)) again.push(event)
    write([...again, ...read().filter(({ eventId }) => !tried.has(eventId))])
  }
  async function send(event: PopupEvent) {
    await flush()
    if (!(await failed(event))) return
    const waiting = read()
    if (!waiting.some(({ eventId }) => eventId === event.eventId)) write([...waiting, event])
  }

  /** One after another, so that no event is sent twice. */
  let last = Promise.resolve()
  const inTurn = (run: () => Promise<void>) => (last = last.then(run).catch(() => undefined))

  function getAnonymousId(): string {
    const known = storage.get(POPUP_ANALYTICS_ANONYMOUS_KEY)
    if (known) return String(known)
    const id = createId()
    storage.set(POPUP_ANALYTICS_ANONYMOUS_KEY, id)
    return id
  }

  function tell(
    display: PopupDisplay | undefined,
    eventType: PopupEvent['eventType'],
    flag: 'showReported' | 'clickReported',
  ): Promise<void> {
    if (!display || display[flag]) return Promise.resolve()
    display[flag] = true
    const { popupId, displayId } = display
    const event = {
      popupId,
      eventType,
      displayId,
      eventId: `${displayId}:${eventType}`,
      anonymousId: getAnonymousId(),
      clientTime: new Date(now()).toISOString(),
    }
    return inTurn(() => send(event))
  }

  return {
    createDisplay: (id: number | string): PopupDisplay => ({
      popupId: Number(id),
      displayId: createId(),
      showReported: false,
      clickReported: false,
    }),
    reportShow: (display?: PopupDisplay) => tell(display, 'SHOW', 'showReported'),
    reportClick: (display?: PopupDisplay) => tell(display, 'CLICK', 'clickReported'),
    flushQueue: () => inTurn(flush),
    getAnonymousId,
  }
}

/** An answer of the server is final; a lost connection or a server in trouble isn't. */
function isWorthRetrying(error: unknown): boolean {
  if (!(error instanceof RequestError)) return true
  return error.code === undefined && (error.status === undefined || error.status >= 500)
}

function randomId(): string {
  // Web pages without HTTPS have no generator of their own.
  if ('randomUUID' in crypto) return crypto.randomUUID()
  const bytes = (crypto as Crypto).getRandomValues(new Uint8Array(16))
  bytes[6] = (bytes[6] & 0x0f) | 0x40
  bytes[8] = (bytes[8] & 0x3f) | 0x80
  return [...bytes]
    .map((byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}
