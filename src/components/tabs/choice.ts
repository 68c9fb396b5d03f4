import { watch, type Ref } from 'vue'

/** An option of `Tabs`, `Chips` and the pickers. */
export interface Choice<V> {
  value: V
  label: string
  /** A count, or `true` for a dot without a number. */
  badge?: number | boolean
}

/**
 * Scrolls a row of options that is wider than the screen: whenever the user chooses an option, it moves to the middle.
 * The page itself doesn't scroll.
 */
export function keepChosenInView(row: Readonly<Ref<HTMLElement | null>>, getChosenIndex: () => number) {
  watch(
    [row, getChosenIndex],
    ([element, index], [previousElement]) => {
      const isFirstRender = !previousElement
      // A row starts with its first options in view.
      if (!element || (isFirstRender && index <= 0)) return
      const chosen = element.children[index]
      const isWiderThanScreen = element.scrollWidth > element.clientWidth
      if (!(chosen instanceof HTMLElement) || !isWiderThanScreen) return
      const left = chosen.offsetLeft - (element.clientWidth - chosen.offsetWidth) / 2
      element.scrollTo({ left, behavior: isFirstRender ? 'auto' : 'smooth' })
    },
    { flush: 'post' },
  )
}
