import { computed, nextTick, onScopeDispose, ref, watch, type Ref } from 'vue'
import { getRecordingPath } from '@/utils/recordings'
import { attachVideoSource } from './attachVideoSource'
import { createStoredPosition } from './storedPosition'

interface VideoSource {
  /** An HLS stream. It is tried before `fileUrl`. */
  streamUrl?: string | null
  /** A video file, for when there is no stream or the stream fails. */
  fileUrl?: string | null
  /** The position in seconds at which a new video starts. */
  startAt?: number
}

interface VideoSourceOptions {
  /**
   * Loads new URLs from the server, because signed URLs expire. Runs when the user retries after all URLs have failed.
   */
  refreshUrls?(): unknown
  onAllUrlsFailed?(): void
  /** The browser doesn't let the video play until the user taps it. */
  onPlayBlocked?(): void
}

/**
 * Sets the source of a `<video>`, which has no `src` in its template. If the stream fails, the file continues at the
 * same position.
 *
 * URLs that differ only in their query belong to the same video, see `getRecordingPath`. They are only loaded if the
 * old ones have failed. If the path changes, it is another video: it is loaded immediately, but doesn't play until
 * `play` is called.
 *
 *     const { play, pause, hasFailed, retry } = useVideoSource(useTemplateRef('video'), () => ({ streamUrl, fileUrl }))
 */
export function useVideoSource(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  getSource: () => VideoSource | undefined,
  { refreshUrls, onAllUrlsFailed, onPlayBlocked }: VideoSourceOptions = {},
) {
  /**
   * - `ok`: a URL is loading or has loaded
   * - `failed`: all URLs have failed, and the page shows an error
   * - `refreshing`: the user has retried, and `refreshUrls` is running. The error is hidden meanwhile
   */
  const status = ref<'ok' | 'failed' | 'refreshing'>('ok')
  /** Whether the video plays or is going to. The element itself stops playing with each new source. */
  let shouldPlay = false
  /** Whether the element has a source, so that it can play. */
  let isReady = false
  const position = createStoredPosition(video, () => getSource()?.startAt)
  /** The result of `getUrlsKey` when the URLs were last loaded. */
  let loadedUrlsKey = ''
  let detachSource: (() => void) | undefined

  /** Changes whenever one of the URLs changes. */
  const getUrlsKey = () => [getSource()?.streamUrl, getSource()?.fileUrl].join()

  function startPlaying() {
    video.value?.play().catch((error: Error) => {
      // Other errors mean that the video was paused meanwhile, or that its source has failed, which `tryUrls` handles.
      if (error.name !== 'NotAllowedError') return
      shouldPlay = false
      onPlayBlocked?.()
    })
  }

  function load() {
    const { streamUrl, fileUrl } = getSource() ?? {}
    const urls: string[] = []
    if (streamUrl) urls.push(streamUrl)
    if (fileUrl && fileUrl !== streamUrl) urls.push(fileUrl)
    status.value = 'ok'
    loadedUrlsKey = getUrlsKey()
    tryUrls(urls)
  }

  /** Loads the first URL. If that fails, tries the others. */
  function tryUrls([url, ...otherUrls]: string[]) {
    unload()
    if (!video.value || !url) return
    detachSource = attachVideoSource(video.value, url, {
      onReady() {
        isReady = true
        if (shouldPlay) startPlaying()
      },
      onError() {
        position.save()
        const hasNewUrls = loadedUrlsKey !== getUrlsKey()
        if (hasNewUrls) return load()
        if (otherUrls.length) return tryUrls(otherUrls)
        unload()
        shouldPlay = false
        status.value = 'failed'
        onAllUrlsFailed?.()
      },
    })
  }

  function unload() {
    detachSource?.()
    detachSource = undefined
    isReady = false
  }

  async function retry() {
    shouldPlay = true
    position.save()
    if (status.value === 'refreshing') return // The first `retry` is going to load the video.
    if (status.value === 'failed' && refreshUrls) {
      const hasLoadedNewUrls = await refreshFailedUrls(refreshUrls)
      if (hasLoadedNewUrls) return
    }
    load()
  }

  async function refreshFailedUrls(refresh: () => unknown): Promise<boolean> {
    status.value = 'refreshing'
    try {
      await refresh()
    } catch {
      // The old URLs are tried again. If they fail too, the error is shown again.
    }
    await nextTick()
    // If the URLs have changed, one of the watchers below has already called `load`, which has changed the status.
    return status.value !== 'refreshing'
  }

  watch(
    video,
    (element, _, onCleanup) => {
      if (!element) return
      const abortController = new AbortController()
      const { signal } = abortController
      const onPlay = () => {
        shouldPlay = true
      }
      const onPause = () => {
        // After an error, it wasn't the user who paused the video, so the next URL should play.
        if (!element.error) shouldPlay = false
      }
      element.addEventListener('play', onPlay, { signal })
      element.addEventListener('pause', onPause, { signal })
      element.addEventListener('loadedmetadata', position.restore, { signal })
      onCleanup(() => abortController.abort())
    },
    // Synchronous, so that the listeners are there before the next watcher loads the video.
    { immediate: true, flush: 'sync' },
  )

  // Loads another video. Synchronous, so that a call of `play` directly after the change already plays the new one. If
  // a parent changes both URLs, this runs twice. The second `load` then removes the first source before it is
  // requested.
  watch(
    // `video` itself would trigger the watcher even if nothing has changed, because it is a shallow ref.
    [() => video.value, () => getRecordingPath(getSource()?.streamUrl), () => getRecordingPath(getSource()?.fileUrl)],
    ([element], [previousElement]) => {
      // If the page renders the `<video>` late, the user may already have tapped the play button.
      const hasJustAppeared = element && !previousElement
      if (!hasJustAppeared) shouldPlay = false
      position.reset()
      load()
    },
    { immediate: true, flush: 'sync' },
  )
  // Loads new URLs of the same video after the old ones have failed. Not synchronous, because the two URLs change one
  // after the other.
  watch(getUrlsKey, () => {
    if (status.value !== 'ok') load()
  })
  onScopeDispose(unload)

  return {
    hasFailed: computed(() => status.value === 'failed'),
    play() {
      shouldPlay = true
      if (status.value !== 'ok') void retry()
      else if (isReady) startPlaying()
    },
    pause() {
      shouldPlay = false
      video.value?.pause()
    },
    /** Loads the video again and continues at the same position, after an error or when the video has stalled. */
    retry,
  }
}
