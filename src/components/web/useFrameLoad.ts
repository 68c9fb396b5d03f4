import { computed, reactive, ref, watch } from 'vue'

const LOAD_TIMEOUT_MS = 20_000
const SERVER_DOWN_STATUSES = [500, 502, 503, 504]

/**
 * Finds out whether the page in an iframe has loaded. The iframe's `load` event isn't enough, since browsers send it
 * for their own error page too. So the page's server is asked as well, and a message from the page proves that it
 * works.
 *
 * `getAddress` returns an empty string while there is nothing to load. The caller sets `signals.hasLoaded` and
 * `signals.hasSentMessage`. To load the page again, it increases `attempt`, which is a part of the iframe's `key`.
 */
export function useFrameLoad(getAddress: () => string) {
  const attempt = ref(0)
  const signals = reactive({ hasLoaded: false, hasSentMessage: false, isUnreachable: false, isTimedOut: false })

  watch(
    [getAddress, attempt],
    async ([newAddress], _, onCleanup) => {
      Object.assign(signals, { hasLoaded: false, hasSentMessage: false, isUnreachable: false, isTimedOut: false })
      if (!newAddress) return
      const request = new AbortController()
      const timer = setTimeout(() => {
        signals.isTimedOut = true
      }, LOAD_TIMEOUT_MS)
      onCleanup(() => {
        request.abort()
        clearTimeout(timer)
      })
      const reachable = await isReachable(newAddress, request.signal)
      if (!request.signal.aborted) signals.isUnreachable = !reachable
    },
    { immediate: true },
  )

  const state = computed(() => {
    if (signals.hasSentMessage) return 'shown'
    if (signals.isUnreachable) return 'failed'
    if (signals.hasLoaded) return 'shown'
    return signals.isTimedOut ? 'failed' : 'loading'
  })
  return { state, attempt, signals }
}

/**
 * Whether the server of an address responds. The status is only known for the app's own origin; from others any
 * response counts. The request is sent without the query, which may contain a ticket that is valid only once.
 */
async function isReachable(address: string, signal: AbortSignal): Promise<boolean> {
  const { origin, pathname } = new URL(address)
  try {
    const { status } = await fetch(origin + pathname, {
      method: 'HEAD',
      mode: 'no-cors',
      credentials: 'omit',
      cache: 'no-store',
      signal,
    })
    return !SERVER_DOWN_STATUSES.includes(status)
  } catch {
    return false
  }
}
