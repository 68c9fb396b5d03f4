import { configureHttp } from '@/apis/http'
import { feedback } from '@/platform/feedback'

/** A request that starts this soon after a tap, or after the response to such a request, was caused by the tap. */
const MAX_DELAY_AFTER_TAP_MS = 300
const SHOW_AFTER_MS = 500

/**
 * Shows a progress line at the top while a tap waits for slow requests, so that the tap doesn't seem lost. Requests that the
 * app sends by itself don't show it.
 */
export function showSlowRequests() {
  let lastCauseAt = -Infinity
  let openRequests = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function noteCause() {
    lastCauseAt = Date.now()
  }

  function onRequestStart() {
    const isCausedByTap = Date.now() - lastCauseAt <= MAX_DELAY_AFTER_TAP_MS
    if (!isCausedByTap) return () => {}
    openRequests++
    if (openRequests === 1) timer = setTimeout(showLine, SHOW_AFTER_MS)
    return onRequestEnd
  }

  function showLine() {
    feedback.isWaitingForServer = true
  }

  function onRequestEnd() {
    noteCause()
    openRequests--
    if (openRequests > 0) return
    clearTimeout(timer)
    feedback.isWaitingForServer = false
  }

  addEventListener('click', noteCause, true)
  configureHttp({ onRequestStart })
}
