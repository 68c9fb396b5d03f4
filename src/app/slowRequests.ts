import { configureHttp } from '@/apis/http'
import { feedback } from '@/platform/feedback'

/**
 * A request counts as caused by a tap if it starts this soon after the tap, or after the response to
 * another request that the tap has caused.
 */
const MAX_DELAY_AFTER_TAP_MS = 300
/** Faster requests show no progress line. */
const LINE_DELAY_MS = 500

/**
 * Shows a progress line at the top while a tap waits for slow requests, so that the tap doesn't seem lost. Requests
 * that the app sends by itself don't show it.
 */
export function showSlowRequests() {
  /** The time of the last tap, or of the last response to a request that a tap has caused. */
  let lastTriggerAt = -Infinity
  let pendingRequestCount = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function recordTrigger() {
    lastTriggerAt = Date.now()
  }

  /** Returns the function that `apis/http.ts` calls when the request has ended. */
  function onRequestStart() {
    const isCausedByTap = Date.now() - lastTriggerAt <= MAX_DELAY_AFTER_TAP_MS
    if (!isCausedByTap) return () => {}
    pendingRequestCount++
    if (pendingRequestCount === 1) timer = setTimeout(showLine, LINE_DELAY_MS)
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

  addEventListener('click', recordTrigger, true)
  configureHttp({ onRequestStart })
}
