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
  sensitiveWords?: string[] | null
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
      const { text: draftText = '', sensitiveWords } = newDraft ?? {}
      // An unchanged draft must not mark the words again while the user is correcting them.
      const hasChanged = !isSameContent(newDraft, previousDraft)
      if (hasChanged && sensitiveWords?.length && isSameText(draftText, text.value)) {
        rejectedText.value = { text: text.value, sensitiveWords }
      }
    },
    // Synchronous, so that this runs before `showSensitiveWords` goes on after the reload.
    { flush: 'sync' },
  )

  return {
    rejectedText,
    /**
     * Call this when the server has rejected `sentText`. Does nothing if it was rejected for another reason than its
     * words.
     */
    async showSensitiveWords(error: unknown, sentText: string) {
      if (!(error instanceof RequestError) || error.code !== RESPONSE_CODE.SENSITIVE_WORDS) return
      const { words } = (error.data ?? {}) as { words?: string[] }
      if (words) rejectedText.value = { text: sentText, sensitiveWords: words }
      const newDraft = await serverDraft.reload()
      rejectedText.value = { text: sentText, sensitiveWords: words ?? newDraft?.sensitiveWords }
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
