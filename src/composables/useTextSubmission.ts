import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { RequestError, requireData, RESPONSE_CODE } from '@/apis/http'
import type { TextVerdict } from '@/apis/records/common'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isLoggedIn } from '@/store/session'
import { isSameText } from '@/utils/text'
import { isSameContent } from './submission/deliverOnce'
import { useAction, type Action } from './useAction'
import { useDraft, type Draft } from './useDraft'
import { useRequest, type RequestState } from './useRequest'
import { useSubmission, type SubmissionOptions } from './useSubmission'

/** The server's own draft of a text. If the server has rejected the text, the draft names the reason. */
export interface ServerDraft {
  text?: string
  /** Words that the platform doesn't allow. */
  rejectedWords?: string[] | null
  /** Some servers need it when the text is submitted. */
  id?: number
}

/** `send`, `receiptCheck`, `onSuccess` and the other options of `useSubmission` work as there, with the text as content. */
export interface TextSubmissionOptions<R, S> extends Omit<SubmissionOptions<string, R, S>, 'draft' | 'lockKey'> {
  /** Says what the text is for, such as `comment:12`. Returns `undefined` while no text field is open. */
  getDraftKey(): string | undefined
  /** What is sent with the text, such as pictures or the selected forum. The same text with other attachments is new content. */
  attachments?: { getSelected(): unknown; clear(): void }
  fetchServerDraft?(): Promise<ServerDraft | null | undefined>
  /** Returns a message for the user if the text can't be submitted yet. */
  validate?(text: string): string | undefined
  /** Stores the text as the server's draft. An empty text deletes that. */
  saveServerDraft?(text: string): Promise<unknown>
  /** Runs after `saveServerDraft`. By default a toast appears. */
  onDraftSaved?(text: string): unknown
}

export interface TextSubmission extends Pick<
  Draft<string>,
  'otherDraft' | 'swapDrafts' | 'dismissOtherDraft' | 'isStorageFull' | 'clear'
> {
  text: Ref<string>
  /** The text that the server has rejected, and the words because of which. */
  rejectedText: Ref<{ text: string; words?: string[] | null } | undefined>
  serverDraft: RequestState<ServerDraft>
  submit: Action<[], true | undefined>
  /** Saves the text as the server's draft. */
  saveDraft: Action<[], unknown>
  /** The text is being submitted, or was submitted and the page is about to close. */
  isLocked: Readonly<Ref<boolean>>
}

/** Unconfirmed submissions are stored on the phone, so these names can't change. */
interface SubmittedText {
  text: string
  /** The attachments. */
  beside?: unknown
}

/**
 * A text field whose text is submitted to the server: a comment, a post, a homework. It combines
 * - `useDraft`: the text stays on the phone until the server has it
 * - `useSubmission`: the text arrives exactly once
 * - the server's own draft of the text, which is loaded when the text field opens and when the user returns to the page
 * - the words for which the server rejects a text
 */
