import { computed, reactive, ref, watch } from 'vue'

const PATIENCE_MS = 20_000
const SERVER_DOWN = [500, 502, 503, 504]

/** Asks without the query, which may hold a ticket that works only once. Another origin shows no status, only that it is there. */
async function isReachable(address: string, signal: AbortSignal): Promise<boolean> {
  const { origin, pathname } = new URL(address)
  const question = { method: 'HEAD', mode: 'no-cors', credentials: 'omit', cache: 'no-store', signal } as const
  return fetch(origin + pathname, question).then(
    ({ status }) => !SERVER_DOWN.includes(status),
    () => false,
  )
}

/** How a frame's load stands. A frame says "loaded" even of the browser's error page, so its site is asked beside it. */
export function useFrameLoad(address: () => string) {
  const attempt = ref(0)
  const known = reactive({ loaded: false, spoke: false, unreachable: false, late: false })

  watch(
    [address, attempt],
    async ([now], _, onCleanup) => {
      Object.assign(known, { loaded: false, spoke: false, unreachable: false, late: false })
      if (!now) return
      const asking = new AbortController()
      const timer = setTimeout(() => {
        known.late = true
      }, PATIENCE_MS)
      onCleanup(() => {
        asking.abort()
        clearTimeout(timer)
      })
      const reachable = await isReachable(now, asking.signal)
      if (!asking.signal.aborted) known.unreachable = !reachable
    },
    { immediate: true },
  )

  const state = computed(() => {
    if (known.spoke) return 'shown'
    if (known.unreachable) return 'failed'
    if (known.loaded) return 'shown'
    return known.late ? 'failed' : 'loading'
  })
  return { state, attempt, known }
}
