import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { createMessages } from '../submission/messages'
import { useAction } from '../useAction'
import type { Draft } from '../useDraft'
import type { ServerDraftState } from './useServerDraft'

/**
 * Returns the action of a "save draft" button, which stores the text as the server's draft. `storeOnServer` sends it.
 * An empty text deletes the server's draft. `onDraftSaved` runs after that.
 */
export function useDraftSaving(
  localDraft: Draft<string>,
  { request, reloadIfOpen, hasWaitingDraft }: ServerDraftState,
  storeOnServer: (text: string) => Promise<unknown>,
  onDraftSaved: (text: string) => unknown = () => toast('草稿保存成功'),
) {
  const { content: text, otherDraft } = localDraft
  /**
   * The text that the server already has from this button, so that a second tap doesn't send it again. Missing once the
   * server has another draft, or another text field is open.
   */
  let lastSavedText: string | undefined
  watch(
    request.data,
    (serverDraft) => {
      if (serverDraft?.text !== lastSavedText) lastSavedText = undefined
    },
    // Synchronous, so that this runs during the reload below, and not after the text was saved.
    { flush: 'sync' },
  )

  /**
   * Loads the server's draft again, which may fill the text field or offer another draft. Returns whether it has
   * brought a text that the user hasn't seen. Throws if the request fails.
   */
  async function reloadAndCheckForNewDraft(): Promise<boolean> {
    const wasEmpty = text.value.trim() === ''
    const previousOtherDraft = otherDraft.value
    await reloadIfOpen()
    const { error } = request
    if (error.value) throw new RequestError(createMessages('保存').notReceived, error.value.reason)
    const wasFilled = wasEmpty && text.value.trim() !== ''
    return wasFilled || otherDraft.value !== previousOtherDraft || hasWaitingDraft()
  }

  return useAction(async () => {
    const newText = text.value.trim()
    if (newText === lastSavedText) return

    // Another phone may have saved a draft meanwhile, which must not be overwritten unseen.
    const hasNewDraft = await reloadAndCheckForNewDraft()
    if (hasNewDraft) {
      toast('别处保存了新的草稿，请核对后再保存')
      return
    }
    await storeOnServer(newText)
    lastSavedText = newText
    localDraft.markSavedAsDraft(newText)
    await onDraftSaved(newText)
  })
}
