import { computed, type Ref } from 'vue'
import type { TextSubmission } from '@/composables'

/** Says why the server has rejected the homework, and which words the student has to change. */
export function useRejectionErrors({ text, rejectedText }: TextSubmission, rejectionMessage: Ref<string>) {
  /** The rejected words that the text still contains. A line break within a word makes no difference. */
  const remainingRejectedWords = computed(() => {
    const searchText = text.value.replace(/[\r\n]/g, '').toLowerCase()
    const rejectedWords = rejectedText.value?.sensitiveWords ?? []
    return rejectedWords.filter((word) => searchText.includes(word.toLowerCase()))
  })
  const errorMessage = computed(() => {
    if (!rejectionMessage.value) return ''
    // `rejectedText` is missing if the server has rejected the homework for another reason than its words.
    const isExplained = rejectedText.value === undefined || remainingRejectedWords.value.length > 0
    if (isExplained) return rejectionMessage.value
    // `sensitiveWords` is missing if the app couldn't load the rejected words from the server.
    const explanation = rejectedText.value?.sensitiveWords
      ? '审核服务未返回可定位词，请检查内容后重试，原文已保留。'
      : '命中词查询失败，请稍后重新提交，原文已保留。'
    return `${rejectionMessage.value}（${explanation}）`
  })
  return { remainingRejectedWords, errorMessage }
}
