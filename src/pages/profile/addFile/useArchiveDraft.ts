import { ref, watch } from 'vue'
import { ENTRY_STATE, SAVE_STATE } from '@/apis/records/archives'
import { createBlankPerson, isBlankPerson } from '@/features/archives/person'
import { useAction } from '@/composables'
import { showModal, toast } from '@/platform/feedback'
import { asksForFiles, isAnswered } from './answers'
import type { ArchiveForm } from './useArchiveForm'

export type ArchiveDraft = ReturnType<typeof useArchiveDraft>

/** The server's draft of an archive entry. It contains everything except pictures and videos. */
export function useArchiveDraft(form: ArchiveForm) {
  const { questionnaire, person, answers, content, draftConsulteeId, isForNewConsultee, sendEntry } = form
  /** The content that the server has saved. */
  const savedContent = ref(content.value)
  const hasChanges = () => content.value !== savedContent.value
  /** The form contains a draft that the user has saved on an earlier visit. */
  const hasOldDraft = ref(false)

  const getDraftAnswers = () => answers.value.filter((answer) => !asksForFiles(answer))

  watch(questionnaire.data, () => {
    savedContent.value = content.value
    const hasPersonalData = isForNewConsultee && !isBlankPerson(person.value)
    hasOldDraft.value = hasPersonalData || getDraftAnswers().some(isAnswered)
  })

  async function saveDraft() {
    const newContent = content.value
    const draft = { answers: getDraftAnswers(), state: ENTRY_STATE.DRAFT }
    const response = await sendEntry(draft)
    if (response?.state === SAVE_STATE.CONSULTEE_EXISTS) {
      // The server only saves a draft with the phone number of a known consultee if the request contains the
      // consultee's id.
      await sendEntry({ ...draft, consulteeId: response.id })
    }
    savedContent.value = newContent
  }

  /** Empties the form, and saves the empty form as the draft. If that fails, the form stays as it was. */
  async function saveEmptyDraft() {
    const previousPerson = person.value
    const previousAnswers = answers.value
    const previousConsulteeId = draftConsulteeId.value
    if (isForNewConsultee) {
      person.value = createBlankPerson()
      // The next consultee whom the user enters is another person.
      draftConsulteeId.value = undefined
    }
    answers.value = answers.value.map((answer) => (asksForFiles(answer) ? answer : { ...answer, content: '' }))
    try {
      await saveDraft()
      hasOldDraft.value = false
    } catch (error) {
      person.value = previousPerson
      answers.value = previousAnswers
      draftConsulteeId.value = previousConsulteeId
      throw error
    }
  }

  const clearDraft = useAction(async () => {
    if (hasChanges()) {
      const texts = '刚才填写的内容也会一起清空'
      const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '清空' })
      if (!isConfirmed) return
    }
    await saveEmptyDraft()
    toast('草稿已清空')
  })

  return { hasChanges, hasOldDraft, saveDraft, clearDraft }
}
