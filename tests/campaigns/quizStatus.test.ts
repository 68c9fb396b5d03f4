/** What the page of the lantern quiz offers, depending on the time and on the user's answers. */

import { expect, test } from 'vitest'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { getQuizButton, hasUnclaimedTicket } from '@/pages/grow/lanternFestival/quizStatus'

/**
 * Months count from 0 here, so this is noon UTC on 1 February 2026. The tests pass it as an
 * argument, so their results don't depend on the real clock.
 */
const NOW = Date.UTC(2026, 1, 1, 12)
const SECONDS_PER_HOUR = 3600
const DAY_MS = 24 * SECONDS_PER_HOUR * 1000
const { WRONG_ANSWER, ALL_CORRECT } = QUIZ_STATUS
const NOT_ANSWERED_YET = { topicStatus: QUIZ_STATUS.NOT_ANSWERED, endTime: NOW + DAY_MS }

// The countdown names only its largest unit and rounds down: 53 hours are 2 days and 5 hours,
// which reads 2天, and one second less than 6 hours reads 5时. The last two rows stand on both sides
// of the change from minutes to seconds.
test.each([
  [53 * SECONDS_PER_HOUR, '答题倒计时：2天'],
  [6 * SECONDS_PER_HOUR - 1, '答题倒计时：5时'],
  [60, '答题倒计时：1分'],
  [59, '答题倒计时：59秒'],
])('%i seconds before the quiz opens, its button is disabled and reads %s', (secondsToStart, text) => {
  expect(getQuizButton(NOT_ANSWERED_YET, NOW, secondsToStart)).toEqual({ text, isEnabled: false })
})

// The end is exclusive: with `endTime` equal to `NOW` the quiz is closed, and with `endTime` 1 ms
// after `NOW` it is still open. After the end, a wrong answer disables the button, while
// `ALL_CORRECT` keeps it enabled.
test.each([
  {
    situation: 'the quiz has just opened',
    campaign: NOT_ANSWERED_YET,
    button: { text: '去答题', isEnabled: true },
  },
  {
    situation: 'the quiz is about to close, and the user has given a wrong answer',
    campaign: { endTime: NOW + 1, topicStatus: WRONG_ANSWER },
    button: { text: '去答题', isEnabled: true },
  },
  {
    situation: 'the quiz has closed, and the user has given a wrong answer',
    campaign: { endTime: NOW, topicStatus: WRONG_ANSWER },
    button: { text: '答题已截止', isEnabled: false },
  },
  {
    situation: 'the quiz has closed, and the user has answered everything correctly',
    campaign: { endTime: NOW, topicStatus: ALL_CORRECT },
    button: { text: '查看我的答题', isEnabled: true },
  },
])('when $situation, the button reads "$button.text"', ({ campaign, button }) => {
  const secondsToStart = 0
  expect(getQuizButton(campaign, NOW, secondsToStart)).toEqual(button)
})

/**
 * This user has earned a ticket, but hasn't received it. `lotteryTime` is the number of milliseconds until the draw.
 */
const UNCLAIMED_TICKET = { topicStatus: ALL_CORRECT, lotteryTime: 1, answerTicket: {} }

test('a user who has answered everything correctly, but has not received a ticket, can still claim it', () => {
  expect(hasUnclaimedTicket(UNCLAIMED_TICKET)).toBe(true)
})

// Each row spoils one condition of the claimable ticket, so each condition is needed by itself.
// The spread also copies a key whose value is `undefined`, so that row really replaces
// `answerTicket`.
test.each([
  { reason: 'an answer was wrong', changes: { topicStatus: WRONG_ANSWER } },
  { reason: 'the winners were already drawn', changes: { lotteryTime: 0 } },
  { reason: 'the server has sent nothing about tickets', changes: { answerTicket: undefined } },
  { reason: 'the user has received the ticket', changes: { answerTicket: { answerTicketList: [{ code: '1' }] } } },
])('there is no ticket to claim if $reason', ({ changes }) => {
  expect(hasUnclaimedTicket({ ...UNCLAIMED_TICKET, ...changes })).toBe(false)
})
