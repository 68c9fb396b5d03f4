/** Tells the server which pop-up pictures users see and tap. */

import { createRandomId } from './createRandomId'
import { createPopupEventQueue, type KeyValueStorage, type PopupEvent } from './eventQueue'

const POPUP_ANALYTICS_ANONYMOUS_KEY = 'vlmr_popup_analytics_anonymous_id'

/** One appearance of a picture on the screen. The app reports at most one `SHOW` and one `CLICK` event for each. */
export interface PopupDisplay {
  popupId: number
  displayId: string
  showReported: boolean
  clickReported: boolean
}

interface PopupAnalyticsOptions {
  storage: KeyValueStorage
  /** Sends one event to the server. */
  report(event: PopupEvent): Promise<unknown>
  /** Returns a new id, by default a random one. Tests replace this function and `now`. */
  createId?: () => string
  now?: () => number
}

export function createPopupAnalytics({
  storage,
  report,
  createId = createRandomId,
  now = Date.now,
}: PopupAnalyticsOptions) {
  const queue = createPopupEventQueue({ storage, postEvent: report })

  /** Returns the id of this phone, which is created for the first event. */
  function getAnonymousId(): string {
    const storedId = storage.get<string>(POPUP_ANALYTICS_ANONYMOUS_KEY)
    if (storedId) return storedId
    const newId = createId()
    storage.set(POPUP_ANALYTICS_ANONYMOUS_KEY, newId)
    return newId
  }

  /** Sends an event. If that fails, the queue keeps the event and sends it later. */
  const sendEvent = (eventType: PopupEvent['eventType'], { popupId, displayId }: PopupDisplay) =>
    queue.send({
      popupId,
      eventType,
      displayId,
      eventId: `${displayId}:${eventType}`,
      anonymousId: getAnonymousId(),
      clientTime: new Date(now()).toISOString(),
    })

  return {
    createDisplay: (popupId: number): PopupDisplay => ({
      popupId,
      displayId: createId(),
      showReported: false,
      clickReported: false,
    }),
    /** Reports that the user sees the picture. Does nothing if that was already reported, or if there is no picture. */
    async reportShow(display?: PopupDisplay) {
      if (!display || display.showReported) return
      display.showReported = true
      await sendEvent('SHOW', display)
    },
    /** Reports a tap on the picture. Does nothing if that was already reported, or if there is no picture. */
    async reportClick(display?: PopupDisplay) {
      if (!display || display.clickReported) return
      display.clickReported = true
      await sendEvent('CLICK', display)
    },
    /** Sends the events that could not be sent earlier. */
    flushQueue: queue.flush,
    getAnonymousId,
  }
}
