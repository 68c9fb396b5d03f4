import { topPage, usePage } from '@/navigation'

/**
 * Returns a function that tells whether the user has left this page: whether it is closed, or covered by another page.
 * Use it after a request, before a page, a dialog or a sound that would surprise the user anywhere else:
 *
 *     const hasUserLeft = useHasUserLeft()
 *     const { phone } = await loadService()
 *     if (!hasUserLeft()) await showDialog({ text: phone })
 *
 * What must happen in any case, but only on this page, can wait with `useRunWhenOnTop`.
 */
export function useHasUserLeft() {
  const page = usePage()
  return () => topPage.value !== page
}
