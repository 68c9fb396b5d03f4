/** Tells the server which pop-up pictures users see and tap. */

import { createRandomId } from './createRandomId'
import { createPopupEventQueue, type KeyValueStorage } from './eventQueue'

const POPUP_ANALYTICS_ANONYMOUS_KEY = 'vlmr_popup_analytics_anonymous_id'

/** One appearance of a picture on the screen. The app reports at most one `SHOW` and one `CLICK` event for each. */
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
  /** Identifies the phone, even when nobody is logged in. */
  anonymousId: string
  /** In the format of ISO 8601. */
  clientTime: string
}

interface PopupAnalyticsOptions {
  storage: KeyValueStorage
  /** Sends the event to the server. */
  report(event: PopupEvent): Promise<unknown>
  /** By default, returns a random id. Tests replace this function and `now`. */
  createId?: () => string
  now?: () => number
}

/** The field of a `PopupDisplay` that says whether an event of this type was reported. */
const REPORTED_FLAGS = { SHOW: 'showReported', CLICK: 'clickReported' } as const

export function createPopupAnalytics({
  storage,
  report,
  createId = createRandomId,
  now = Date.now,
}: PopupAnalyticsOptions) {
  const queue = createPopupEventQueue({ storage, report })

  function getAnonymousId(): string {
    const storedId = storage.get(POPUP_ANALYTICS_ANONYMOUS_KEY)
    if (storedId) return String(storedId)
    const newId = createId()
    storage.set(POPUP_ANALYTICS_ANONYMOUS_KEY, newId)
    return newId
  }

  /** Does nothing if the event was already reported, or if no picture is on the screen. */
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
    /** Sends the events that could not be sent earlier. */
    flushQueue: queue.flush,
    getAnonymousId,
  }
}
