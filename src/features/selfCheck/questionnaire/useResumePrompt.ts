import { shallowRef } from 'vue'
import { createAttemptStore } from '@/services/attempts'
import { hasSelection, removeCheckData as removeDraft, type CheckTarget } from './drafts'
import { getCheckKey, removePersonalData } from './usePersonalData'

interface PendingCheck {
  target: CheckTarget
  openFirstPage(): unknown
}

/**
 * Starts a health self-check. If there is a draft of it, the user is first asked whether to continue the draft or to
 * start over. `ResumeDialog` shows the question.
 */
export function useResumePrompt() {
  /** The check that starts after the user has answered the question. */
  const pendingCheck = shallowRef<PendingCheck>()

  function startCheck(target: CheckTarget, openFirstPage: () => unknown) {
    if (hasSelection(target)) pendingCheck.value = { target, openFirstPage }
    else openFirstPage()
  }

  /** Opens the first page of the check. Its pages restore the draft, unless `startOver` has removed it. */
  function openPendingCheck() {
    const check = pendingCheck.value
    pendingCheck.value = undefined
    check?.openFirstPage()
  }

  function startOver() {
    if (!pendingCheck.value) return
    const { target } = pendingCheck.value
    removeDraft(target)
    removePersonalData(target)
    // If an earlier submission got no response, the app remembers it, to find out later whether the check has arrived.
    // That is no longer needed, because the user has given up this check.
    const unconfirmedSubmission = createAttemptStore(getCheckKey(target))
    unconfirmedSubmission.clear()
    openPendingCheck()
  }

  /** Closes the question. The draft stays as it is, and no check starts. */
  function cancelCheck() {
    pendingCheck.value = undefined
  }

  return { pendingCheck, startCheck, continueDraft: openPendingCheck, startOver, cancelCheck }
}
export type ResumePrompt = ReturnType<typeof useResumePrompt>
