import { ref, watch } from 'vue'
import type { TextSubmission } from '@/composables'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'

/**
 * Tells the user that the text field contains a draft from an earlier visit. Also restores drafts from earlier versions
 * of the app, which stored them under the key that `getLegacyKey` returns.
 */
export function useRestoredDraft({ text, serverDraft }: TextSubmission, getLegacyKey: () => string) {
  const isNoticeVisible = ref(false)
  const takeLegacyDraft = useLegacyDrafts()

  function restore() {
    if (!text.value) {
      const legacyDraft = takeLegacyDraft<{ content?: string }>(getLegacyKey())
      text.value = legacyDraft?.content ?? ''
    }
    isNoticeVisible.value = text.value !== ''
  }
  function hideNotice() {
    isNoticeVisible.value = false
  }
  watch(text, (newText) => {
    if (!newText) hideNotice()
  })

  // The server's draft fills the text field only if that is empty. Then the user has to see the notice as well.
  let wasTextEmpty = false
  watch(
    serverDraft.isFetching,
    (isFetching) => {
      if (isFetching) wasTextEmpty = !text.value
    },
    { flush: 'sync' }, // Before the user can type anything.
  )
  watch(serverDraft.data, (newDraft) => {
    const isServerDraftShown = wasTextEmpty && newDraft?.text === text.value
    if (isServerDraftShown) restore()
  })

  return { isNoticeVisible, hideNotice, restore }
}
