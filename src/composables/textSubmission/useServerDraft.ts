import { watch } from 'vue'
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
  /** Whether the server's latest draft isn't shown yet, because the user still has to choose between two others. */
  hasWaitingDraft(): boolean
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
  let isDraftWaiting = false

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
      if (!serverDraft) {
        isDraftWaiting = false
        return
      }
      const wasMerged = localDraft.mergeServerDraft(serverDraft.text ?? '')
      isDraftWaiting = !wasMerged
    },
    // Synchronous, so that the drafts are merged when `reloadIfOpen` resolves.
    { flush: 'sync' },
  )
  return { request, reloadIfOpen, hasWaitingDraft: () => isDraftWaiting }
}
