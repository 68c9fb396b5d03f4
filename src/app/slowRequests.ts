import { configureHttp } from '@/apis/http'
import { feedback } from '@/platform/feedback'

/**
 * A request counts as caused by a tap if it starts this soon after a trigger. A trigger is the tap itself, or the end of
 * another request that the tap has caused.
 */
const MAX_DELAY_AFTER_TRIGGER_MS = 300

/** The progress line appears when the user has been waiting for this long. */
const PROGRESS_LINE_DELAY_MS = 500

/**
 * From now on, shows a progress line at the top while the requests that a tap has caused are slow, so that the user
 * knows that the app has noticed the tap. Requests that the app sends by itself don't show it.
 */
export function showProgressOfSlowRequests() {
  let lastTriggerAt = -Infinity
  let pendingRequestCount = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function recordTrigger() {
    lastTriggerAt = Date.now()
  }

  /**
   * Counts a request that a tap has caused. Returns the function that `apis/http.ts` calls when the request has ended.
   */
  function onRequestStart() {
    const isCausedByTap = Date.now() - lastTriggerAt <= MAX_DELAY_AFTER_TRIGGER_MS
    if (!isCausedByTap) return () => {}
    pendingRequestCount++
    if (pendingRequestCount === 1) timer = setTimeout(showLine, PROGRESS_LINE_DELAY_MS)
    return onRequestEnd
  }

  function showLine() {
    feedback.isWaitingForServer = true
  }

  function onRequestEnd() {
    recordTrigger()
    pendingRequestCount--
    if (pendingRequestCount > 0) return
    clearTimeout(timer)
    feedback.isWaitingForServer = false
  }

  // In the capture phase, this runs before the handlers that send the requests.
  addEventListener('click', recordTrigger, { capture: true })
  configureHttp({ onRequestStart })
}
