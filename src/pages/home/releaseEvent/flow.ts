import type { EventAnswer, EventQuestion, OptionId, ReleaseEventEntry } from '@/apis/records/releaseEvent'
import type { Query } from '@/navigation'

/** The rules for the steps from the questionnaire to the entry ticket. This file contains no requests and no state. */

export const RELEASE_EVENT_STAGE = Object.freeze({ QUESTIONNAIRE: 0, PROFILE: 1, TICKET: 2 })
export const RELEASE_EVENT_VIEW_TRANSITION = Object.freeze({
  ENTER: 'enter',
  QUESTIONNAIRE_SUBMITTED: 'questionnaire-submitted',
  TICKET_READY: 'ticket-ready',
})
export type Transition = (typeof RELEASE_EVENT_VIEW_TRANSITION)[keyof typeof RELEASE_EVENT_VIEW_TRANSITION]

/**
 * The selected options, by the id of the question. A question that allows several options has a list. Any other
 * question has one option, or an empty string if it isn't answered.
 */
export type AnswerState = Record<EventQuestion['id'], OptionId | OptionId[]>
export type Profile = Pick<ReleaseEventEntry, 'displayName' | 'avatarUrl'>

/** What identifies the event in each request. Without an event in the link, `eventId` is 0 and `shareCode` is empty. */
export type EventLink = ReturnType<typeof normalizeReleaseEventOptions>

/** Links to the page exist with two names for each parameter. */
export const normalizeReleaseEventOptions = (query: Query = {}) => ({
  eventId: Number(query.activityId || query.eventId || 0),
  shareCode: query.shareCode || query.share_code || '',
})

/**
 * Returns the stage after a transition. Users always start with the questionnaire, even if they already have a ticket.
 */
export function resolveReleaseEventViewStage(entry: ReleaseEventEntry = {}, transition: Transition = 'enter'): number {
  if (transition === RELEASE_EVENT_VIEW_TRANSITION.QUESTIONNAIRE_SUBMITTED) return RELEASE_EVENT_STAGE.PROFILE
  const isTicketReady = transition === RELEASE_EVENT_VIEW_TRANSITION.TICKET_READY && Boolean(entry.ticketNo)
  return isTicketReady ? RELEASE_EVENT_STAGE.TICKET : RELEASE_EVENT_STAGE.QUESTIONNAIRE
}

export const allowsMultiple = ({ type }: EventQuestion) => type === 'multiple'

/** Converts the answers that the server has stored. */
export function createAnswerState(questions: EventQuestion[] = [], answers: EventAnswer[] = []): AnswerState {
  const getSelection = (question: EventQuestion) => {
    const optionIds = answers.find(({ questionId }) => String(questionId) === String(question.id))?.optionIds
    const selection = Array.isArray(optionIds) ? [...optionIds] : []
    return allowsMultiple(question) ? selection : (selection[0] ?? '')
  }
  return Object.fromEntries(questions.map((question) => [question.id, getSelection(question)]))
}

/** Returns the selected options as a list for every type of question. */
export function getSelectedOptions(question: EventQuestion, state: AnswerState): OptionId[] {
  const answer = state[question.id] ?? ''
  if (Array.isArray(answer)) return answer
  const isAnswered = answer !== '' && !allowsMultiple(question)
  return isAnswered ? [answer] : []
}

/** Converts the answers to the form in which the server expects them. */
export const buildAnswerPayload = (questions: EventQuestion[] = [], state: AnswerState = {}) =>
  questions.map((question) => ({ questionId: question.id, optionIds: getSelectedOptions(question, state) }))

/** Whether the same options are selected, in whatever order. */
export function hasSameAnswers(questions: EventQuestion[] = [], a: AnswerState, b: AnswerState): boolean {
  const serializeAnswer = (question: EventQuestion, state: AnswerState) =>
    getSelectedOptions(question, state).map(String).sort().join()
  return questions.every((question) => serializeAnswer(question, a) === serializeAnswer(question, b))
}

/** Returns the title of the first required question without an answer, or an empty string if there is none. */
export const validateRequiredAnswers = (questions: EventQuestion[] = [], state: AnswerState = {}) =>
  questions.find((question) => question.required && !getSelectedOptions(question, state).length)?.title ?? ''

export const trimProfile = ({ displayName = '', avatarUrl = '' }: Profile) => ({
  displayName: displayName.trim(),
  avatarUrl: avatarUrl.trim(),
})

/** Whether the server already has a ticket with this profile. */
export function isReleaseEventProfileUnchanged(entry: ReleaseEventEntry = {}, profile: Profile = {}): boolean {
  if (entry.ticketNo === undefined) return false
  const savedProfile = trimProfile(entry)
  const newProfile = trimProfile(profile)
  return savedProfile.displayName === newProfile.displayName && savedProfile.avatarUrl === newProfile.avatarUrl
}
