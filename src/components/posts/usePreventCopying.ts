import { createLongPressHandlers } from '@/components/longPress/longPress'
import { usePageTimeout } from '@/composables'
import { toast } from '@/platform/feedback'

const TOAST_DELAY_MS = 350

/**
 * Returns event handlers for the texts of posts and comments, which can't be copied. They say so after a long press:
 *
 *     const preventCopyingHandlers = usePreventCopying()
 *     <p v-bind="preventCopyingHandlers">
 */
export function usePreventCopying() {
  const runLater = usePageTimeout()
  return createLongPressHandlers(() => runLater(TOAST_DELAY_MS, () => toast('内容不支持复制')))
}
