import { ref, watch } from 'vue'
import { ENTRY_STATE, SAVE_RESULT } from '@/apis/records/archives'
import { isBlankPerson } from '@/features/archives/person'
import { isFileAnswer, isAnswered } from './answers'
import { sendEntry, type ArchiveForm } from './useArchiveForm'

export type ArchiveDraft = ReturnType<typeof useArchiveDraft>

/** The draft of an archive entry, which the server keeps. It contains everything except pictures and videos. */
export function useArchiveDraft(form: ArchiveForm) {
  const { questionnaire, person, answers, serializedInput, isForNewConsultee, getConsulteeId } = form
  /** The `serializedInput` that the server has saved. */
  const savedInput = ref(serializedInput.value)
  /** The form contains a draft that the user has saved on an earlier visit. */
  const hasEarlierDraft = ref(false)

  const getDraftAnswers = () => answers.value.filter((answer) => !isFileAnswer(answer))

  watch(questionnaire.data, () => {
    savedInput.value = serializedInput.value
    const hasPersonalData = isForNewConsultee && !isBlankPerson(person.value)
    hasEarlierDraft.value = hasPersonalData || getDraftAnswers().some(isAnswered)
  })

  async function saveDraft() {
    const newInput = serializedInput.value // The user may change the form while the draft is being saved.
    const draftAnswers = getDraftAnswers()
    const sendDraft = (consulteeId?: number | string) =>
      sendEntry(form, { answers: draftAnswers, state: ENTRY_STATE.DRAFT, consulteeId })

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
