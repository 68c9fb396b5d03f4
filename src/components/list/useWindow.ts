import { nextTick, onBeforeUnmount, onMounted, shallowRef, watch } from 'vue'

interface Rows {
  keys: () => string[]
  /** What holds the rows. */
  root: () => HTMLElement | null
  scroller: () => HTMLElement
  /** Px that a row takes before it was ever drawn. */
  guess: () => number
}

const FIRST = 16
/** Px that are drawn ahead of what is seen. */
const AHEAD = 600

/** Which of many rows are drawn: those around what is seen. The others keep their room. */
export function useWindow({ keys, root, scroller, guess }: Rows) {
  const drawn = shallowRef({ from: 0, to: FIRST, before: 0, after: 0 })
  const heights = new Map<string, number>()
  let guessed = 0
  const heightOf = (key: string) => heights.get(key) ?? guessed

  function measure() {
    for (const row of root()!.children) {
      const { height } = row.getBoundingClientRect()
      if (height) heights.set((row as HTMLElement).dataset.key!, height)
    }
  }

  /** Draws the rows between two heights of the list. */
  function draw(top: number, bottom: number) {
    const all = keys()
    let from = 0
    let before = 0
    while (from < all.length && before + heightOf(all[from]) <= top) before += heightOf(all[from++])
    let to = from
    let y = before
    let after = 0
    while (to < all.length && y < bottom) y += heightOf(all[to++])
    for (let at = to; at < all.length; at++) after += heightOf(all[at])
    drawn.value = { from, to, before, after }
  }

  function look(always: boolean) {
    const list = root()?.getBoundingClientRect()
    if (!list) return
    const seen = scroller().getBoundingClientRect()
    const top = seen.top - list.top
    const bottom = top + seen.height
    const { before, after } = drawn.value
    // Some rows at a time cost less than one at every step.
    const near = (before > 0 && top - before < AHEAD / 2) || (after > 0 && list.height - after - bottom < AHEAD / 2)
    if (!near && !always) return
    measure()
    draw(top - AHEAD, bottom + AHEAD)
  }

  const scrolled = () => look(false)
  onMounted(() => {
    guessed = guess()
    const box = scroller()
    box.addEventListener('scroll', scrolled, { passive: true })
    onBeforeUnmount(() => box.removeEventListener('scroll', scrolled))
  })
  watch(keys, () => nextTick(() => look(true)), { flush: 'post' })

  return {
    drawn,
    /** Draws a row wherever it is. */
    async reveal(at: number) {
      const top = keys()
        .slice(0, at)
        .reduce((sum, key) => sum + heightOf(key), 0)
      draw(top - AHEAD, top + scroller().clientHeight + AHEAD)
      await nextTick()
    },
  }
}
