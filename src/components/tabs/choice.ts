import { watch, type Ref } from 'vue'

/** One tab or chip. */
export interface Choice<V> {
  value: V
  label: string
  /** A count, or `true` for a bare dot. */
  badge?: number | boolean
}

/** In a row wider than the screen, the chosen one moves to the middle; the page itself stays where it is. */
export function keepInSight(row: Readonly<Ref<HTMLElement | null>>, index: () => number) {
  watch(
    [row, index],
    ([box, at], [before]) => {
      const chosen = at > 0 || before ? box?.children[at] : undefined
      if (!box || !(chosen instanceof HTMLElement) || box.scrollWidth <= box.clientWidth) return
      const left = chosen.offsetLeft - (box.clientWidth - chosen.offsetWidth) / 2
      box.scrollTo({ left, behavior: before ? 'smooth' : 'auto' })
    },
    { flush: 'post' },
  )
}
