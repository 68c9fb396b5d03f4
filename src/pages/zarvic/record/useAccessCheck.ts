import { onScopeDispose, readonly, ref } from 'vue'
import { ZarvicError } from '@/features/programme/errors'
import type { ZarvicRecordDetail } from '@/features/programme/recordServices'
import { isLoggedIn } from '@/store/session'
import { getRemovedMessage } from './removedContent'

/**
 * Checks before each request that the user may still see the homework, and remembers whether the homework or the
 * comment on the page was removed.
 */
export function useAccessCheck(homework: ZarvicRecordDetail, reloadHomework: () => Promise<ZarvicRecordDetail>) {
  /** Replaces the content of the page once that was removed. Empty until then. */
  const removedMessage = ref('')
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })

  /** Rejects unless the user may still see the homework. */
  async function assertAccess() {
    if (removedMessage.value) throw new ZarvicError(removedMessage.value)
    if (!isLoggedIn()) throw new ZarvicError('请先登录')
    const latestHomework = await reloadHomework()
    // The comments on this page belong to the previous post.
    if (latestHomework.circlePostId !== homework.circlePostId) throw new ZarvicError('作业关联已更新，请重新进入')
    if (isDisposed) throw new ZarvicError('页面已离开')
  }

  /** Replaces the content of the page. */
  function showRemoved(message: string) {
    removedMessage.value = message
  }

  /** Replaces the content of the page if the error says that it was removed. Ignores all other errors. */
  function showIfRemoved(error: unknown) {
    const message = getRemovedMessage(error)
    if (message) showRemoved(message)
  }

  return { removedMessage: readonly(removedMessage), assertAccess, showRemoved, showIfRemoved }
}