export function useTextSubmission<R = unknown, S = undefined>(options: TextSubmissionOptions<R, S>): TextSubmission {
  const { getDraftKey, attachments, fetchServerDraft, validate, saveServerDraft, onDraftSaved } = options
  const { receiptCheck, verb, isUnique, lockAfterSuccess } = options

  const draft = useDraft(getDraftKey, () => '')
  const { value: text, otherDraft } = draft
  const rejectedText: TextSubmission['rejectedText'] = shallowRef()
  const isSubmitted = ref(false)
  /** The text that was last saved with `saveDraft`. Saving it again is skipped. */
  let lastSavedText: string | undefined

  const serverDraft = useRequest<ServerDraft>(async () => (await fetchServerDraft?.()) ?? {}, { immediate: false })
  async function reloadServerDraft() {
    if (fetchServerDraft && getDraftKey() !== undefined) await serverDraft.reload()
  }
  watch(
    serverDraft.data,
    (newDraft, previousDraft) => {
      if (!newDraft) return
      const { text: draftText = '', rejectedWords } = newDraft
      draft.mergeServerDraft(draftText)
      // An unchanged draft must not mark the words again while the user is correcting them.
      const hasChanged = !isSameContent(newDraft, previousDraft)
      if (hasChanged && rejectedWords?.length && isSameText(draftText, text.value)) {
        rejectedText.value = { text: text.value, words: rejectedWords }
      }
      if (newDraft.text !== lastSavedText) lastSavedText = undefined
    },
    { flush: 'sync' },
  )
  watch(
    getDraftKey,
    async () => {
      rejectedText.value = undefined
      isSubmitted.value = false
      serverDraft.reset()
      await reloadServerDraft()
    },
    { immediate: true },
  )
  // The user may have changed the draft on another phone.
  onReturn(() => {
    if (!isLoggedIn()) return // The request would open the login page over the text field.
    if (isLocked.value || saveDraft.isRunning.value) return
    void reloadServerDraft()
  })

  /** Some servers name the rejected words in the response, others only in the draft that they have made of the text. */
  async function showRejectedWords(rejection: RequestError, sentText: string) {
    if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) return
    const { words } = (rejection.data ?? {}) as { words?: string[] }
    if (words) rejectedText.value = { text: sentText, words }
    const newDraft = fetchServerDraft && (await serverDraft.reload())
    rejectedText.value = { text: sentText, words: words ?? newDraft?.rejectedWords }
  }

  const initialAttachments = attachments?.getSelected()
  const submitText = useSubmission<SubmittedText, R, S>({
    verb,
    isUnique,
    lockAfterSuccess,
    draft: {
      getKey: getDraftKey,
      removeSent({ text: sentText, beside: sentAttachments }) {
        const selected = attachments?.getSelected()
        const isUnchanged = isSameContent(selected, sentAttachments) || isSameContent(selected, initialAttachments)
        if (!isUnchanged) return // The user has begun a new post with other attachments.
        rejectedText.value = undefined
        serverDraft.reset() // Its id belongs to the submitted text.
        draft.removeSent(sentText)
        attachments?.clear()
      },
    },
    receiptCheck: receiptCheck && {
      takeSnapshot: (sent) => receiptCheck.takeSnapshot?.(sent.text),
      wasReceived: (sent, snapshot, sentAt) => receiptCheck.wasReceived(sent.text, snapshot, sentAt),
    },
    send: (content, signal) => options.send(content.text, signal),
    async onRejected(rejection, sent) {
      await options.onRejected?.(rejection, sent.text)
      await showRejectedWords(rejection, sent.text)
    },
    onSuccess(sent, response) {
      isSubmitted.value = Boolean(lockAfterSuccess)
      return options.onSuccess(sent.text, response)
    },
  })

  const submit = useAction(async () => {
    const content: SubmittedText = { text: text.value.trim(), beside: attachments?.getSelected() }
    const problem = validate?.(content.text)
    if (problem) {
      toast(problem)
      return undefined
    }
    return submitText(content)
  })

  const saveDraft = useAction(async () => {
    const newText = text.value.trim()
    if (newText === lastSavedText) return

    // Another phone may have saved a draft meanwhile, which must not be overwritten unseen.
    const previousOtherDraft = otherDraft.value
    await reloadServerDraft()
    const wasEmptyFieldFilled = newText === '' && text.value.trim() !== ''
    if (wasEmptyFieldFilled || otherDraft.value !== previousOtherDraft) {
      toast('别处保存了新的草稿，请核对后再保存')
      return
    }

    try {
      await saveServerDraft?.(newText)
    } catch (error) {
      if (error instanceof RequestError) await showRejectedWords(error, newText)
      throw error
    }
    draft.markSavedAsDraft(newText)
    if (newText === '') rejectedText.value = undefined
    lastSavedText = newText
    if (onDraftSaved) await onDraftSaved(newText)
    else toast('草稿保存成功')
  })

  const isLocked = computed(() => submit.isRunning.value || isSubmitted.value)
  const { swapDrafts, dismissOtherDraft, isStorageFull, clear } = draft
  return {
    text,
    otherDraft,
    swapDrafts,
    dismissOtherDraft,
    isStorageFull,
    clear,
    rejectedText,
    serverDraft,
    submit,
    saveDraft,
    isLocked,
  }
}

/** For endpoints that answer a rejected text with a successful response, which only says so in its data. */
export function throwIfTextRejected(verdict?: TextVerdict | null) {
  const isAccepted = requireData(verdict?.state)
  if (isAccepted) return
  const words = verdict?.sensitiveWord
  throw new RequestError('该内容含有敏感词', 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, data: { words } })
}
