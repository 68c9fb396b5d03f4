import { nextTick, onScopeDispose, readonly, ref, watch, type Ref } from 'vue'
import { getRecordingPath } from '@/utils/recordings'
import { attachVideoSource } from './attachVideoSource'

interface VideoSource {
  /** An HLS stream. It is tried before `fileUrl`. */
  streamUrl?: string | null
  /** A video file, for when there is no stream or the stream fails. */
  fileUrl?: string | null
  /** In seconds. Read when a new video is loaded. */
  startAt?: number
}

interface VideoSourceOptions {
  /**
   * Loads new URLs from the server, because signed URLs expire. Runs when the user retries after all URLs have failed.
   */
  refreshUrls?(): unknown
  /** All URLs have failed. */
  onError?(): void
  /** The browser doesn't let the video play until the user taps it. */
  onPlayBlocked?(): void
}

/**
 * Sets the source of a `<video>`, which has no `src` in its template. If the stream fails, the file continues at the
 * same position.
 *
 * When the URLs change, `getRecordingPath` tells whether they lead to another video. Another video is loaded and stays
 * paused. New URLs of the same video are only loaded if the old ones have failed.
 *
 *     const { play, pause, hasFailed, retry } = useVideoSource(useTemplateRef('video'), () => ({ streamUrl, fileUrl }))
 */
export function useVideoSource(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  getSource: () => VideoSource | undefined,
  { refreshUrls, onError, onPlayBlocked }: VideoSourceOptions = {},
) {
  /** Whether the page shows an error. A retry hides the error at once, before there are any new URLs. */
  const hasFailed = ref(false)
  /** Stays true during a retry until the URLs are loaded again. */
  let haveAllUrlsFailed = false
  /** Whether the video plays or is going to. The element itself stops playing with each new source. */
  let shouldPlay = false
  /** The position in seconds to which the video jumps as soon as its duration is known. */
  let resumeAt = 0
  let isReady = false
  let isRefreshingUrls = false
  /** The value of `getUrls` when the URLs were last loaded. */
  let loadedUrls = ''
  let detachSource: (() => void) | undefined

  const getUrls = () => [getSource()?.streamUrl, getSource()?.fileUrl].join()

  function startPlaying() {
    video.value?.play().catch((error: Error) => {
      // Other errors mean that the video was paused meanwhile, or that its source has failed, which `onError` handles.
      if (error.name !== 'NotAllowedError') return
      shouldPlay = false
      onPlayBlocked?.()
    })
  }

  function unload() {
    detachSource?.()
    detachSource = undefined
    isReady = false
  }

  function load() {
    const { streamUrl, fileUrl } = getSource() ?? {}
    haveAllUrlsFailed = false
    hasFailed.value = false
    loadedUrls = getUrls()
    const urls = [...new Set([streamUrl, fileUrl])].filter((url): url is string => Boolean(url))
    loadFirstWorking(urls)
  }

  function loadFirstWorking([url, ...otherUrls]: string[]) {
    const element = video.value
    unload()
    if (!element || !url) return
    detachSource = attachVideoSource(element, url, {
      onReady() {
        isReady = true
        if (shouldPlay) startPlaying()
      },
      onError() {
        resumeAt = element.currentTime || resumeAt
        const hasNewUrls = loadedUrls !== getUrls()
        if (hasNewUrls) return load()
        if (otherUrls.length) return loadFirstWorking(otherUrls)
        unload()
        shouldPlay = false
        haveAllUrlsFailed = true
        hasFailed.value = true
        onError?.()
      },
    })
  }

  async function retry() {
    shouldPlay = true
    resumeAt = video.value?.currentTime || resumeAt
    hasFailed.value = false
    if (isRefreshingUrls) return
    if (haveAllUrlsFailed && refreshUrls) {
      isRefreshingUrls = true
      await refreshUrls()
      await nextTick()
      isRefreshingUrls = false
      // The watchers below have already loaded the new URLs.
      if (!haveAllUrlsFailed) return
    }
    load()
  }

  const listeners = {
    play() {
      shouldPlay = true
    },
    pause() {
      if (!video.value?.error) shouldPlay = false
    },
    loadedmetadata() {
      // A live broadcast has no finite duration. It always continues at the present.
      const isRecording = Number.isFinite(video.value!.duration)
      if (resumeAt && isRecording) video.value!.currentTime = resumeAt
      resumeAt = 0
    },
  }
  watch(
    video,
    (element, _, onCleanup) => {
      const abortController = new AbortController()
      for (const [event, listener] of Object.entries(listeners)) {
        element?.addEventListener(event, listener, abortController)
      }
      onCleanup(() => abortController.abort())
    },
    // Synchronous, so that the listeners are there before the next watcher loads the video.
    { immediate: true, flush: 'sync' },
  )

  // Loads another video. Synchronous, so that a call of `play` directly after the change already plays the new one.
  watch(
    // `video` itself would trigger the watcher even if nothing has changed, because it is a shallow ref.
    [() => video.value, () => getRecordingPath(getSource()?.streamUrl), () => getRecordingPath(getSource()?.fileUrl)],
    () => {
      shouldPlay = false
      resumeAt = getSource()?.startAt ?? 0
      load()
    },
    { immediate: true, flush: 'sync' },
  )
  // The same video has new URLs. Not synchronous, because the two URLs change one after the other.
  watch(getUrls, () => {
    if (haveAllUrlsFailed) load()
  })
  onScopeDispose(unload)

  return {
    hasFailed: readonly(hasFailed),
    play() {
      shouldPlay = true
      if (haveAllUrlsFailed) void retry()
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
