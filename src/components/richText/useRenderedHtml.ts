import { shallowRef, watch, type Ref } from 'vue'
import { sanitizeHtml } from './sanitizeHtml'

type Media = HTMLImageElement | HTMLMediaElement

/**
 * Returns the sanitized HTML for `v-html`. Each response of the server has new signatures in the addresses of pictures
 * and videos. If nothing else has changed, the HTML isn't rendered again, because that would restart videos. Only media
 * that couldn't be loaded get their new address.
 */
export function useRenderedHtml(getHtml: () => string, box: Readonly<Ref<HTMLElement | null>>) {
  const renderedHtml = shallowRef('')
  /** The latest HTML. It differs from `renderedHtml` in the signatures of addresses. */
  let latestHtml = ''
  const failedMedia = new Set<Media>()

  watch(
    getHtml,
    (html) => {
      latestHtml = sanitizeHtml(html)
      if (removeSignatures(latestHtml) === removeSignatures(renderedHtml.value)) return reloadFailedMedia()
      renderedHtml.value = latestHtml
      failedMedia.clear()
    },
    { immediate: true },
  )

  function reloadFailedMedia() {
    if (!box.value || !failedMedia.size || latestHtml === renderedHtml.value) return
    const renderedMedia = findMedia(box.value)
    const latestMedia = findMedia(new DOMParser().parseFromString(latestHtml, 'text/html'))
    for (const media of failedMedia) {
      const latest = latestMedia[renderedMedia.indexOf(media)]
      if (!latest || getAddress(latest) === getAddress(media)) continue
      failedMedia.delete(media)
      replaceAddress(media, latest)
    }
  }

  return {
    renderedHtml,
    /** For `@error.capture` on the element with the HTML. */
    onMediaError({ target }: Event) {
      failedMedia.add((target as Element).closest<Media>('img, video, audio')!)
      reloadFailedMedia()
    },
  }
}

const findMedia = (text: ParentNode) => [...text.querySelectorAll<Media>('img, video, audio')]

/** Includes the children, because the address of a video may be in its `<source>`. */
const getAddress = (media: Media) => media.getAttribute('src') + media.innerHTML

/**
 * Removes the query from the addresses of pictures and media, but not of links: `src="a.jpg?sign=1"` becomes
 * `src="a.jpg"`.
 */
const removeSignatures = (html: string) => html.replace(/((?:src|poster)="|url\()([^"?)]*)\?[^")]*/g, '$1$2')

/** Loads a picture, video or audio from the address of `latest`. A video or audio continues where it was. */
function replaceAddress(media: Media, latest: Media) {
  const { currentTime, paused } = media as HTMLMediaElement
  if (latest.hasAttribute('src')) media.src = latest.getAttribute('src')!
  if (media instanceof HTMLImageElement) return
  media.innerHTML = latest.innerHTML
  media.load()
  media.currentTime = currentTime
  // Some phones play only after a tap.
  if (!paused) media.play().catch(() => undefined)
}
