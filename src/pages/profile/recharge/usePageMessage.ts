import { usePage } from '@/navigation'
import { showDialog } from '@/platform/feedback'

/** Returns a function that shows a message until the user confirms it. If the page has closed, it shows nothing. */
export function usePageMessage() {
  const page = usePage()
  return async function showMessage(text: string) {
    if (!page.view.isClosed) await showDialog({ title: '提示', text, confirmText: '确定' })
  }
}
