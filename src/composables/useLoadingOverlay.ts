import { usePage, type Page } from '@/navigation'
import { showLoadingOverlay } from '@/platform/feedback'

/**
 * Covers the page with a loading sign, so that the user can't tap anything until some work is done. The overlay also
 * disappears if the page closes.
 *
 *     const showOverlay = useLoadingOverlay()
 *     const hideOverlay = showOverlay('上传中...')
 */
export function useLoadingOverlay(page: Page = usePage()) {
  return (text?: string) => showLoadingOverlay(text, page.key)
}
