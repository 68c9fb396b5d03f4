import { shallowRef, watch, type Ref } from 'vue'
import { sanitizeHtml } from './sanitizeHtml'

type Media = HTMLImageElement | HTMLMediaElement

/**
 * Returns the sanitized HTML for `v-html`, which `container` shows. Each response of the server has new signatures in
 * the addresses of pictures and videos. If nothing else has changed, the HTML isn't rendered again, because that would
 * restart videos. Only media that couldn't be loaded get their new address.
 */
export function useRenderedHtml(getHtml: () => string, container: Readonly<Ref<HTMLElement | null>>) {
  const renderedHtml = shallowRef('')
  /** The HTML of the latest response. It differs from `renderedHtml` only in the signatures of addresses. */
  let latestHtml = ''
  const failedMedia = new Set<Media>()

  watch(
    getHtml,
    (html) => {
      latestHtml = sanitizeHtml(html)
      const hasOnlyNewSignatures = removeMediaQueries(latestHtml) === removeMediaQueries(renderedHtml.value)
      if (hasOnlyNewSignatures) {
        reloadFailedMedia()
      } else {
        renderedHtml.value = latestHtml
        failedMedia.clear()
      }
    },
    { immediate: true },
  )

  function reloadFailedMedia() {
    if (!container.value || !failedMedia.size || latestHtml === renderedHtml.value) return
    const latestMedia = findMedia(new DOMParser().parseFromString(latestHtml, 'text/html'))
    // Both versions contain the same media in the same order.
    for (const [index, media] of findMedia(container.value).entries()) {
      const latest = latestMedia[index]
      if (!failedMedia.has(media) || !latest || hasSameSource(media, latest)) continue
      failedMedia.delete(media)
      replaceSource(media, latest)
    }
  }

  return {
    renderedHtml,
    /** For `@error.capture` on the container. */
    onMediaError({ target }: Event) {
      // If a video has its address in a `<source>`, the error comes from there.
      const media = (target as Element).closest<Media>('img, video, audio')
      if (media) failedMedia.add(media)
      reloadFailedMedia()
    },
  }
}

const findMedia = (root: ParentNode) => [...root.querySelectorAll<Media>('img, video, audio')]

/** Removes the queries, which contain the signatures, from the addresses of pictures and media, but not of links. */
const removeMediaQueries = (html: string) =>
  html
    .replace(/((?:src|poster)="[^"?]*)\?[^"]*/g, '$1') // `src="a.jpg?sign=1"` becomes `src="a.jpg"`.
    .replace(/(url\([^")?]*)\?[^")]*/g, '$1') // `url(a.jpg?sign=1)` becomes `url(a.jpg)`.

/** Compares the children, too, because the address of a video may be in its `<source>`. */
const hasSameSource = (a: Media, b: Media) =>
  a.getAttribute('src') === b.getAttribute('src') && a.innerHTML === b.innerHTML

/** Loads a picture, video or audio from the address of `latest`. A video or audio continues where it was. */
function replaceSource(media: Media, latest: Media) {
  const src = latest.getAttribute('src')
  if (media instanceof HTMLImageElement) {
    if (src !== null) media.src = src
    return
  }
  const { currentTime, paused } = media // A new source resets both.
  if (src !== null) media.src = src
  media.innerHTML = latest.innerHTML
  media.load()
  media.currentTime = currentTime
  // Some phones only play after a tap. There, the video stays paused.
  if (!paused) media.play().catch(() => undefined)
}
