import type Hls from 'hls.js'

const HLS_TYPE = 'application/vnd.apple.mpegurl'
/** Enough for short interruptions of the network. More would waste the data of users who don't watch to the end. */
const BUFFER_SECONDS = 15

interface SourceCallbacks {
  /**
   * The video has a source, so `play` may be called. The source can still fail. Runs a second time if hls.js takes
   * over.
   */
  onReady(): void
  /** The source can't be loaded or played. */
  onError(): void
}

/**
 * Loads a file or an HLS stream into a video. Streams that the browser can't play are played by hls.js. Returns a
 * function that removes the source again.
 */
export function attachVideoSource(video: HTMLVideoElement, url: string, callbacks: SourceCallbacks): () => void {
  let usesHlsJs = false
  let hlsPlayer: Hls | undefined
  let isDetached = false

  video.addEventListener('error', onVideoError)
  if (isHlsStream(url) && !video.canPlayType(HLS_TYPE)) {
    playWithHlsJs().catch(notifyError)
  } else {
    video.src = url
    callbacks.onReady()
  }
  return detach

  function onVideoError() {
    // Chromium can't play some live broadcasts by itself, but hls.js can. A live broadcast has an infinite duration.
    const shouldTryHlsJs = !usesHlsJs && isHlsStream(url) && video.duration === Infinity
    if (shouldTryHlsJs) playWithHlsJs().catch(notifyError)
    else notifyError()
  }

  async function playWithHlsJs() {
    usesHlsJs = true
    const { default: HlsPlayer } = await import('hls.js/light')
    if (isDetached) return
    if (!HlsPlayer.isSupported()) return notifyError()
    hlsPlayer = new HlsPlayer({
      maxBufferLength: BUFFER_SECONDS,
      // Of streams with little data, hls.js loads more than that, up to this limit.
      maxMaxBufferLength: 2 * BUFFER_SECONDS,
    })
    hlsPlayer.on(HlsPlayer.Events.ERROR, (_, { fatal }) => {
      if (fatal) notifyError()
    })
    hlsPlayer.loadSource(url)
    hlsPlayer.attachMedia(video)
    callbacks.onReady()
  }

  function notifyError() {
    if (!isDetached) callbacks.onError()
  }

  function detach() {
    isDetached = true
    video.removeEventListener('error', onVideoError)
    hlsPlayer?.destroy()
    // Removing `src` alone doesn't stop the download. `load` does, and frees the decoder.
    video.removeAttribute('src')
    video.load()
  }
}

const isHlsStream = (url: string) => /\.m3u8(?:$|[?#])/i.test(url)
