import { expect, test } from 'vitest'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { getQuizButton, isTicketMissing } from '@/pages/grow/lanternFestival/quizStatus'

/** What the page of the lantern quiz offers, depending on the time and on the user's answers. */

const NOW = Date.UTC(2026, 1, 1, 12)
const HOUR = 3600
const { WRONG_ANSWER, ALL_CORRECT } = QUIZ_STATUS
/** The server sends the milliseconds until the quiz opens. This quiz wasn't open yet when the page loaded. */
const OPENS_LATER = { startTime: 1 }

test.each([
  [53 * HOUR, '答题倒计时：2天'],
  [6 * HOUR - 1, '答题倒计时：5时'],
  [60, '答题倒计时：1分'],
  [59, '答题倒计时：59秒'],
])('%i seconds before the quiz opens, its button is disabled and reads %s', (secondsToStart, text) => {
  expect(getQuizButton(OPENS_LATER, NOW, secondsToStart)).toEqual({ text, isEnabled: false })
})

test.each([
  { title: 'the quiz has just opened', campaign: OPENS_LATER, button: { text: '去答题', isEnabled: true } },
  {
    title: 'the quiz is about to close',
    campaign: { endTime: NOW + 1, topicStatus: WRONG_ANSWER },
    button: { text: '去答题', isEnabled: true },
  },
  {
    title: 'the quiz has closed',
    campaign: { endTime: NOW, topicStatus: WRONG_ANSWER },
    button: { text: '答题已截止', isEnabled: false },
  },
  {
    title: 'the quiz has closed, and the user has answered everything correctly',
    campaign: { endTime: NOW, topicStatus: ALL_CORRECT },
    button: { text: '查看我的答题', isEnabled: true },
  },
])('the button when $title', ({ campaign, button }) => {
  expect(getQuizButton(campaign, NOW, 0)).toEqual(button)
})

/** `lotteryTime` is the number of milliseconds until the draw. */
const WITHOUT_TICKET = { topicStatus: ALL_CORRECT, lotteryTime: 1, answerTicket: {} }

test('a user who has answered everything correctly should have a ticket', () => {
  expect(isTicketMissing(WITHOUT_TICKET)).toBe(true)
})

test.each([
  { reason: 'an answer was wrong', changes: { topicStatus: WRONG_ANSWER } },
  { reason: 'the winners were already drawn', changes: { lotteryTime: 0 } },
  { reason: 'the server has sent nothing about tickets', changes: { answerTicket: undefined } },
  { reason: 'the user has a ticket', changes: { answerTicket: { answerTicketList: [{ code: '1' }] } } },
])('no ticket is missing if $reason', ({ changes }) => {
  expect(isTicketMissing({ ...WITHOUT_TICKET, ...changes })).toBe(false)
})
