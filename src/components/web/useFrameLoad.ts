import { computed, readonly, ref, watch } from 'vue'

const LOAD_TIMEOUT_MS = 20_000
const SERVER_DOWN_STATUSES = [500, 502, 503, 504]

/** What is known about the page in the iframe. */
const createProgress = () => ({ hasLoaded: false, hasSentMessage: false, isUnreachable: false, isTimedOut: false })

/**
 * Finds out whether the page in an iframe has loaded. The iframe's `load` event isn't enough, since browsers send it
 * for their own error page too. So the page's server is asked as well, and a message from the page proves that it
 * works. `getAddress` returns an empty string while there is nothing to load.
 */
export function useFrameLoad(getAddress: () => string) {
  const attempt = ref(0)
  const progress = ref(createProgress())

  watch(
    [getAddress, attempt],
    async ([address], _, onCleanup) => {
      progress.value = createProgress()
      if (!address) return
      const abortController = new AbortController()
      const timer = setTimeout(() => {
        progress.value.isTimedOut = true
      }, LOAD_TIMEOUT_MS)
      onCleanup(() => {
        abortController.abort()
        clearTimeout(timer)
      })
      const hasResponded = await pingServer(address, abortController.signal)
      if (!abortController.signal.aborted) progress.value.isUnreachable = !hasResponded
    },
    { immediate: true },
  )

  const state = computed(() => {
    const { hasSentMessage, isUnreachable, hasLoaded, isTimedOut } = progress.value
    // The most reliable evidence comes first.
    if (hasSentMessage) return 'shown'
    if (isUnreachable) return 'failed'
    if (hasLoaded) return 'shown'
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
      progress.value.hasLoaded = true
    },
    /** Call this when the page has sent a message. */
    onMessage() {
      progress.value.hasSentMessage = true
    },
  }
}

/**
 * Returns whether the server of an address responds. The status is only known for the app's own origin; from others any
 * response counts. The request is sent without the query, which may contain a ticket that is valid only once.
 */
async function pingServer(address: string, signal: AbortSignal): Promise<boolean> {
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
