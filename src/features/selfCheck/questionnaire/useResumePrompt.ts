import { shallowRef } from 'vue'
import { createAttemptStore } from '@/services/attempts'
import { hasDraft, removeCheckData, type CheckTarget } from './drafts'
import { getCheckKey, usePersonalData } from './usePersonalData'

interface PendingCheck {
  target: CheckTarget
  openFirstPage(): unknown
}

/**
 * Starts a health self-check. If there is a draft of the check, the user first chooses whether to continue the draft or
 * to start anew. `ResumeDialog` shows this question.
 */
export function useResumePrompt() {
  /** The check that starts after the user has answered the question. */
  const pendingCheck = shallowRef<PendingCheck>()
  const personalData = usePersonalData(() => pendingCheck.value?.target)

  function startCheck(target: CheckTarget, openFirstPage: () => unknown) {
    if (hasDraft(target)) pendingCheck.value = { target, openFirstPage }
    else openFirstPage()
  }

  function openPendingCheck() {
    const check = pendingCheck.value
    pendingCheck.value = undefined
    check?.openFirstPage()
  }

  function startAnew() {
    if (!pendingCheck.value) return
    const { target } = pendingCheck.value
    removeCheckData(target)
    personalData.clear()
    // Without this, the app would still look for an earlier submission whose response was lost.
    createAttemptStore(getCheckKey(target)).clear()
    openPendingCheck()
  }

  return { pendingCheck, startCheck, continueDraft: openPendingCheck, startAnew }
}
export type ResumePrompt = ReturnType<typeof useResumePrompt>
