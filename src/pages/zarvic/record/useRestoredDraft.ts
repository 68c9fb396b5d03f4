import { ref, watch } from 'vue'
import type { TextSubmission } from '@/composables'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'

/**
 * Tells the user that the text field contains a draft from an earlier visit. Also restores drafts that earlier versions
 * of the app have stored under the key `getLegacyKey()`.
 */
export function useRestoredDraft({ text, serverDraft }: TextSubmission, getLegacyKey: () => string) {
  const isNoticeVisible = ref(false)
  const takeLegacyDraft = useLegacyDrafts()

  function restore() {
    if (!text.value) text.value = takeLegacyDraft<{ content?: string }>(getLegacyKey())?.content ?? ''
    isNoticeVisible.value = text.value !== ''
  }
  function hideNotice() {
    isNoticeVisible.value = false
  }
  watch(text, (newText) => {
    if (!newText) hideNotice()
  })

  // If the text field was empty when the server's draft was requested, the text that appears then is the server's
  // draft.
  let wasTextEmpty = false
  function onServerDraftRequested() {
    wasTextEmpty = !text.value
  }
  watch(serverDraft.data, (newDraft) => {
    if (wasTextEmpty && newDraft?.text === text.value) restore()
  })

  return { isNoticeVisible, hideNotice, restore, onServerDraftRequested }
}
