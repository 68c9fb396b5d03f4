import { watch } from 'vue'
import { onPageScroll, scrollPageTo, usePage } from '@/navigation'

/** A page that a login has emptied stands where it stood once it is `filled` again. Answers how to forget that. */
export function useScrollMemory(filled: () => boolean): () => void {
  const page = usePage()
  let offset = 0
  onPageScroll(({ scrollTop }) => {
    if (filled() && page.view.shown) offset = scrollTop
  })
  watch(filled, (now) => now && scrollPageTo(page, offset, false), { flush: 'post' })
  return () => (offset = 0)
}
