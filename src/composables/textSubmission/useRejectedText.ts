import { shallowRef, watch, type Ref } from 'vue'
import { RequestError, requireData, RESPONSE_CODE } from '@/apis/http'
import type { TextVerdict } from '@/apis/records/common'
import { isSameText } from '@/utils/text'
import { isSameContent } from '../submission/isSameContent'
import type { ServerDraftState } from './useServerDraft'

/** A text that the server has rejected because it contains words that the platform doesn't allow. */
export interface RejectedText {
  text: string
  /** Missing if the server hasn't said which words it doesn't allow. */
  words?: string[] | null
}

/**
 * Remembers which words the user has to change before the server accepts the text. Some endpoints name the words when
 * they reject the text. Others store a rejected text as the user's draft, and name the words there.
 */
export function useRejectedText(text: Readonly<Ref<string>>, serverDraft: ServerDraftState) {
  const rejectedText = shallowRef<RejectedText>()

  watch(
    serverDraft.request.data,
    (newDraft, previousDraft) => {
      const { text: draftText = '', rejectedWords } = newDraft ?? {}
      // An unchanged draft must not mark the words again while the user is correcting them.
      const hasChanged = !isSameContent(newDraft, previousDraft)
      if (hasChanged && rejectedWords?.length && isSameText(draftText, text.value)) {
        rejectedText.value = { text: text.value, words: rejectedWords }
      }
    },
    // Synchronous, so that this runs before `showRejectedWords` goes on after the reload.
    { flush: 'sync' },
  )

  return {
    rejectedText,
    /**
     * Call this when the server has rejected `sentText`. Does nothing if it was rejected for another reason than its
     * words.
     */
    async showRejectedWords(error: unknown, sentText: string) {
      if (!(error instanceof RequestError) || error.code !== RESPONSE_CODE.SENSITIVE_WORDS) return
      const { words } = (error.data ?? {}) as { words?: string[] }
      if (words) rejectedText.value = { text: sentText, words }
      const newDraft = await serverDraft.reload()
      rejectedText.value = { text: sentText, words: words ?? newDraft?.rejectedWords }
    },
  }
}

/**
 * For endpoints that don't report a rejected text as an error: the response is successful, and only its data contains
 * the verdict on the text.
 */
export function throwIfTextRejected(verdict?: TextVerdict | null) {
  const isAccepted = requireData(verdict?.state)
  if (isAccepted) return
  const words = verdict?.sensitiveWord
  throw new RequestError('该内容含有敏感词', 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, data: { words } })
}
