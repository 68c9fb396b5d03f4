import { onScopeDispose, ref, watch } from 'vue'
import { isHandledByApp, RequestError } from '@/apis/http'
import { useAction } from '@/composables'
import { getUserMessage, ZarvicError } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { toast } from '@/platform/feedback'
import { requirePhone } from '@/store/gate'
import { isReplyRemoved } from './removedContent'
import type { Thread } from './useThread'

/** With the sheet `fish`, the user gives the author of the homework a fish, which is a virtual gift. */
export type SheetName = 'comment' | 'fish' | 'management'

/**
 * Runs the user's actions on homework and its comments, such as likes, and shows their errors. Also keeps track of the
 * sheet that is open.
 */
export function useThreadActions({ list, removedMessage, showIfRemoved, assertAccess }: Thread) {
  /** The sheet that is open. The composables for the three sheets open and close them by changing this name. */
  const sheet = ref<SheetName>()
  /** The error in the open sheet. */
  const sheetError = ref('')
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })
  watch(
    removedMessage,
    (message) => {
      // There is nothing left to comment on or to manage, so the sheet closes at once.
      if (message) sheet.value = undefined
    },
    { flush: 'sync' },
  )

  /** Rejects unless the user may write comments, like them and so on. This also requires a phone number. */
  async function assertCanParticipate() {
    await assertAccess()
    const hasPhone = requirePhone() // Otherwise this asks the user for the number.
    if (!hasPhone) throw new ZarvicError('请先绑定手机号')
  }

  /** Shows the error in the open sheet, or else in a toast. */
  function showError(error: unknown) {
    if (error instanceof RequestError && openLoginIfRequired(error)) return
    const message = getUserMessage(error)
    if (isReplyRemoved(error)) {
      // Only one row is gone, so the page stays and loads the others again.
      toast(message)
      sheet.value = undefined
      void list.reload()
      return
    }
    if (sheet.value) sheetError.value = message
    else toast(message)
    showIfRemoved(error)
  }

  /** Runs an action if the user may participate, and shows its error. Several calls can run at the same time. */
  async function runIfAllowed(action: () => unknown) {
    sheetError.value = ''
    try {
      await assertCanParticipate()
      await action()
    } catch (error) {
      if (!isDisposed && !isHandledByApp(error)) showError(error)
    }
  }
  /** Like `runIfAllowed`, for actions that open a sheet. Ignores further calls until the sheet is open. */
  const runSheetAction = useAction(runIfAllowed)
  /** Like `runIfAllowed`, for actions that open a page or share the homework. Ignores further calls until they end. */
  const runAction = useAction(runIfAllowed)

  return { sheet, sheetError, assertCanParticipate, showError, runIfAllowed, runSheetAction, runAction }
}
export type ThreadActions = ReturnType<typeof useThreadActions>
