import { createRandomId } from './createRandomId'
import { createEventQueue, type KeyValueStorage } from './eventQueue'

/** Tells the server which pop-up pictures users see and tap. */

const POPUP_ANALYTICS_ANONYMOUS_KEY = 'vlmr_popup_analytics_anonymous_id'

/** One appearance of a picture. The server gets at most one `SHOW` and one `CLICK` event for each. */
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
  /** Identifies the phone, also while nobody is logged in. */
  anonymousId: string
  /** In the format of ISO 8601. */
  clientTime: string
}

interface PopupAnalyticsOptions {
  storage: KeyValueStorage
  /** Sends the event to the server. */
  report(event: PopupEvent): Promise<unknown>
  createId?: () => string
  now?: () => number
}

const REPORTED_FLAGS = { SHOW: 'showReported', CLICK: 'clickReported' } as const

export function createPopupAnalytics({
  storage,
  report,
  createId = createRandomId,
  now = Date.now,
}: PopupAnalyticsOptions) {
  const queue = createEventQueue({ storage, report })

  function getAnonymousId(): string {
    const storedId = storage.get(POPUP_ANALYTICS_ANONYMOUS_KEY)
    if (storedId) return String(storedId)
    const newId = createId()
    storage.set(POPUP_ANALYTICS_ANONYMOUS_KEY, newId)
    return newId
  }

  async function reportOnce(eventType: PopupEvent['eventType'], display?: PopupDisplay): Promise<void> {
    const reportedFlag = REPORTED_FLAGS[eventType]
    if (!display || display[reportedFlag]) return
    display[reportedFlag] = true
    await queue.send({
      popupId: display.popupId,
      eventType,
      displayId: display.displayId,
      eventId: `${display.displayId}:${eventType}`,
      anonymousId: getAnonymousId(),
      clientTime: new Date(now()).toISOString(),
    })
  }

  return {
    createDisplay: (popupId: number | string): PopupDisplay => ({
      popupId: Number(popupId),
      displayId: createId(),
      showReported: false,
      clickReported: false,
    }),
    reportShow: (display?: PopupDisplay) => reportOnce('SHOW', display),
    reportClick: (display?: PopupDisplay) => reportOnce('CLICK', display),
    flushQueue: queue.flush,
    getAnonymousId,
  }
}
