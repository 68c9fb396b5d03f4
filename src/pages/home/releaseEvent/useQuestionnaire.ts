import type { Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { ReleaseEventEntry } from '@/apis/records/releaseEvent'
import { submitReleaseEventQuestionnaire } from '@/apis/releaseEvent'
import { useDraft, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import {
  buildAnswerPayload,
  createAnswerState,
  hasSameAnswers,
  validateRequiredAnswers,
  type AnswerState,
  type EventLink,
} from './flow'

interface QuestionnaireOptions {
  link: EventLink
  /** The entry on the page, which contains the questions. */
  entry: Readonly<Ref<ReleaseEventEntry | undefined>>
  loadEntry(): Promise<ReleaseEventEntry>
  onSubmitted(newEntry: ReleaseEventEntry): void
}

/** The first step to the ticket: the user answers a questionnaire. */
export function useQuestionnaire({ link, entry, loadEntry, onSubmitted }: QuestionnaireOptions) {
  const {
    content: answers,
    mergeServerDraft,
    markSaved,
  } = useDraft<AnswerState>(
    () => `releaseEvent:${link.eventId}:answers`,
    () => ({}),
  )

  const submitAnswers = useSubmission<AnswerState, ReleaseEventEntry>({
    isIdempotent: true,
    async send(newAnswers, signal) {
      const answersJson = JSON.stringify(buildAnswerPayload(entry.value?.questions, newAnswers))
      return requireData(await submitReleaseEventQuestionnaire({ ...link, answersJson }, { signal }))
    },
    lostResponseCheck: {
      async wasReceived(newAnswers) {
        const { questions, answers: storedAnswers } = await loadEntry()
        return hasSameAnswers(questions, newAnswers, createAnswerState(questions, storedAnswers))
      },
    },
    async onSuccess(newAnswers, newEntry) {
      markSaved(newAnswers)
      onSubmitted(newEntry ?? (await loadEntry()))
    },
  })

  function submit() {
    const unansweredQuestion = validateRequiredAnswers(entry.value?.questions, answers.value)
    if (unansweredQuestion) toast(`请完成：${unansweredQuestion}`)
    else void submitAnswers(answers.value)
  }

  return {
    answers,
    submit,
    isSubmitting: submitAnswers.isRunning,
    /** Shows the answers that the server has stored, unless the user has changed them since. */
    showStoredAnswers: (newEntry: ReleaseEventEntry) =>
      mergeServerDraft(createAnswerState(newEntry.questions, newEntry.answers)),
  }
}
