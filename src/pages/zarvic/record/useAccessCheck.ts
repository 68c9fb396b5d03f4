import { onScopeDispose, ref } from 'vue'
import { ZarvicError } from '@/features/programme/errors'
import { isLoggedIn } from '@/store/session'
import { getRemovedMessage } from './removedContent'
import type { ThreadProps } from './useThread'

/**
 * Checks that the user may still see the homework, and that nobody has removed the homework or the comment on the page.
 */
export function useAccessCheck({ model: record, authorize }: Pick<ThreadProps, 'model' | 'authorize'>) {
  /**
   * Says why there is nothing to show any more. Empty while there is something. `useManagement` also sets this, when
   * the user removes the comment on the page.
   */
  const removedMessage = ref('')
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })

  /** Rejects unless the user may still see the homework. */
  async function assertAccess() {
    if (removedMessage.value) throw new ZarvicError(removedMessage.value)
    if (!isLoggedIn()) throw new ZarvicError('请先登录')
    const latestRecord = await authorize()
    if (latestRecord.circlePostId !== record.circlePostId) throw new ZarvicError('作业关联已更新，请重新进入')
    if (isDisposed) throw new ZarvicError('页面已离开')
  }

  /** If the error says that the homework or the comment was removed, a message replaces the comments. */
  function showIfRemoved(error: unknown) {
    const message = getRemovedMessage(error)
    if (message) removedMessage.value = message
  }

  return { removedMessage, assertAccess, showIfRemoved }
}
