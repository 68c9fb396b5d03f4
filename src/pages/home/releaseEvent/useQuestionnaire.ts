import type { Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { LaunchEventTicket } from '@/apis/records/releaseEvent'
import { submitReleaseEventQuestionnaire } from '@/apis/releaseEvent'
import { useDraft, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import {
  buildAnswerPayload,
  createAnswerState,
  hasSameAnswers,
  validateRequiredAnswers as getUnansweredTitle,
  type AnswerState,
  type EventParams,
} from './flow'

interface QuestionnaireOptions {
  eventParams: EventParams
  /** The entry on the page, with the questions that the user answers. `undefined` until the page has loaded it. */
  entry: Readonly<Ref<LaunchEventTicket | undefined>>
  /** Loads the latest entry from the server. */
  loadEntry(): Promise<LaunchEventTicket>
  /** Called after the server has stored the answers. */
  onSubmitted(newEntry: LaunchEventTicket): void
}

/** The first step to the ticket: the user answers a questionnaire. */
export function useQuestionnaire({ eventParams, entry, loadEntry, onSubmitted }: QuestionnaireOptions) {
  const {
    content: answers,
    mergeServerDraft: mergeStoredAnswers,
    markSaved,
  } = useDraft<AnswerState>(
    () => `releaseEvent:${eventParams.eventId}:answers`,
    () => ({}),
  )

  const submitAnswers = useSubmission<AnswerState, LaunchEventTicket>({
    isSafeToResend: true, // The server replaces the earlier answers.
    async send(newAnswers, signal) {
      const answersJson = JSON.stringify(buildAnswerPayload(entry.value?.questions, newAnswers))
      return requireData(await submitReleaseEventQuestionnaire({ ...eventParams, answersJson }, { signal }))
    },
    lostResponseCheck: {
      async wasReceived(newAnswers) {
        const latestEntry = await loadEntry()
        const storedAnswers = createAnswerState(latestEntry.questions, latestEntry.answers)
        return hasSameAnswers(newAnswers, storedAnswers, latestEntry.questions)
      },
    },
    async onSuccess(newAnswers, response) {
      markSaved(newAnswers)
      // Without a response, `wasReceived` has found the answers on the server.
      const newEntry = response ?? (await loadEntry())
      onSubmitted(newEntry)
    },
  })

  function submit() {
    const unansweredTitle = getUnansweredTitle(entry.value?.questions, answers.value)
    if (unansweredTitle) {
      toast(`请完成：${unansweredTitle}`)
      return
    }
    // `QuestionnaireStep` never changes this object, but replaces it. So these answers stay as the user submitted them.
    void submitAnswers(answers.value)
  }

  return {
    answers,
    submit,
    isSubmitting: submitAnswers.isLocked,
    /** Shows the answers that the server has stored, unless the user has changed them since. */
    showStoredAnswers: (newEntry: LaunchEventTicket) =>
      mergeStoredAnswers(createAnswerState(newEntry.questions, newEntry.answers)),
  }
}
