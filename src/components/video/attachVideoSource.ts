const HLS_TYPE = 'application/vnd.apple.mpegurl'
/** Enough for short interruptions of the network. More would waste the data of users who don't watch to the end. */
const BUFFER_SECONDS = 15

interface SourceCallbacks {
  /** The video has its source and can be played. */
  onReady(): void
  /** The source can't be loaded or played. */
  onError(): void
}

/**
 * Loads a file or an HLS stream into a video. Streams that the browser can't play are played by hls.js. Returns a
 * function that removes the source again.
 */
export function attachVideoSource(video: HTMLVideoElement, url: string, callbacks: SourceCallbacks): () => void {
  let hls: { destroy(): void } | undefined
  let isDetached = false
  const notifyError = () => {
    if (!isDetached) callbacks.onError()
  }

  async function playWithHlsJs() {
    const { default: Hls } = await import('hls.js/light')
    if (isDetached) return
    if (!Hls.isSupported()) return notifyError()
    const player = new Hls({ maxBufferLength: BUFFER_SECONDS, maxMaxBufferLength: BUFFER_SECONDS * 2 })
    hls = player
    player.on(Hls.Events.ERROR, (_, { fatal }) => {
      if (fatal) notifyError()
    })
    player.loadSource(url)
    player.attachMedia(video)
    callbacks.onReady()
  }

  function onVideoError() {
    // Chromium can't play some live broadcasts by itself, but hls.js can. A live broadcast has an infinite duration.
    const mayPlayWithHlsJs = !hls && isHlsStream(url) && video.duration === Infinity
    if (mayPlayWithHlsJs) playWithHlsJs().catch(notifyError)
    else notifyError()
  }
  video.addEventListener('error', onVideoError)

  if (isHlsStream(url) && !video.canPlayType(HLS_TYPE)) {
    playWithHlsJs().catch(notifyError)
  } else {
    video.src = url
    callbacks.onReady()
  }

  return () => {
    isDetached = true
    video.removeEventListener('error', onVideoError)
    hls?.destroy()
    // Removing `src` alone doesn't stop the download. `load` does, and frees the decoder.
    video.removeAttribute('src')
    video.load()
  }
}

const isHlsStream = (url: string) => /\.m3u8(?:$|[?#])/i.test(url)
