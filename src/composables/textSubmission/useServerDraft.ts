import { watch } from 'vue'
import { toast } from '@/platform/feedback'
import { useAction } from '../useAction'
import type { Draft } from '../useDraft'
import { useRequest, type RequestState } from '../useRequest'

/**
 * The draft of a text that the server keeps for the user, besides the one on the phone. A rejected text becomes such a
 * draft, too.
 */
export interface ServerDraft {
  text?: string
  /** Words that the platform doesn't allow. */
  sensitiveWords?: string[] | null
  /** Some endpoints expect this id when the text is submitted. */
  id?: number
}

export interface ServerDraftState {
  request: RequestState<ServerDraft>
  /** Resolves with `undefined` if the server keeps no drafts, if no text field is open, or if the request fails. */
  reload(): Promise<ServerDraft | undefined>
}

/**
 * Loads the server's draft when a text field opens, and merges it into `localDraft`. `getDraftKey` returns `undefined`
 * while no text field is open.
 */
export function useServerDraft(
  localDraft: Draft<string>,
  getDraftKey: () => string | undefined,
  fetchServerDraft?: () => Promise<ServerDraft | null | undefined>,
): ServerDraftState {
  const request = useRequest<ServerDraft>(
    async () => {
      const serverDraft = await fetchServerDraft?.()
      return serverDraft ?? {} // Most texts have no draft on the server. That isn't an error.
    },
    { immediate: false },
  )

  async function reload() {
    const canLoad = fetchServerDraft !== undefined && getDraftKey() !== undefined
    return canLoad ? request.reload() : undefined
  }
  watch(
    getDraftKey,
    () => {
      request.reset()
      void reload()
    },
    { immediate: true },
  )
  watch(
    request.data,
    (serverDraft) => {
      if (serverDraft) localDraft.mergeServerDraft(serverDraft.text ?? '')
    },
    // Synchronous, so that the drafts are merged when `reload` resolves.
    { flush: 'sync' },
  )
  return { request, reload }
}

export interface DraftSavingOptions {
  /** Stores the text as the server's draft. An empty text deletes that. */
  saveServerDraft?(text: string): Promise<unknown>
  /** Runs after `saveServerDraft`. By default a toast appears. */
  onDraftSaved?(text: string): unknown
}

/** Returns the action of a "save draft" button, which saves the text as the server's draft. */
export function useDraftSaving(
  localDraft: Draft<string>,
  { request, reload }: ServerDraftState,
  { saveServerDraft, onDraftSaved = () => toast('草稿保存成功') }: DraftSavingOptions,
) {
  const { content: text, otherDraft } = localDraft
  /**
   * The text that this button has saved last, as long as the server still has it. Saving it again would be of no use.
   */
  let lastSavedText: string | undefined
  watch(
    request.data,
    (serverDraft) => {
      if (serverDraft && serverDraft.text !== lastSavedText) lastSavedText = undefined
    },
    // Synchronous, so that this doesn't undo the assignment at the end of the action below.
    { flush: 'sync' },
  )

  return useAction(async () => {
    const newText = text.value.trim()
    if (newText === lastSavedText) return

    // Another phone may have saved a draft meanwhile, which must not be overwritten unseen.
    const previousOtherDraft = otherDraft.value
    await reload()
    const wasEmptyFieldFilled = newText === '' && text.value.trim() !== ''
    if (wasEmptyFieldFilled || otherDraft.value !== previousOtherDraft) {
      toast('别处保存了新的草稿，请核对后再保存')
      return
    }

    await saveServerDraft?.(newText)
    localDraft.markSavedAsDraft(newText)
    lastSavedText = newText
    await onDraftSaved(newText)
  })
}
