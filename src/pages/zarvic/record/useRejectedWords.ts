import { computed, watch, type Ref } from 'vue'
import type { TextSubmission } from '@/composables'
import { splitAtRejectedWords } from './rejectedWords'

const REJECTED_WORDS_MESSAGE = '内容未发送，请修改标红内容后重新发送'

/**
 * Returns the text, split at the words for which the server has rejected it, so that the sheet can highlight them. The
 * list is empty if the text contains no such words.
 */
export function useRejectedWords({ text, rejectedText }: TextSubmission, sheetError: Ref<string>) {
  const rejectedParts = computed(() => splitAtRejectedWords(text.value, rejectedText.value?.sensitiveWords ?? []))
  // Any edit hides the error, while the words stay highlighted until the user has removed them.
  watch(text, () => {
    sheetError.value = ''
  })
  watch(rejectedText, () => {
    if (rejectedParts.value.length) sheetError.value = REJECTED_WORDS_MESSAGE
  })
  return rejectedParts
}
