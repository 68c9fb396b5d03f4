import { nextTick, onScopeDispose, readonly, ref, watch, type Ref } from 'vue'
import { recordingAt } from '@/utils/recordings'
import { feed } from './feed'

interface FilmSource {
  /** Tried first. */
  stream?: string | null
  /** The plain film, for when there is no stream or it fails. */
  address?: string | null
  /** Seconds; read when the addresses change. */
  startAt?: number
}

interface StreamOptions {
  /** Asks the server for the addresses anew, before another try: it signs them for a while only. */
  renew?(): unknown
  /** No address is left to try. */
  onError?(): void
  /** The phone wants a tap before it plays. */
  onRefused?(): void
}

/**
 * Keeps a `<video>` without `src` supplied with its film. Another film starts paused; another address of the same one
 * changes nothing, unless the one before has failed. When a stream fails, the plain film goes on at the same place.
 *
 *     const { play, pause, failed, retry } = useStream(useTemplateRef('video'), () => ({ stream, address }))
 */
export function useStream(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  source: () => FilmSource | undefined,
  { renew, onError, onRefused }: StreamOptions = {},
) {
  const failed = ref(false)
  /** Should be playing: the element itself forgets that with every new source. */
  let wanted = false
  /** Where to go once the film's length is known. */
  let place = 0
  let fed = false
  /** All its addresses have failed. */
  let broken = false
  let renewing = false
  /** The addresses that were loaded last. */
  let given = ''
  let release: (() => void) | undefined

  function start() {
    video.value?.play().catch((error: Error) => {
      // Anything else is a pause that came first, or a failure that the element tells of itself.
      if (error.name !== 'NotAllowedError') return
      wanted = false
      onRefused?.()
    })
  }

  function stop() {
    release?.()
    release = undefined
    fed = false
  }

  function tryInTurn([address, ...others]: string[]) {
    const element = video.value
    stop()
    if (!element || !address) return
    release = feed(element, address, {
      ready() {
        fed = true
        if (wanted) start()
      },
      failed() {
        place = element.currentTime || place
        // The page has loaded anew since, and has another address at hand.
        if (given !== addresses()) return load()
        if (others.length) return tryInTurn(others)
        stop()
        wanted = false
        broken = failed.value = true
        onError?.()
      },
    })
  }

  const addresses = () => [source()?.stream, source()?.address].join()
  function load() {
    const { stream, address } = source() ?? {}
    broken = failed.value = false
    given = addresses()
    tryInTurn([...new Set([stream, address])].filter((one): one is string => Boolean(one)))
  }

  async function retry() {
    wanted = true
    place = video.value?.currentTime || place
    failed.value = false
    if (renewing) return
    if (broken && renew) {
      renewing = true
      await renew()
      await nextTick()
      renewing = false
      if (!broken) return // what came has been loaded already
    }
    load()
  }

  const heard = {
    play() {
      wanted = true
    },
    pause() {
      if (!video.value?.error) wanted = false
    },
    loadedmetadata() {
      // A broadcast has no end, and goes on where it is now.
      if (place && Number.isFinite(video.value!.duration)) video.value!.currentTime = place
      place = 0
    },
  }
  watch(
    video,
    (element, _, onCleanup) => {
      const listening = new AbortController()
      for (const [name, run] of Object.entries(heard)) element?.addEventListener(name, run, listening)
      onCleanup(() => listening.abort())
    },
    { immediate: true, flush: 'sync' },
  )
  // At once, so that a `play()` right after a change means the new film.
  watch(
    // A shallow ref in this list would make it fire also when nothing has changed.
    [() => video.value, () => recordingAt(source()?.stream), () => recordingAt(source()?.address)],
    () => {
      wanted = false
      place = source()?.startAt ?? 0
      load()
    },
    { immediate: true, flush: 'sync' },
  )
  // Later, when both have changed.
  watch(addresses, () => broken && load())
  onScopeDispose(stop)

  return {
    failed: readonly(failed),
    play() {
      wanted = true
      if (broken) void retry()
      else if (fed) start()
    },
    pause() {
      wanted = false
      video.value?.pause()
    },
    /** Loads the film anew and plays on from where it was: after a failure, or when it hangs. */
    retry,
  }
}
