import { shallowRef, watch, type Ref } from 'vue'
import { sanitizeHtml } from './sanitizeHtml'

type Media = HTMLImageElement | HTMLMediaElement

/**
 * Sanitizes HTML for `v-html` on `container`. The server signs the URLs of pictures and videos anew in each response.
 * If only these signatures have changed, the HTML isn't rendered again, because that would restart videos. Only media
 * that couldn't be loaded get their new URL.
 */
export function useRenderedHtml(getHtml: () => string, container: Readonly<Ref<HTMLElement | null>>) {
  const renderedHtml = shallowRef('')
  /** The HTML of the latest response. It differs from `renderedHtml` only in the signatures. */
  let latestHtml = ''
  const failedMedia = new Set<Media>()

  watch(
    getHtml,
    (html) => {
      latestHtml = sanitizeHtml(html)
      const hasOnlyNewSignatures = removeUrlSignatures(latestHtml) === removeUrlSignatures(renderedHtml.value)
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
    const hasNewUrls = latestHtml !== renderedHtml.value
    if (!container.value || !failedMedia.size || !hasNewUrls) return
    const latestMedia = findMedia(new DOMParser().parseFromString(latestHtml, 'text/html'))
    // Both versions contain the same media in the same order.
    for (const [index, media] of findMedia(container.value).entries()) {
      const latest = latestMedia[index]
      const hasNewSource = latest && !hasSameSource(media, latest)
      if (!failedMedia.has(media) || !hasNewSource) continue
      failedMedia.delete(media)
      replaceSource(media, latest)
    }
  }

  return {
    renderedHtml,
    /**
     * Remembers a picture or video that couldn't be loaded, and tries its new URL, if there is one. For
     * `@error.capture` on the container.
     */
    onMediaError({ target }: Event) {
      // If a video has its URL in a `<source>`, the error comes from there.
      const media = (target as Element).closest<Media>('img, video, audio')
      if (media) failedMedia.add(media)
      reloadFailedMedia()
    },
  }
}

const findMedia = (root: ParentNode) => [...root.querySelectorAll<Media>('img, video, audio')]

/** Removes the signatures from the URLs of pictures and media, by removing their queries. Links keep theirs. */
const removeUrlSignatures = (html: string) =>
  html
    .replace(/((?:src|poster)="[^"?]*)\?[^"]*/g, '$1') // `src="a.jpg?sign=1"` becomes `src="a.jpg"`.
    .replace(/(url\([^")?]*)\?[^")]*/g, '$1') // `url(a.jpg?sign=1)` becomes `url(a.jpg)`.

/** Compares the children, too, because the URL of a video may be in its `<source>`. */
const hasSameSource = (a: Media, b: Media) =>
  a.getAttribute('src') === b.getAttribute('src') && a.innerHTML === b.innerHTML

/** Loads a picture, video or audio from the URL of `latest`. A video or audio continues where it was. */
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
