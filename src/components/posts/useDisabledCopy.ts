import { createLongPressHandlers } from '@/components/longPress/longPress'
import { usePageTimeout } from '@/composables'
import { toast } from '@/platform/feedback'

/** The time from the long press to the message. */
const TOAST_DELAY_MS = 350

/**
 * The texts of posts and comments can't be copied. Returns event handlers that show a message about this after a long
 * press:
 *
 *     <p v-bind="disabledCopyHandlers">
 */
export function useDisabledCopy() {
  const runLater = usePageTimeout()
  return createLongPressHandlers(() => runLater(TOAST_DELAY_MS, () => toast('内容不支持复制')))
}
