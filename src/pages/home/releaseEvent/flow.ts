/**
 * The rules of the page on which the user gets a ticket for a release event: which event its link names, which step
 * comes next, and how the app converts and compares answers and profiles. This file contains no requests and no state.
 */

import type { EventAnswer, EventQuestion, OptionId, LaunchEventTicket } from '@/apis/records/releaseEvent'
import type { Query } from '@/navigation'
import { toList } from '@/utils/lists'

// The link

/** What identifies the event in each request. If the link names no event, `eventId` is 0 and `shareCode` is empty. */
export type EventParams = ReturnType<typeof normalizeReleaseEventOptions>

/** Reads the event from the query of the page. There are links with either name of each parameter. */
export const normalizeReleaseEventOptions = (query: Query = {}) => ({
  eventId: Number(query.activityId || query.eventId || 0),
  shareCode: query.shareCode || query.share_code || '',
})

// The steps

/** With `TICKET`, the page still shows the profile, with the ticket on top of it. */
export const RELEASE_EVENT_STAGE = Object.freeze({ QUESTIONNAIRE: 0, PROFILE: 1, TICKET: 2 })
export type Stage = (typeof RELEASE_EVENT_STAGE)[keyof typeof RELEASE_EVENT_STAGE]

/** What has happened before the page shows the next stage. */
export const RELEASE_EVENT_VIEW_TRANSITION = Object.freeze({
  /** The page has opened. */
  ENTER: 'enter',
  QUESTIONNAIRE_SUBMITTED: 'questionnaire-submitted',
  /** The server has saved the profile, and has issued a ticket with it. */
  TICKET_READY: 'ticket-ready',
})
export type Transition = (typeof RELEASE_EVENT_VIEW_TRANSITION)[keyof typeof RELEASE_EVENT_VIEW_TRANSITION]

/**
 * Returns the stage after a transition. Users always start with the questionnaire, even if they already have a ticket.
 */
export function resolveReleaseEventViewStage(
  entry: LaunchEventTicket,
  transition: Transition = RELEASE_EVENT_VIEW_TRANSITION.ENTER,
): Stage {
  if (transition === RELEASE_EVENT_VIEW_TRANSITION.QUESTIONNAIRE_SUBMITTED) return RELEASE_EVENT_STAGE.PROFILE
  const isTicketReady = transition === RELEASE_EVENT_VIEW_TRANSITION.TICKET_READY && hasTicket(entry)
  return isTicketReady ? RELEASE_EVENT_STAGE.TICKET : RELEASE_EVENT_STAGE.QUESTIONNAIRE
}

export const hasTicket = ({ ticketNo }: LaunchEventTicket) => Boolean(ticketNo)

// The answers to the questionnaire

/**
 * The selected options, by the id of the question. A question that allows several options has a list. Any other
 * question has one option, or an empty string if it isn't answered.
 */
export type AnswerState = Record<EventQuestion['id'], OptionId | OptionId[]>

export const allowsMultiple = ({ type }: EventQuestion) => type === 'multiple'

/** Converts the answers that the server has stored to an `AnswerState`. */
export function createAnswerState(questions: EventQuestion[] = [], storedAnswers: EventAnswer[] = []): AnswerState {
  const state: AnswerState = {}
  for (const question of questions) {
    const storedAnswer = storedAnswers.find(({ questionId }) => String(questionId) === String(question.id))
    const selectedOptions = toList(storedAnswer?.optionIds)
    state[question.id] = allowsMultiple(question) ? selectedOptions : (selectedOptions[0] ?? '')
  }
  return state
}

/** Returns the selected options as a list for every type of question. */
export function getSelectedOptions(question: EventQuestion, state: AnswerState): OptionId[] {
  const answer = state[question.id] ?? ''
  if (Array.isArray(answer)) return answer
  // An old draft may contain a single option for a question that now allows several. Such an answer doesn't count.
  if (answer === '' || allowsMultiple(question)) return []
  return [answer]
}

/** Converts the answers to the form in which the server expects them. */
export const buildAnswerPayload = (questions: EventQuestion[] = [], state: AnswerState = {}) =>
  questions.map((question) => ({ questionId: question.id, optionIds: getSelectedOptions(question, state) }))

/** Whether the same options are selected, in whatever order. */
export function hasSameAnswers(a: AnswerState, b: AnswerState, questions: EventQuestion[] = []): boolean {
  const serializeAnswer = (question: EventQuestion, state: AnswerState) =>
    getSelectedOptions(question, state).map(String).sort().join()
  return questions.every((question) => serializeAnswer(question, a) === serializeAnswer(question, b))
}

/** Returns the title of the first required question without an answer, or an empty string if there is none. */
export function validateRequiredAnswers(questions: EventQuestion[] = [], state: AnswerState = {}): string {
  const unansweredQuestion = questions.find(
    (question) => question.required && getSelectedOptions(question, state).length === 0,
  )
  return unansweredQuestion?.title ?? ''
}

// The profile

/** The name and the avatar that the ticket shows. */
export type Profile = Required<Pick<LaunchEventTicket, 'displayName' | 'avatarUrl'>>

/** Removes spaces at both ends, and replaces missing fields by empty ones. */
export const trimProfile = ({ displayName = '', avatarUrl = '' }: Partial<Profile>): Profile => ({
  displayName: displayName.trim(),
  avatarUrl: avatarUrl.trim(),
})

/** Whether the user already has a ticket, and it shows this profile. */
export function isReleaseEventProfileUnchanged(entry: LaunchEventTicket, profile: Partial<Profile>): boolean {
  if (!hasTicket(entry)) return false
  const ticketProfile = trimProfile(entry)
  const newProfile = trimProfile(profile)
  return ticketProfile.displayName === newProfile.displayName && ticketProfile.avatarUrl === newProfile.avatarUrl
}
