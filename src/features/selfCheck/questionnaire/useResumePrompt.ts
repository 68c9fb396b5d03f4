import { shallowRef } from 'vue'
import { createAttemptStore } from '@/services/attempts'
import { hasDraft, removeCheckData, type CheckTarget } from './drafts'
import { getCheckKey, usePersonalData } from './usePersonalData'

/**
 * Starts a check. If the user has already filled in a part of it, they first choose whether to continue or to start anew;
 * `ResumeDialog` shows the question.
 */
export function useResumePrompt() {
  /** The check that starts as soon as the user has answered. */
  const pendingCheck = shallowRef<{ target: CheckTarget; openFirstPage(): unknown }>()
  const personalData = usePersonalData(() => pendingCheck.value?.target)

  function startCheck(target: CheckTarget, openFirstPage: () => unknown) {
    if (hasDraft(target)) pendingCheck.value = { target, openFirstPage }
    else openFirstPage()
  }

  function answerPrompt(keepsDraft: boolean) {
    if (!pendingCheck.value) return
    const { target, openFirstPage } = pendingCheck.value
    if (!keepsDraft) {
      removeCheckData(target)
      personalData.clear()
      createAttemptStore(getCheckKey(target)).clear()
    }
    pendingCheck.value = undefined
    openFirstPage()
  }

  return { pendingCheck, startCheck, answerPrompt }
}
export type ResumePrompt = ReturnType<typeof useResumePrompt>
