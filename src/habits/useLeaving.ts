import { mayLose, onBackPress, onUnload, type Loss } from '@/navigation'
import { dialog } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'

interface Leaving {
  loses: Loss
  /** Where the page leads; by default back. */
  leave?(): unknown
  /** The question and its yes, where a page has its own words for them. */
  title?: string
  confirmText?: string
}

/**
 * Asks before a page drops what can't be kept: pictures, phone numbers, passwords. The back key asks by itself;
 * the answered function does the same for the page's own way out, such as "取消".
 */
export function useLeaving({
  loses,
  leave = goOn,
  title = '确定离开吗？',
  confirmText = '离开',
}: Leaving): () => Promise<void> {
  let asking = false
  /** A page that is left by itself meanwhile takes its question along. */
  const gone = new Promise<void>((resolve) => onUnload(resolve))

  async function ask(text: string) {
    asking = true
    const { confirmed } = await dialog({
      title,
      text,
      confirmText,
      cancelText: '继续填写',
      showCancel: true,
      prefersCancel: true,
      until: gone,
    })
    asking = false
    if (confirmed) await leave()
  }

  mayLose(loses)
  onBackPress(() => {
    const text = loses()
    if (!text) return false
    if (!asking) void ask(text)
    return true
  })
  return async () => {
    const text = loses()
    if (!text) await leave()
    else if (!asking) await ask(text)
  }
}
