import type { EventAnswer, EventQuestion, OptionId, ReleaseEventEntry } from '@/apis/records/campaigns'
import type { Query } from '@/navigation'

/** The way from the questionnaire to the ticket. */

export const RELEASE_EVENT_STAGE = Object.freeze({ QUESTIONNAIRE: 0, PROFILE: 1, TICKET: 2 })
export const RELEASE_EVENT_VIEW_TRANSITION = Object.freeze({
  ENTER: 'enter',
  QUESTIONNAIRE_SUBMITTED: 'questionnaire-submitted',
  TICKET_READY: 'ticket-ready',
})
export type Transition = (typeof RELEASE_EVENT_VIEW_TRANSITION)[keyof typeof RELEASE_EVENT_VIEW_TRANSITION]

/** By question: a list where several may be ticked, else one option or the empty text. */
export type AnswerState = Record<EventQuestion['id'], OptionId | OptionId[]>
export type Profile = Pick<ReleaseEventEntry, 'displayName' | 'avatarUrl'>

export const normalizeReleaseEventOptions = (query: Query = {}) => ({
  eventId: Number(query.activityId || query.eventId || 0),
  shareCode: query.shareCode || query.share_code || '',
})

export function resolveReleaseEventViewStage(entry: ReleaseEventEntry = {}, transition: Transition = 'enter'): number {
  if (transition === RELEASE_EVENT_VIEW_TRANSITION.QUESTIONNAIRE_SUBMITTED) return RELEASE_EVENT_STAGE.PROFILE
  const ready = transition === RELEASE_EVENT_VIEW_TRANSITION.TICKET_READY && entry.ticketNo
  return ready ? RELEASE_EVENT_STAGE.TICKET : RELEASE_EVENT_STAGE.QUESTIONNAIRE
}

export const isMultiple = ({ type }: EventQuestion) => type === 'multiple'

export function createAnswerState(questions: EventQuestion[] = [], answers: EventAnswer[] = []): AnswerState {
  return Object.fromEntries(
    questions.map((question) => {
      const stored = answers.find(({ questionId }) => String(questionId) === String(question.id))?.optionIds
      const ids = Array.isArray(stored) ? [...stored] : []
      return [question.id, isMultiple(question) ? ids : (ids[0] ?? '')]
    }),
  )
}

export function chosenFor(question: EventQuestion, state: AnswerState): OptionId[] {
  const answer = state[question.id] ?? ''
  if (Array.isArray(answer)) return answer
  return isMultiple(question) || answer === '' ? [] : [answer]
}

export const buildAnswerPayload = (questions: EventQuestion[] = [], state: AnswerState = {}) =>
  questions.map((question) => ({ questionId: question.id, optionIds: chosenFor(question, state) }))

/** Whether two answers to the same questions choose the same, in whatever order. */
export function sameAnswers(questions: EventQuestion[] = [], one: AnswerState, other: AnswerState): boolean {
  const chosen = (question: EventQuestion, state: AnswerState) => chosenFor(question, state).map(String).sort().join()
  return questions.every((question) => chosen(question, one) === chosen(question, other))
}

/** The title of the first question that still needs an answer. */
export const validateRequiredAnswers = (questions: EventQuestion[] = [], state: AnswerState = {}) =>
  questions.find((question) => question.required && !chosenFor(question, state).length)?.title ?? ''

export const trimmed = ({ displayName = '', avatarUrl = '' }: Profile) => ({
  displayName: displayName.trim(),
  avatarUrl: avatarUrl.trim(),
})

export function isReleaseEventProfileUnchanged(entry: ReleaseEventEntry = {}, profile: Profile = {}): boolean {
  const [saved, edited] = [trimmed(entry), trimmed(profile)]
  return (
    entry.ticketNo !== undefined && saved.displayName === edited.displayName && saved.avatarUrl === edited.avatarUrl
  )
}
