import { dialog } from '@/platform/feedback'
import type { Page } from './page'

/** Whether a new start would find the app: its document, and the script that this one names. */
export async function canRestart(): Promise<boolean> {
  try {
    const page = await fetch(location.pathname, { cache: 'no-cache' })
    const entry = /<script type="module"[^>]* src="([^"]+)/.exec(await page.text())?.[1]
    if (!page.ok || !entry) return false
    return (await fetch(new URL(entry, location.href), { cache: 'no-cache' })).ok
  } catch {
    return false
  }
}

/** Asks the member, where a new start would take something from them that stands on these pages alone. */
export async function mayRestart(open: readonly Page[]): Promise<boolean> {
  const text = open
    .flatMap(({ losses }) => [...losses])
    .map((loss) => loss())
    .find(Boolean)
  if (!text) return true
  const { confirmed } = await dialog({
    title: '需要重新打开应用',
    text,
    confirmText: '重新打开',
    showCancel: true,
    prefersCancel: true,
  })
  return confirmed
}
