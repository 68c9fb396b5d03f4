import { readonly, ref, watch, type Ref } from 'vue'

/** Runs once what is on screen now has been painted. */
export const afterPaint = (run: () => unknown) => {
  requestAnimationFrame(() => setTimeout(run))
}

/** Turns true after the first painting with something there: what lies further down a page is drawn then. */
export function usePainted(something: () => unknown): Readonly<Ref<boolean>> {
  const painted = ref(false)
  const stop = watch(
    something,
    (there) => {
      if (!there) return
      afterPaint(() => {
        painted.value = true
        stop()
      })
    },
    { immediate: true, flush: 'post' },
  )
  return readonly(painted)
}
