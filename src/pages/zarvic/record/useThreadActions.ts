import { onScopeDispose, ref, watch } from 'vue'
import { isHandledByApp, RequestError } from '@/apis/http'
import { useAction } from '@/composables'
import { getUserMessage, ZarvicError } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { toast } from '@/platform/feedback'
import { requirePhone } from '@/store/gate'
import { isReplyRemoved } from './removedContent'
import type { Thread } from './useThread'

export type SheetName = 'comment' | 'fish' | 'management'

/**
 * Runs what the user does with homework and its comments. Also holds which sheet is open, and the error in this sheet.
 */
export function useThreadActions({ list, removedMessage, showIfRemoved, assertAccess }: Thread) {
  /** The sheet that is open. The composables for the three sheets open and close them by changing this name. */
  const sheet = ref<SheetName>()
  const sheetError = ref('')
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })
  // A message replaces the homework or comment, so the sheet for it closes immediately.
  watch(
    removedMessage,
    (message) => {
      if (message) sheet.value = undefined
    },
    { flush: 'sync' },
  )

  /** Rejects unless the user may write comments, like them and so on. This also requires a phone number. */
  async function assertCanParticipate() {
    await assertAccess()
    if (!requirePhone()) throw new ZarvicError('请先绑定手机号')
  }

  /** Shows the error in the open sheet, or else in a toast. */
  function showError(error: unknown) {
    if (error instanceof RequestError && openLoginIfRequired(error)) return
    const message = getUserMessage(error)
    if (isReplyRemoved(error)) {
      toast(message)
      sheet.value = undefined
      void list.reload()
      return
    }
    if (sheet.value) sheetError.value = message
    else toast(message)
    showIfRemoved(error)
  }

  /** Runs the action if the user may participate, and shows its error. */
  async function runChecked(action: () => unknown) {
    sheetError.value = ''
    try {
      await assertCanParticipate()
      await action()
    } catch (error) {
      if (!isDisposed && !isHandledByApp(error)) showError(error)
    }
  }
  /** For actions that open a sheet. Only one of them runs at a time. */
  const runSheetAction = useAction(runChecked)
  /** For all other actions. Only one of them runs at a time. */
  const runAction = useAction(runChecked)

  return { sheet, sheetError, assertCanParticipate, showError, runChecked, runSheetAction, runAction }
}
export type ThreadActions = ReturnType<typeof useThreadActions>
