import { onScopeDispose, readonly, ref, watch } from 'vue'
import { isHandledByApp, RequestError } from '@/apis/http'
import { useAction, useHasUserLeft } from '@/composables'
import { getUserMessage, ZarvicError } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { toast } from '@/platform/feedback'
import { requirePhone } from '@/store/gate'
import { lacksPhoneNumber } from '@/store/session'
import { isReplyRemoved } from './removedContent'
import type { Thread } from './useThread'

/** With the sheet `fish`, the user gives the author of the homework a fish, which is a virtual gift. */
export type SheetName = 'comment' | 'fish' | 'management'

/**
 * Runs the user's actions on homework and its comments, such as likes, and shows their errors. Also keeps track of the
 * sheet that is open.
 */
export function useThreadActions({ list, access }: Thread) {
  const hasUserLeft = useHasUserLeft()
  /** The sheet that is open. */
  const sheet = ref<SheetName>()
  /** The error in the open sheet. */
  const sheetError = ref('')
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })

  function openSheet(name: SheetName) {
    sheetError.value = ''
    sheet.value = name
  }
  function closeSheet() {
    sheet.value = undefined
  }
  // Once the content of the page was removed, there is nothing left to comment on or to manage.
  watch(access.removedMessage, closeSheet)

  /** Rejects unless the user may write comments, like them and so on. This also requires a phone number. */
  async function assertCanParticipate() {
    await access.assertAccess()
    if (!lacksPhoneNumber()) return
    if (!hasUserLeft()) requirePhone() // Asks the user for the number.
    throw new ZarvicError('请先绑定手机号')
  }

  /**
   * Shows the error in the open sheet, or else in a toast. If the error says that something was removed, the page no
   * longer shows that.
   */
  function handleError(error: unknown) {
    if (error instanceof RequestError && openLoginIfRequired(error)) return
    const message = getUserMessage(error)
    if (isReplyRemoved(error)) {
      // Only one row is gone, so the page stays and loads the others again.
      toast(message)
      closeSheet()
      void list.reload()
      return
    }
    if (sheet.value) sheetError.value = message
    else toast(message)
    access.showIfRemoved(error)
  }

  /**
   * Runs an action if the user may participate, and shows its error. Several calls can run at the same time, so wrap
   * this in `useAction` where a second tap has to be ignored.
   */
  async function runIfAllowed(action: () => unknown) {
    try {
      await assertCanParticipate()
      await action()
    } catch (error) {
      if (!isDisposed && !isHandledByApp(error)) handleError(error)
    }
  }
  /** Does the same as `runIfAllowed` for actions that end with `openSheet`. Until then, further calls are ignored. */
  const openSheetIfAllowed = useAction(runIfAllowed)

  return {
    sheet: readonly(sheet),
    sheetError,
    openSheet,
    closeSheet,
    assertCanParticipate,
    handleError,
    runIfAllowed,
    openSheetIfAllowed,
  }
}
export type ThreadActions = ReturnType<typeof useThreadActions>
