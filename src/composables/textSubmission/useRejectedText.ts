import { shallowRef, watch, type Ref } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { isSameText } from '@/utils/text'
import { isSameContent } from '../submission/isSameContent'
import type { SensitiveWordsData } from './throwIfTextRejected'
import type { ServerDraftState } from './useServerDraft'

/** A text that the server has rejected because of sensitive words: words that the platform doesn't allow. */
export interface RejectedText {
  text: string
  /** Missing if the server hasn't said which words it doesn't allow. */
  sensitiveWords?: string[] | null
}

/**
 * Remembers which words the user has to change before the server accepts the text. Some endpoints name the words when
 * they reject the text. Others store a rejected text as the user's draft, and name the words there.
 */
export function useRejectedText(
  text: Readonly<Ref<string>>,
  getDraftKey: () => string | undefined,
  serverDraft: ServerDraftState,
) {
  const rejectedText = shallowRef<RejectedText>()

  watch(getDraftKey, () => {
    rejectedText.value = undefined // The text field now belongs to something else, such as another comment.
  })
  watch(
    serverDraft.request.data,
    (newDraft, previousDraft) => {
      // An unchanged draft must not mark the words again while the user is correcting them.
      if (!newDraft?.sensitiveWords?.length || isSameContent(newDraft, previousDraft)) return
      if (!isSameText(newDraft.text, text.value)) return
      rejectedText.value = { text: text.value, sensitiveWords: newDraft.sensitiveWords }
    },
    // Synchronous, so that this runs during the reload in `showSensitiveWords`, which then sets the final value.
    { flush: 'sync' },
  )

  /** Shows which words of `sentText` the server has rejected. Does nothing if the reason wasn't a sensitive word. */
  async function showSensitiveWords(error: unknown, sentText: string) {
    if (!(error instanceof RequestError) || error.code !== RESPONSE_CODE.SENSITIVE_WORDS) return
    const { words } = (error.data ?? {}) as SensitiveWordsData
    if (words) markWords(sentText, words)
    // The server has stored the rejected text as the user's draft. Some endpoints name the words only there.
    const newDraft = await serverDraft.reloadIfOpen()
    markWords(sentText, words ?? newDraft?.sensitiveWords)
  }

  function markWords(sentText: string, sensitiveWords: RejectedText['sensitiveWords']) {
    // The user may have opened another text field since the text was sent.
    if (isSameText(sentText, text.value)) rejectedText.value = { text: sentText, sensitiveWords }
  }

  return { rejectedText, showSensitiveWords }
}
