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

  test('restores the stored answers, but only the first option for a single-choice question', () => {
    const storedAnswers = [
      { questionId: 1, optionIds: [0, 5] }, // 0 is a valid option.
      { questionId: 9, optionIds: [1] }, // There is no such question.
    ]
    expect(createAnswerState(QUESTIONS, storedAnswers)).toEqual({ 1: 0, 2: [], 3: '' })
  })

  test('requires an answer to each required question', () => {
    expect(validateRequiredAnswers(QUESTIONS, { 1: 0, 2: [], 3: '' })).toBe(MULTIPLE_QUESTION.title)
    expect(validateRequiredAnswers(QUESTIONS, { 1: 0, 2: [7, 8], 3: '' })).toBe('')
  })

  test('sends a list of options for each question', () => {
    expect(buildAnswerPayload(QUESTIONS, { 1: 0, 2: [7, 8], 3: '' })).toEqual([
      { questionId: 1, optionIds: [0] },
      { questionId: 2, optionIds: [7, 8] },
      { questionId: 3, optionIds: [] },
    ])
  })
})

describe('the ticket', () => {
  const { TICKET_READY } = RELEASE_EVENT_VIEW_TRANSITION
  const ENTRY = { ticketNo: 3, displayName: '林', avatarUrl: 'a' }

  // Users can change their answers before they see the ticket again.
  test('is not shown when the page opens', () => {
    expect(resolveReleaseEventViewStage(ENTRY)).toBe(RELEASE_EVENT_STAGE.QUESTIONNAIRE)
  })

  test('is shown after it was issued', () => {
    expect(resolveReleaseEventViewStage(ENTRY, TICKET_READY)).toBe(RELEASE_EVENT_STAGE.TICKET)
  })

  test('is not shown without a number', () => {
    expect(resolveReleaseEventViewStage({}, TICKET_READY)).toBe(RELEASE_EVENT_STAGE.QUESTIONNAIRE)
  })
})

describe('the profile', () => {
  const ENTRY = { ticketNo: 3, displayName: '林', avatarUrl: 'a' }

  test.each([
    {
      situation: 'it only has additional spaces',
      entry: ENTRY,
      newProfile: { ...ENTRY, displayName: ' 林 ' },
      isUnchanged: true,
    },
    { situation: 'it has another avatar', entry: ENTRY, newProfile: { ...ENTRY, avatarUrl: 'b' }, isUnchanged: false },
    {
      situation: 'there is no ticket yet',
      entry: { ...ENTRY, ticketNo: undefined },
      newProfile: ENTRY,
      isUnchanged: false,
    },
  ])('if $situation, the profile counts as unchanged: $isUnchanged', ({ entry, newProfile, isUnchanged }) => {
    expect(isReleaseEventProfileUnchanged(entry, newProfile)).toBe(isUnchanged)
  })
})
