import { writeHomeworkBlacklistCheck } from '@/apis/circle'
import { isRejection } from '@/apis/http'
import { topPage } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'

/**
 * Returns whether the user may write posts and comments, and tells them if a moderator has blacklisted them. Asks the
 * server, unless another response has said so already. Then pass its value as `isBlacklisted`.
 */
export async function requireNotBlacklisted(isBlacklisted?: unknown): Promise<boolean> {
  const page = topPage.value
  const mayWrite = !isBlacklisted && !(await fetchIsBlacklisted())
  if (mayWrite) return true
  const hasUserLeft = topPage.value !== page // while the server was slow
  if (!hasUserLeft) await tellUserIsBlacklisted()
  return false
}

/** Tells the user that a moderator has blacklisted them. Resolves when they close the message. */
export const tellUserIsBlacklisted = () =>
  showDialog({
    title: '温馨提示',
    text: '您已被管理员拉黑, 无法进行留言, 如需申诉请联系助教或客服',
    confirmText: '知道了',
  })

async function fetchIsBlacklisted(): Promise<boolean> {
  try {
    return Boolean(await writeHomeworkBlacklistCheck())
  } catch (error) {
    // The endpoint suppresses the server's message, but here the user is waiting for the result.
    if (isRejection(error)) toast(error.userMessage)
    throw error
  }
}
