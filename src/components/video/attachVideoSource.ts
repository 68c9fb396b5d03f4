import type Hls from 'hls.js'

const HLS_TYPE = 'application/vnd.apple.mpegurl'

/** Enough for short interruptions of the network. More would waste the data of users who don't watch to the end. */
const MAX_BUFFER_SECONDS = 30

interface SourceCallbacks {
  /**
   * The video has a source, so `play` may be called. The source can still fail. Runs before `attachVideoSource`
   * returns, unless hls.js has to be loaded, and a second time if hls.js takes over.
   */
  onReady(): void
  /** The source can't be loaded or played. May run more than once. */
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

  function onVideoError() {
    // Chromium can't play some live broadcasts by itself, but hls.js can. A live broadcast has an infinite duration.
    const shouldTryHlsJs = !usesHlsJs && isHlsStream(url) && video.duration === Infinity
    if (shouldTryHlsJs) playWithHlsJs()
    else notifyError()
  }

  function playWithHlsJs() {
    usesHlsJs = true
    loadHlsJs().catch(notifyError)
  }

  async function loadHlsJs() {
    const { default: HlsPlayer } = await import('hls.js/light')
    if (isDetached) return
    if (!HlsPlayer.isSupported()) return notifyError()
    // The option `maxBufferLength` isn't a limit: hls.js loads more if the stream has a low bitrate.
    hlsPlayer = new HlsPlayer({ maxMaxBufferLength: MAX_BUFFER_SECONDS })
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

  video.addEventListener('error', onVideoError)
  if (isHlsStream(url) && !video.canPlayType(HLS_TYPE)) {
    playWithHlsJs()
  } else {
    video.src = url
    callbacks.onReady()
  }
  return detach
}

const isHlsStream = (url: string) => /\.m3u8(?:$|[?#])/i.test(url)
