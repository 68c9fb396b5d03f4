import { shallowRef, watch, type Ref } from 'vue'
import { cleanHtml } from './clean'

type Shown = HTMLImageElement | HTMLMediaElement
const shownIn = (text: ParentNode) => [...text.querySelectorAll<Shown>('img, video, audio')]
const addressOf = (one: Element) => one.getAttribute('src') + one.innerHTML // that of a film may stand in its `<source>`

/** Servers sign the addresses of pictures and recordings anew in each answer. Links count as they are. */
const unsigned = (html: string) => html.replace(/((?:src|poster)="|url\()([^"?)]*)\?[^")]*/g, '$1$2')

/**
 * What of a text is on the screen. Another answer with the same words changes nothing there, or a film would stand at 0
 * again. Only what didn't come gets its new address: signatures run out.
 */
export function useDrawn(html: () => string, box: Readonly<Ref<HTMLElement | null>>) {
  const drawn = shallowRef('')
  let newest = ''
  const lost = new Set<Shown>()

  function renew() {
    if (!box.value || !lost.size || newest === drawn.value) return
    const places = shownIn(box.value)
    const fresh = shownIn(new DOMParser().parseFromString(newest, 'text/html'))
    for (const one of lost) {
      const twin = fresh[places.indexOf(one)]
      if (!twin || addressOf(twin) === addressOf(one)) continue
      lost.delete(one)
      const { currentTime, paused } = one as HTMLMediaElement
      if (twin.hasAttribute('src')) one.src = twin.getAttribute('src')!
      if (one instanceof HTMLImageElement) continue
      one.innerHTML = twin.innerHTML
      one.load()
      one.currentTime = currentTime
      if (!paused) one.play().catch(() => undefined) // the phone may want another tap
    }
  }

  watch(
    html,
    (now) => {
      newest = cleanHtml(now)
      if (unsigned(newest) === unsigned(drawn.value)) return renew()
      drawn.value = newest
      lost.clear()
    },
    { immediate: true },
  )

  return {
    drawn,
    /** For the box's `error`, which comes from within. */
    failed({ target }: Event) {
      lost.add((target as Element).closest<Shown>('img, video, audio')!)
      renew()
    },
  }
}
