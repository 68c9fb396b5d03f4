import { computed, readonly, ref, watch } from 'vue'

const LOAD_TIMEOUT_MS = 20_000
const SERVER_DOWN_STATUSES = [500, 502, 503, 504]

/** What has been observed since the iframe began to load. */
const createEvidence = () => ({ hasLoaded: false, hasSentMessage: false, isUnreachable: false, isTimedOut: false })

/**
 * Finds out whether the page in an iframe is `loading`, has `loaded` or has `failed`. The iframe's `load` event isn't
 * enough, since browsers send it for their own error page too. So the page's server is asked as well, and a message
 * from the page proves that it works. `getUrl` returns a valid URL, or an empty string while there is nothing to load.
 */
export function useFrameLoad(getUrl: () => string) {
  const attempt = ref(0)
  const evidence = ref(createEvidence())

  watch(
    [getUrl, attempt],
    async ([url], _, onCleanup) => {
      evidence.value = createEvidence()
      if (!url) return
      const abortController = new AbortController()
      const timer = setTimeout(() => {
        evidence.value.isTimedOut = true
      }, LOAD_TIMEOUT_MS)
      onCleanup(() => {
        abortController.abort()
        clearTimeout(timer)
      })
      const isReachable = await isServerReachable(url, abortController.signal)
      if (!abortController.signal.aborted) evidence.value.isUnreachable = !isReachable
    },
    { immediate: true },
  )

  const state = computed(() => {
    const { hasSentMessage, isUnreachable, hasLoaded, isTimedOut } = evidence.value
    // The most reliable evidence comes first.
    if (hasSentMessage) return 'loaded'
    if (isUnreachable) return 'failed'
    if (hasLoaded) return 'loaded'
    return isTimedOut ? 'failed' : 'loading'
  })

  return {
    state,
    /**
     * Use this as a part of the iframe's `key`. Then `reload` creates a new iframe. Reloading the existing one would
     * add an entry to the browser's history.
     */
    attempt: readonly(attempt),
    reload() {
      attempt.value++
    },
    /** Call this at the iframe's `load` event. */
    onLoad() {
      evidence.value.hasLoaded = true
    },
    /** Call this when the page has sent a message. */
    onMessage() {
      evidence.value.hasSentMessage = true
    },
  }
}

/**
 * Whether the server of a web page responds. The status is only known for the app's own origin, so any response from
 * another origin counts. The request is sent without the query, which may contain a ticket that is valid only once.
 *
 * A server that forbids such requests (`Cross-Origin-Resource-Policy`) seems unreachable, too. Those servers usually
 * forbid iframes as well, so their pages couldn't be shown anyway.
 */
async function isServerReachable(url: string, signal: AbortSignal): Promise<boolean> {
  const { origin, pathname } = new URL(url)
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
