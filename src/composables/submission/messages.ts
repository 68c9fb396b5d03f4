import { showDialog } from '@/platform/feedback'

/** The messages about the result of a submission. `verb` is the Chinese word for it, such as "发布" (publish). */
export const createMessages = (verb: string) => ({
  notReceived: `网络异常，还没有${verb}成功，请再试一次`,
  unknown: `网络异常，暂时不知道是否${verb}成功，请稍后再试`,
  canceledBeforeSending: `已停止，还没有${verb}`,
  canceledAfterSending: `已停止等待，暂时还没有${verb}成功，请稍后再看看`,
  previousReceived: `上一次已经${verb}成功`,
})

/**
 * Asks the user whether to send a new submission although the server has received the previous one, or may have.
 * Resolves with true if the user confirms. When `signal` aborts, the question disappears.
 */
export async function askToSendAnother(
  verb: string,
  previousStatus: 'received' | 'unknown',
  signal: AbortSignal,
): Promise<boolean> {
  const explanation =
    previousStatus === 'received' ? `上一次已经${verb}成功` : `上一次可能已经${verb}成功，请先查看一下`
  const { confirmed } = await showDialog({
    title: '温馨提示',
    text: `${explanation}。要再${verb}一次吗？`,
    confirmText: `再次${verb}`,
    showCancel: true,
    dismissWhen: new Promise((resolve) => signal.addEventListener('abort', resolve)),
  })
  return confirmed
}
