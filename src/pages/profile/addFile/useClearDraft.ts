import { createBlankPerson } from '@/features/archives/person'
import { useAction } from '@/composables'
import { showModal, toast } from '@/platform/feedback'
import { asksForFiles } from './answers'
import type { ArchiveDraft } from './useArchiveDraft'
import type { ArchiveForm } from './useArchiveForm'

/** Returns an action that empties the form of an archive entry, and saves the empty form as the draft. */
export function useClearDraft(form: ArchiveForm, { hasOldDraft, hasChanges, saveDraft }: ArchiveDraft) {
  const { person, answers, draftConsulteeId, isForNewConsultee } = form

  function emptyForm() {
    if (isForNewConsultee) {
      person.value = createBlankPerson()
      // The next consultee whom the user enters is another person.
      draftConsulteeId.value = undefined
    }
    answers.value = answers.value.map((answer) => (asksForFiles(answer) ? answer : { ...answer, content: '' }))
  }

  /** If the empty form can't be saved, the form gets its previous content back. */
  async function saveEmptyForm() {
    const previous = { person: person.value, answers: answers.value, consulteeId: draftConsulteeId.value }
    emptyForm()
    try {
      await saveDraft()
    } catch (error) {
      person.value = previous.person
      answers.value = previous.answers
      draftConsulteeId.value = previous.consulteeId
      throw error
    }
  }

  return useAction(async () => {
    if (hasChanges()) {
      const texts = '刚才填写的内容也会一起清空'
      const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '清空' })
      if (!isConfirmed) return
    }
    await saveEmptyForm()
    hasOldDraft.value = false
    toast('草稿已清空')
  })
}
