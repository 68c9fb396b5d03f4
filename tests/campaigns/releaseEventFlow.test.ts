/** The steps from the questionnaire to the entry ticket for a release event. */

import { describe, expect, test } from 'vitest'
import type { Query } from '@/navigation'
import {
  buildAnswerPayload,
  createAnswerState,
  isReleaseEventProfileUnchanged,
  normalizeReleaseEventOptions,
  RELEASE_EVENT_STAGE,
  RELEASE_EVENT_VIEW_TRANSITION,
  resolveReleaseEventViewStage,
  validateRequiredAnswers,
} from '@/pages/home/releaseEvent/flow'

const ENTRY_WITH_TICKET = { ticketNo: 3, displayName: '林', avatarUrl: 'a' }

// The rows must all give the same result. The id arrives as the text '12' and has to become the
// number 12, because `toEqual` tells the two apart.
test.each<Query>([
  { activityId: '12', share_code: 'abc' },
  { eventId: '12', shareCode: 'abc' },
  { activityId: '12', eventId: '3', shareCode: 'abc' }, // `activityId` takes precedence.
])('the link to the event can use two names for each parameter: %o', (query) => {
  expect(normalizeReleaseEventOptions(query)).toEqual({ eventId: 12, shareCode: 'abc' })
})

describe('the questionnaire', () => {
  const SINGLE_QUESTION = { id: 1, title: '甲', required: true }
  const MULTIPLE_QUESTION = { id: 2, title: '乙', required: true, type: 'multiple' }
  const OPTIONAL_QUESTION = { id: 3, title: '丙' }
  const QUESTIONS = [SINGLE_QUESTION, MULTIPLE_QUESTION, OPTIONAL_QUESTION]

  // An answer state contains the selected option by the id of the question: a list for the multiple-choice question 2,
  // and an empty string for a single-choice question without an answer.

  test('the questionnaire restores the stored answers, but only the first option for a single-choice question', () => {
    const storedAnswers = [
      { questionId: 1, optionIds: [0, 5] }, // 0 is a valid option.
      { questionId: 9, optionIds: [1] }, // There is no such question.
    ]
    // Question 1 keeps option 0 and loses 5, because it isn't a multiple-choice question. The
    // answer to the unknown question 9 is dropped, and questions 2 and 3 get their empty values
    // although nothing is stored for them.
    expect(createAnswerState(QUESTIONS, storedAnswers)).toEqual({ 1: 0, 2: [], 3: '' })
  })

  test('the questionnaire names the first required question without an answer', () => {
    // Option 0 is falsy but counts as an answer, so question 1 is passed over. The empty list of
    // question 2 is truthy but counts as missing.
    expect(validateRequiredAnswers(QUESTIONS, { 1: 0, 2: [], 3: '' })).toBe(MULTIPLE_QUESTION.title)
    expect(validateRequiredAnswers(QUESTIONS, { 1: 0, 2: [7, 8], 3: '' })).toBe('')
  })

  test('the questionnaire sends a list of options for each question', () => {
    // The single answer 0 is wrapped into a list, and the list of question 2 is passed on.
    // Question 3 keeps its entry even without an answer.
    expect(buildAnswerPayload(QUESTIONS, { 1: 0, 2: [7, 8], 3: '' })).toEqual([
      { questionId: 1, optionIds: [0] },
      { questionId: 2, optionIds: [7, 8] },
      { questionId: 3, optionIds: [] },
    ])
  })
})

describe('the ticket', () => {
  const { TICKET_READY } = RELEASE_EVENT_VIEW_TRANSITION

  // Users can change their answers before they see the ticket again.
  test('the ticket is not shown when the page opens', () => {
    // Without a transition as the second argument, even an entry with ticket number 3 leads to the
    // questionnaire.
    expect(resolveReleaseEventViewStage(ENTRY_WITH_TICKET)).toBe(RELEASE_EVENT_STAGE.QUESTIONNAIRE)
  })

  test('the ticket is shown after it was issued', () => {
    expect(resolveReleaseEventViewStage(ENTRY_WITH_TICKET, TICKET_READY)).toBe(RELEASE_EVENT_STAGE.TICKET)
  })

  test('a ticket without a number is not shown', () => {
    // The transition alone isn't enough either: the entry must have a `ticketNo`.
    expect(resolveReleaseEventViewStage({}, TICKET_READY)).toBe(RELEASE_EVENT_STAGE.QUESTIONNAIRE)
  })
})

describe('the profile', () => {
  test('a profile counts as unchanged if it only has additional spaces', () => {
    // The avatar stays the same, so the result depends only on whether the spaces around the name
    // are ignored.
    const newProfile = { ...ENTRY_WITH_TICKET, displayName: ' 林 ' }
    expect(isReleaseEventProfileUnchanged(ENTRY_WITH_TICKET, newProfile)).toBe(true)
  })

  test('a profile counts as changed if it has another avatar', () => {
    const newProfile = { ...ENTRY_WITH_TICKET, avatarUrl: 'b' }
    expect(isReleaseEventProfileUnchanged(ENTRY_WITH_TICKET, newProfile)).toBe(false)
  })

  // Name and avatar are the same on both sides, so the missing number alone decides. It is read
  // from the first argument: the number 3 in the second one doesn't help.
  test.each([undefined, ''])('a profile counts as changed if there is no ticket yet: the number is %o', (ticketNo) => {
    const entryWithoutTicket = { ...ENTRY_WITH_TICKET, ticketNo }
    expect(isReleaseEventProfileUnchanged(entryWithoutTicket, ENTRY_WITH_TICKET)).toBe(false)
  })
})
