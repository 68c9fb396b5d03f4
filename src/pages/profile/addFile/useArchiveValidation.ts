import { ref } from 'vue'
import { getPersonError } from '@/features/archives/person'
import { toast } from '@/platform/feedback'
import { isAnswered } from './answers'
import type { ArchiveForm } from './useArchiveForm'

/** Finds out whether an archive entry can be submitted. */
export function useArchiveValidation({ hasPersonFields, questionnaire, person, answers, attachments }: ArchiveForm) {
  /** The ids of the required questions that had no answer at the latest validation. */
  const unansweredIds = ref<number[]>([])

  /** Returns whether the entry can be submitted. If it can't, the user sees what is missing. */
  function validate(): boolean {
    const personError = hasPersonFields ? getPersonError(person.value, 'consultee') : undefined
    const error = personError ?? attachments.getNotReadyMessage()
    if (error) {
      toast(error)
      return false
    }
    const { questions } = questionnaire.data.value!
    const completeAnswers = attachments.insertLocalFiles(answers.value)
    const unanswered = questions.filter(({ isFillIn }, index) => isFillIn && !isAnswered(completeAnswers[index]))
    unansweredIds.value = unanswered.map(({ id }) => id)
    return unanswered.length === 0
  }

  return { unansweredIds, validate }
}
