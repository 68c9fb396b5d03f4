import { ref, watch } from 'vue'
import { ENTRY_STATE, SAVE_RESULT } from '@/apis/records/archives'
import { isBlankPerson } from '@/features/archives/person'
import { asksForFiles, isAnswered } from './answers'
import { sendEntry, type ArchiveForm } from './useArchiveForm'

export type ArchiveDraft = ReturnType<typeof useArchiveDraft>

/** The draft of an archive entry, which the server keeps. It contains everything except pictures and videos. */
export function useArchiveDraft(form: ArchiveForm) {
  const { questionnaire, person, answers, content, isForNewConsultee, getConsulteeId } = form
  /** The content that the server has saved. */
  const savedContent = ref(content.value)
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
    const response = await sendEntry(form, { ...draft, consulteeId: getConsulteeId() })
    if (response?.state === SAVE_RESULT.CONSULTEE_EXISTS) {
      // The phone number in the form belongs to a known consultee. Then the server only saves a draft with the
      // consultee's id.
      await sendEntry(form, { ...draft, consulteeId: response.id })
    }
    savedContent.value = newContent
  }

  return {
    hasOldDraft,
    /** Whether the user has entered anything that the server hasn't saved. */
    hasChanges: () => content.value !== savedContent.value,
    saveDraft,
  }
}
