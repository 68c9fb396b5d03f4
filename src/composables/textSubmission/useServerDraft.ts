import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { createMessages } from '../submission/messages'
import { useAction } from '../useAction'
import type { Draft } from '../useDraft'
import { useRequest, type RequestState } from '../useRequest'

/**
 * A draft that is stored on the server, in addition to the one on the phone. If the server rejects a text, some
 * endpoints keep it as such a draft, too.
 */
export interface ServerDraft {
  text?: string
  /** Words in the text that the platform doesn't allow. */
  sensitiveWords?: string[] | null
  /** Some endpoints expect this id when the text is submitted. */
  id?: number
}

export interface ServerDraftState {
  request: RequestState<ServerDraft>
  /**
   * Loads the draft again. Resolves with `undefined` if the server keeps no drafts, if no text field is open, or if the
   * request fails.
   */
  reloadIfOpen(): Promise<ServerDraft | undefined>
  /** Whether the server has a new draft that isn't shown, because the user still has to choose between two others. */
  hasHiddenDraft(): boolean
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
  let isDraftHidden = false

  async function reloadIfOpen() {
    const canLoad = fetchServerDraft !== undefined && getDraftKey() !== undefined
    return canLoad ? request.reload() : undefined
  }
  watch(
    getDraftKey,
    () => {
      request.reset()
      void reloadIfOpen()
    },
    { immediate: true },
  )
  watch(
    request.data,
    (serverDraft) => {
      isDraftHidden = serverDraft !== undefined && !localDraft.mergeServerDraft(serverDraft.text ?? '')
    },
    // Synchronous, so that the drafts are merged when `reloadIfOpen` resolves.
    { flush: 'sync' },
  )
  return { request, reloadIfOpen, hasHiddenDraft: () => isDraftHidden }
}

interface DraftSavingOptions {
  /** Stores the text as the server's draft. An empty text deletes that. */
  saveServerDraft(text: string): Promise<unknown>
  /** Runs after `saveServerDraft`. By default a toast appears. */
  onDraftSaved?(text: string): unknown
}

/** Returns the action of a "save draft" button, which saves the text as the server's draft. */
export function useDraftSaving(
  localDraft: Draft<string>,
  { request, reloadIfOpen, hasHiddenDraft }: ServerDraftState,
  { saveServerDraft, onDraftSaved = () => toast('草稿保存成功') }: DraftSavingOptions,
) {
  const { content: text, otherDraft } = localDraft
  /** The text that this button has saved last. Missing once the server has another draft, or another field is open. */
  let lastSavedText: string | undefined
  watch(
    request.data,
    (serverDraft) => {
      if (serverDraft?.text !== lastSavedText) lastSavedText = undefined
    },
    // Synchronous, so that this runs during the reload below, and not after the text was saved.
    { flush: 'sync' },
  )

  /** Loads the server's draft again. Returns whether it has brought a text that the user hasn't seen. */
  async function hasNewServerDraft(): Promise<boolean> {
    const wasEmpty = text.value.trim() === ''
    const previousOtherDraft = otherDraft.value
    await reloadIfOpen()
    const { error } = request
    if (error.value) throw new RequestError(createMessages('保存').notReceived, error.value.reason)
    const wasFilled = wasEmpty && text.value.trim() !== ''
    return wasFilled || otherDraft.value !== previousOtherDraft || hasHiddenDraft()
  }

  return useAction(async () => {
    const newText = text.value.trim()
    if (newText === lastSavedText) return // The user has tapped the button again.

    // Another phone may have saved a draft meanwhile, which must not be overwritten unseen.
    if (await hasNewServerDraft()) {
      toast('别处保存了新的草稿，请核对后再保存')
      return
    }
    await saveServerDraft(newText)
    lastSavedText = newText
    localDraft.markSavedAsDraft(newText)
    await onDraftSaved(newText)
  })
}
