import { showDialog } from '@/platform/feedback'
import type { Page } from './page'

/** Whether the app could reload: requests its HTML document, and the entry script that the document names. */
export async function isAppReachable(): Promise<boolean> {
  try {
    const response = await fetch(location.pathname, { cache: 'no-cache' })
    const html = await response.text()
    const scriptUrl = /<script type="module"[^>]* src="([^"]+)/.exec(html)?.[1]
    if (!response.ok || !scriptUrl) return false
    const scriptResponse = await fetch(new URL(scriptUrl, location.href), { cache: 'no-cache' })
    return scriptResponse.ok
  } catch {
    return false
  }
}

/** Whether the app may reload. Asks the user if one of the pages would lose something, see `warnBeforeReload`. */
export async function confirmReload(pages: readonly Page[]): Promise<boolean> {
  const warningGetters = pages.flatMap((page) => [...page.reloadWarnings])
  const warning = warningGetters.map((getWarning) => getWarning()).find(Boolean)
  if (!warning) return true
  const { confirmed } = await showDialog({
    title: '需要重新打开应用',
    text: warning,
    confirmText: '重新打开',
    showCancel: true,
    isCancelPrimary: true,
  })
  return confirmed
}
