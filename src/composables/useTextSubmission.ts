import type { Ref } from 'vue'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isLoggedIn } from '@/store/session'
import { isSameContent } from './submission/isSameContent'
import { useRejectedText, type RejectedText } from './textSubmission/useRejectedText'
import { useDraftSaving } from './textSubmission/useDraftSaving'
import { useServerDraft, type ServerDraft } from './textSubmission/useServerDraft'
import type { Action } from './useAction'
import { useDraft, type Draft } from './useDraft'
import type { RequestState } from './useRequest'
import { useSubmission, type SubmissionOptions } from './useSubmission'

/** Accepts the options of `useSubmission`, too. Their callbacks get the text as the content. */
export interface TextSubmissionOptions<Response, Snapshot> extends Omit<
  SubmissionOptions<string, Response, Snapshot>,
  'draft' | 'getLockKey' | 'getUnsentPart'
> {
  /** Identifies what the text belongs to, such as `comment:12`. Returns `undefined` while no text field is open. */
  getDraftKey(): string | undefined
  /** Loads the draft that the server has of this text. Leave it out if the server keeps none. */
  fetchServerDraft?(): Promise<ServerDraft | null | undefined>
  /** Stores the text as the server's draft, for `saveDraft`. An empty text deletes the draft. */
  saveServerDraft?(text: string): Promise<unknown>
  /** Runs after `saveServerDraft`. By default a toast appears. */
  onDraftSaved?(text: string): unknown
  /**
   * What the caller's `send` function sends with the text, such as pictures or the selected forum. Here it is only
   * compared: the same text with other attachments is new content. `getSelected` returns a new object on each call.
   */
  attachments?: { getSelected(): unknown; clear(): void }
  /** Returns a message for the user if the text can't be submitted yet. */
  validate?(text: string): string | undefined
}

export interface TextSubmission extends Pick<
  Draft<string>,
  'otherDraft' | 'swapDrafts' | 'dismissOtherDraft' | 'isStorageFull' | 'clear'
> {
  text: Ref<string>
  rejectedText: Ref<RejectedText | undefined>
  serverDraft: RequestState<ServerDraft>
  /** Resolves with true if the server has received the text. */
  submit: Action<[], true>
  /** Saves the text as the server's draft. Needs the option `saveServerDraft`. */
  saveDraft: Action<[], unknown>
  /** Whether the text is being submitted. With `lockAfterSuccess`, this stays true until the page closes. */
  isLocked: Readonly<Ref<boolean>>
}

interface SubmittedText {
  text: string
  attachments?: unknown
}

/**
 * A text field whose text is submitted to the server: a comment, a post or an answer to homework. It combines
 * - `useDraft`: the text stays on the phone until the server has it
 * - `useSubmission`: the text arrives exactly once
 * - `useServerDraft`: the server has a draft of the text as well
 * - `useRejectedText`: the words for which the server rejects the text
 */
export function useTextSubmission<Response = unknown, Snapshot = undefined>(
  options: TextSubmissionOptions<Response, Snapshot>,
): TextSubmission {
  const { getDraftKey, attachments, lostResponseCheck } = options
  const draft = useDraft(getDraftKey, () => '')
  const { content: text } = draft
  const serverDraftState = useServerDraft(draft, getDraftKey, options.fetchServerDraft)
  const { rejectedText, showSensitiveWords } = useRejectedText(text, getDraftKey, serverDraftState)

  const initialAttachments = attachments?.getSelected()
  /** Whether the user has selected attachments for another text since this one was submitted. */
  function hasNewAttachments(submitted: SubmittedText): boolean {
    const selected = attachments?.getSelected()
    if (isSameContent(selected, submitted.attachments)) return false
    // A reopened page gets its text back from the draft, but not its attachments. That isn't a new selection.
    return !isSameContent(selected, initialAttachments)
  }

  /** Removes what the server has received from the text field, unless the user has selected other attachments since. */
  function clearSubmitted(submitted: SubmittedText) {
    serverDraftState.request.reset() // The id of the server's draft belongs to the submitted text.
    if (hasNewAttachments(submitted)) return
    rejectedText.value = undefined
    draft.removeSent(submitted.text)
    attachments?.clear()
  }

  const submitText = useSubmission<SubmittedText, Response, Snapshot>({
    verb: options.verb,
    isSafeToResend: options.isSafeToResend,
    lockAfterSuccess: options.lockAfterSuccess,
    draft: { getKey: getDraftKey, removeSent: clearSubmitted },
    lostResponseCheck: lostResponseCheck && {
      takeSnapshot: (submitted) => lostResponseCheck.takeSnapshot?.(submitted.text),
      wasReceived: (submitted, snapshot, sentAt) => lostResponseCheck.wasReceived(submitted.text, snapshot, sentAt),
    },
    send: (submitted, signal) => options.send(submitted.text, signal),
    async onRejected(rejection, submitted) {
      await options.onRejected?.(rejection, submitted.text)
      await showSensitiveWords(rejection, submitted.text)
    },
    onSuccess: (submitted, response) => options.onSuccess(submitted.text, response),
  })
  const { isLocked } = submitText

  async function submit() {
    // `submitText` ignores a second tap, too, but only after `validate` has shown its message.
    if (isLocked.value) return undefined
    const trimmedText = text.value.trim()
    const problem = options.validate?.(trimmedText)
    if (problem) {
      toast(problem)
      return undefined
    }
    return submitText({ text: trimmedText, attachments: attachments?.getSelected() })
  }

  async function storeOnServer(newText: string) {
    if (!options.saveServerDraft) throw new Error('`saveDraft` needs the option `saveServerDraft`')
    try {
      await options.saveServerDraft(newText)
    } catch (error) {
      await showSensitiveWords(error, newText)
      throw error
    }
    // The user has deleted the draft, and with it the rejected words.
    if (newText === '') rejectedText.value = undefined
  }
  const saveDraft = useDraftSaving(draft, serverDraftState, storeOnServer, options.onDraftSaved)

  // The user may have changed the server's draft on another phone.
  onReturn(() => {
    if (!isLoggedIn()) return // The request would open the login page over the text field.
    if (!isLocked.value && !saveDraft.isLocked.value) void serverDraftState.reloadIfOpen()
  })

  const { otherDraft, swapDrafts, dismissOtherDraft, isStorageFull, clear } = draft
  return {
    text,
    otherDraft,
    swapDrafts,
    dismissOtherDraft,
    isStorageFull,
    clear,
    rejectedText,
    serverDraft: serverDraftState.request,
    submit: Object.assign(submit, { isLocked }),
    saveDraft,
    isLocked,
  }
}
