import { readonly, ref, watch, type Ref } from 'vue'

/** Runs the callback once the browser has painted the current state of the page. */
export function runAfterPaint(callback: () => unknown) {
  // The browser runs this animation frame before it paints, and the timeout after that.
  requestAnimationFrame(() => setTimeout(callback))
}

/**
 * Returns a ref that becomes true once the browser has painted the page with its content. Render what lies further down
 * only then, so that the top of the page appears sooner. `hasContent` returns the content, or anything else that is
 * truthy as soon as the content is there.
 */
export function useHasPainted(hasContent: () => unknown): Readonly<Ref<boolean>> {
  const hasPainted = ref(false)
  const stopWatching = watch(
    hasContent,
    (isContentThere) => {
      if (!isContentThere) return
      runAfterPaint(() => {
        hasPainted.value = true
        stopWatching()
      })
    },
    { immediate: true, flush: 'post' },
  )
  return readonly(hasPainted)
}
