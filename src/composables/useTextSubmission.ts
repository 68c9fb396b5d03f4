import { computed, ref, watch, type Ref } from 'vue'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isLoggedIn } from '@/store/session'
import { isSameContent } from './submission/isSameContent'
import { useRejectedText, type RejectedText } from './textSubmission/useRejectedText'
import {
  useDraftSaving,
  useServerDraft,
  type DraftSavingOptions,
  type ServerDraft,
} from './textSubmission/useServerDraft'
import { useAction, type Action } from './useAction'
import { useDraft, type Draft } from './useDraft'
import type { RequestState } from './useRequest'
import { useSubmission, type SubmissionOptions } from './useSubmission'

/** Accepts the options of `useSubmission`, too. Their callbacks get the text as the content. */
export interface TextSubmissionOptions<R, S>
  extends DraftSavingOptions, Omit<SubmissionOptions<string, R, S>, 'draft' | 'getLockKey' | 'getUnsentPart'> {
  /** Says what the text is for, such as `comment:12`. Returns `undefined` while no text field is open. */
  getDraftKey(): string | undefined
  fetchServerDraft?(): Promise<ServerDraft | null | undefined>
  /**
   * What is sent with the text, such as pictures or the selected forum. The same text with other attachments is new
   * content.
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
  submit: Action<[], true | undefined>
  /** Saves the text as the server's draft. */
  saveDraft: Action<[], unknown>
  /** The text is being submitted, or was submitted and the page is about to close. */
  isLocked: Readonly<Ref<boolean>>
}

/** What is submitted. */
interface SubmittedText {
  text: string
  attachments?: unknown
}

/**
 * A text field whose text is submitted to the server: a comment, a post, a homework. It combines
 * - `useDraft`: the text stays on the phone until the server has it
 * - `useSubmission`: the text arrives exactly once
 * - `useServerDraft`: the server has a draft of the text as well
 * - `useRejectedText`: the words for which the server rejects the text
 */
export function useTextSubmission<R = unknown, S = undefined>(options: TextSubmissionOptions<R, S>): TextSubmission {
  const { getDraftKey, attachments, validate, lostResponseCheck, verb, isIdempotent, lockAfterSuccess } = options
  const draft = useDraft(getDraftKey, () => '')
  const { content: text } = draft
  const serverDraft = useServerDraft(draft, getDraftKey, options.fetchServerDraft)
  const { rejectedText, showSensitiveWords } = useRejectedText(text, serverDraft)
  const wasSubmitted = ref(false)
  watch(getDraftKey, () => {
    rejectedText.value = undefined
    wasSubmitted.value = false
  })

  const initialAttachments = attachments?.getSelected()
  /** The server has the text and its attachments, so the text field no longer needs them. */
  function removeSent({ text: sentText, attachments: sentAttachments }: SubmittedText) {
    const selected = attachments?.getSelected()
    // The page may have been opened again since the submission. Then the text field has the text, but no attachments
    // yet.
    const hasNewAttachments = !isSameContent(selected, sentAttachments) && !isSameContent(selected, initialAttachments)
    if (hasNewAttachments) return // The user has begun another post, which must not be cleared.
    rejectedText.value = undefined
    serverDraft.request.reset() // Its id belongs to the submitted text.
    draft.removeSent(sentText)
    attachments?.clear()
  }

  const submitText = useSubmission<SubmittedText, R, S>({
    verb,
    isIdempotent,
    lockAfterSuccess,
    draft: { getKey: getDraftKey, removeSent },
    lostResponseCheck: lostResponseCheck && {
      takeSnapshot: (sent) => lostResponseCheck.takeSnapshot?.(sent.text),
      wasReceived: (sent, snapshot, sentAt) => lostResponseCheck.wasReceived(sent.text, snapshot, sentAt),
    },
    send: (content, signal) => options.send(content.text, signal),
    async onRejected(rejection, sent) {
      await options.onRejected?.(rejection, sent.text)
      await showSensitiveWords(rejection, sent.text)
    },
    onSuccess(sent, response) {
      wasSubmitted.value = true
      return options.onSuccess(sent.text, response)
    },
  })
  const submit = useAction(async () => {
    const content: SubmittedText = { text: text.value.trim(), attachments: attachments?.getSelected() }
    const problem = validate?.(content.text)
    if (problem) {
      toast(problem)
      return undefined
    }
    return submitText(content)
  })

  const saveDraft = useDraftSaving(draft, serverDraft, {
    async saveServerDraft(newText) {
      try {
        await options.saveServerDraft?.(newText)
      } catch (error) {
        await showSensitiveWords(error, newText)
        throw error
      }
      if (newText === '') rejectedText.value = undefined
    },
    onDraftSaved: options.onDraftSaved,
  })

  // With `lockAfterSuccess`, the page is about to close after a success.
  const isLocked = computed(() => submit.isRunning.value || (Boolean(lockAfterSuccess) && wasSubmitted.value))
  // The user may have changed the server's draft on another phone.
  onReturn(() => {
    if (!isLoggedIn()) return // The request would open the login page over the text field.
    if (!isLocked.value && !saveDraft.isRunning.value) void serverDraft.reload()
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
    serverDraft: serverDraft.request,
    submit,
    saveDraft,
    isLocked,
  }
}
