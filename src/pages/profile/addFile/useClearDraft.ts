import { createBlankPerson } from '@/features/archives/person'
import { useAction } from '@/composables'
import { showModal, toast } from '@/platform/feedback'
import { isFileAnswer } from './answers'
import type { ArchiveDraft } from './useArchiveDraft'
import type { ArchiveForm } from './useArchiveForm'

/**
 * Returns an action that clears what the draft of an archive entry contains, and saves the empty draft. Pictures and
 * videos stay in the form, because drafts don't contain them.
 */
export function useClearDraft(form: ArchiveForm, { hasEarlierDraft, hasChanges, saveDraft }: ArchiveDraft) {
  const { person, answers, draftConsulteeId, hasPersonFields, serializedInput } = form

  function clearForm() {
    if (hasPersonFields) {
      person.value = createBlankPerson()
      // This id belongs to the person whose data has just been removed.
      draftConsulteeId.value = undefined
    }
    answers.value = answers.value.map((answer) => {
      if (isFileAnswer(answer)) return answer
      return { ...answer, content: '' }
    })
  }

  /**
   * Clears the form, and saves the empty draft. If that fails, the form gets its previous content back, unless the user
   * has entered something new meanwhile.
   */
  async function saveClearedForm() {
    const previous = { person: person.value, answers: answers.value, consulteeId: draftConsulteeId.value }
    clearForm()
    const clearedInput = serializedInput.value
    try {
      await saveDraft()
    } catch (error) {
      if (serializedInput.value === clearedInput) {
        person.value = previous.person
        answers.value = previous.answers
        draftConsulteeId.value = previous.consulteeId
      }
      throw error
    }
  }

  return useAction(async () => {
    // The user wants to delete the saved draft, but may not expect to lose what they have entered since.
    if (hasChanges()) {
      const texts = '刚才填写的内容也会一起清空'
      const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '清空' })
      if (!isConfirmed) return
    }
    await saveClearedForm()
    hasEarlierDraft.value = false
    toast('草稿已清空')
  })
}
