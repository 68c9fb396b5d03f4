import { shallowRef, watch, type Ref } from 'vue'
import { RequestError, requireData, RESPONSE_CODE } from '@/apis/http'
import type { TextVerdict } from '@/apis/records/common'
import { isSameText } from '@/utils/text'
import { isSameContent } from '../submission/isSameContent'
import type { ServerDraftState } from './useServerDraft'

/** A text that the server has rejected, and the words because of which. */
export interface RejectedText {
  text: string
  words?: string[] | null
}

/**
 * Remembers which words the user has to change before the server accepts the text. Some servers name the words when they reject
 * the text, others only in the draft that they have made of the text.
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
    { flush: 'sync' },
  )

  return {
    rejectedText,
    /** Call this when the server has rejected `sentText`. Does nothing if the reason wasn't a word. */
    async showRejectedWords(error: unknown, sentText: string) {
      if (!(error instanceof RequestError) || error.code !== RESPONSE_CODE.SENSITIVE_WORDS) return
      const { words } = (error.data ?? {}) as { words?: string[] }
      if (words) rejectedText.value = { text: sentText, words }
      const newDraft = await serverDraft.reload()
      rejectedText.value = { text: sentText, words: words ?? newDraft?.rejectedWords }
    },
  }
}

/** For endpoints that answer a rejected text with a successful response, which only says so in its data. */
export function throwIfTextRejected(verdict?: TextVerdict | null) {
  const isAccepted = requireData(verdict?.state)
  if (isAccepted) return
  const words = verdict?.sensitiveWord
  throw new RequestError('该内容含有敏感词', 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, data: { words } })
}
