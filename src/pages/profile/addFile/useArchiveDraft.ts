import { ref, watch } from 'vue'
import { ENTRY_STATE, SAVE_RESULT } from '@/apis/records/archives'
import { isBlankPerson } from '@/features/archives/person'
import { isFileAnswer, isAnswered } from './answers'
import { sendEntry, type ArchiveForm } from './useArchiveForm'

export type ArchiveDraft = ReturnType<typeof useArchiveDraft>

/** The draft of an archive entry, which the server keeps. It contains everything except pictures and videos. */
export function useArchiveDraft(form: ArchiveForm) {
  const { questionnaire, person, answers, serializedInput, hasPersonFields, getConsulteeId } = form
  /** The `serializedInput` when the form was last loaded or saved. */
  const savedInput = ref(serializedInput.value)
  /** Whether the form was filled with a draft from an earlier visit. */
  const hasEarlierDraft = ref(false)

  const getDraftAnswers = () => answers.value.filter((answer) => !isFileAnswer(answer))

  // The server sends the saved draft along with the questions. `useArchiveForm` has already filled the form with it.
  watch(questionnaire.data, () => {
    savedInput.value = serializedInput.value
    const hasPersonalData = hasPersonFields && !isBlankPerson(person.value)
    hasEarlierDraft.value = hasPersonalData || getDraftAnswers().some(isAnswered)
  })

  async function saveDraft() {
    // The user may change the form while the draft is being saved. These changes still count as unsaved.
    const newInput = serializedInput.value
    const sendDraft = (consulteeId?: number | string) =>
      sendEntry(form, { answers: getDraftAnswers(), state: ENTRY_STATE.DRAFT, consulteeId })

    const response = await sendDraft(getConsulteeId())
    // The phone number in the form belongs to a consultee whom the server knows. The server has saved nothing, because
    // the request didn't contain the id of this consultee.
    if (response?.state === SAVE_RESULT.CONSULTEE_EXISTS) await sendDraft(response.id)
    savedInput.value = newInput
  }

  return {
    hasEarlierDraft,
    /** Whether the user has entered anything that the server hasn't saved. */
    hasChanges: () => serializedInput.value !== savedInput.value,
    saveDraft,
  }
}
