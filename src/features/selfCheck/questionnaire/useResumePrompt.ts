import { shallowRef } from 'vue'
import { createAttemptStore } from '@/services/attempts'
import { hasDraft, removeCheckData, type CheckTarget } from './drafts'
import { getCheckKey, usePersonalData } from './usePersonalData'

interface PendingCheck {
  target: CheckTarget
  openFirstPage(): unknown
}

/**
 * Before a health self-check with a draft starts, asks the user whether to continue the draft or to start over.
 * `ResumeDialog` shows the question. Without a draft, the check starts at once.
 */
export function useResumePrompt() {
  /** The check that starts after the user has answered the question. */
  const pendingCheck = shallowRef<PendingCheck>()
  const personalData = usePersonalData(() => pendingCheck.value?.target)

  function startCheck(target: CheckTarget, openFirstPage: () => unknown) {
    if (hasDraft(target)) pendingCheck.value = { target, openFirstPage }
    else openFirstPage()
  }

  /** The pages of the check show the draft if there still is one. */
  function openPendingCheck() {
    const check = pendingCheck.value
    pendingCheck.value = undefined
    check?.openFirstPage()
  }

  function startOver() {
    if (!pendingCheck.value) return
    const { target } = pendingCheck.value
    removeCheckData(target)
    personalData.clear() // Clears the data of the pending check, so this must run before `openPendingCheck`.
    // If the response to an earlier submission was lost, the app would otherwise still search for that check.
    createAttemptStore(getCheckKey(target)).clear()
    openPendingCheck()
  }

  return { pendingCheck, startCheck, continueDraft: openPendingCheck, startOver }
}
export type ResumePrompt = ReturnType<typeof useResumePrompt>
