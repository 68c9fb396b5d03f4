const HLS = 'application/vnd.apple.mpegurl'
/** Enough to ride out a bad network, little enough to spare the data of somebody who never watches. */
const SECONDS_AHEAD = 15

interface FeedNews {
  /** The video has its source, and can be told to play. */
  ready(): void
  failed(): void
}

const isStream = (address: string) => /\.m3u8(?:$|[?#])/i.test(address)

/** Gives one address to a video; a stream that it can't play by itself goes through the library. Answers how to take it away. */
export function feed(video: HTMLVideoElement, address: string, news: FeedNews): () => void {
  let library: { destroy(): void } | undefined
  let over = false
  const failed = () => {
    if (!over) news.failed()
  }

  async function throughLibrary() {
    const { default: Hls } = await import('hls.js/light')
    if (over) return
    if (!Hls.isSupported()) return failed()
    const hls = new Hls({ maxBufferLength: SECONDS_AHEAD, maxMaxBufferLength: SECONDS_AHEAD * 2 })
    library = hls
    hls.on(Hls.Events.ERROR, (_, { fatal }) => fatal && failed())
    hls.loadSource(address)
    hls.attachMedia(video)
    news.ready()
  }

  /** Chromium's own player gives up on some running broadcasts, and those have no plain film to turn to. */
  function stumbled() {
    if (library || !isStream(address) || video.duration !== Infinity) return failed()
    throughLibrary().catch(failed)
  }

  video.addEventListener('error', stumbled)
  if (isStream(address) && !video.canPlayType(HLS)) throughLibrary().catch(failed)
  else {
    video.src = address
    news.ready()
  }

  return () => {
    over = true
    video.removeEventListener('error', stumbled)
    library?.destroy()
    // Only this ends the download and frees the decoder.
    video.removeAttribute('src')
    video.load()
  }
}
