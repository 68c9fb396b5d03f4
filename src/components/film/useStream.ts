import { onScopeDispose, readonly, ref, watch, type Ref } from 'vue'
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
  /** No address is left to try. */
  onError?(): void
  /** The phone wants a tap before it plays. */
  onRefused?(): void
}

/**
 * Keeps a `<video>` without `src` supplied with its film. New addresses start a new film, paused; the same ones change
 * nothing. When a stream fails, the plain film goes on at the same place.
 *
 *     const { play, pause, failed, retry } = useStream(useTemplateRef('video'), () => ({ stream, address }))
 */
export function useStream(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  source: () => FilmSource | undefined,
  { onError, onRefused }: StreamOptions = {},
) {
  const failed = ref(false)
  /** Should be playing: the element itself forgets that with every new source. */
  let wanted = false
  /** Where to go once the film's length is known. */
  let place = 0
  let fed = false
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
        if (others.length) return tryInTurn(others)
        stop()
        wanted = false
        failed.value = true
        onError?.()
      },
    })
  }

  function load() {
    const { stream, address } = source() ?? {}
    failed.value = false
    tryInTurn([...new Set([stream, address])].filter((one): one is string => Boolean(one)))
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
    [() => video.value, () => source()?.stream, () => source()?.address],
    () => {
      wanted = false
      place = source()?.startAt ?? 0
      load()
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(stop)

  return {
    failed: readonly(failed),
    play() {
      wanted = true
      if (failed.value) load()
      else if (fed) start()
    },
    pause() {
      wanted = false
      video.value?.pause()
    },
    /** Loads the film anew and plays on from where it was: after a failure, or when it hangs. */
    retry() {
      wanted = true
      place = video.value?.currentTime || place
      load()
    },
  }
}
