import { watch } from 'vue'
import { usePage } from '@/navigation'

/** For a page that makes way for another: a late answer must not replace whatever lies on top by then. */
export function whenShown(ready: () => unknown, run: () => unknown) {
  const { view } = usePage()
  watch(
    () => view.shown && Boolean(ready()),
    (now) => now && run(),
  )
}
