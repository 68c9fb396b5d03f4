/*
 * Checks the rules behind the campaign, quiz, web link, promotion, annual report and release event
 * pages, without rendering a page. The tests feed small tables of input to the functions and
 * compare plain results. Only the mocked `openPath` is shared: it records where a task leads, so
 * its calls must be cleared before each test. The test of the host's answer also replaces the
 * timers, which are restored afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { LANTERN, LOTTERY } from '@/features/campaigns/kinds'
import { getPrizeSections } from '@/features/campaigns/draws/prizes'
import { openTask, canOpenTask } from '@/features/campaigns/tasks'
import { openPath } from '@/navigation'
import { isTicketMissing, getQuizButton } from '@/pages/grow/lanternFestival/status'
import { getWebQuery, parseWebLink } from '@/pages/grow/webView/link'
import { getCounterDigits, getSlides } from '@/pages/home/annualReport/slides'
import * as flow from '@/pages/home/releaseEvent/flow'
import { buildPromotionPageUrl, getShareData } from '@/pages/meet/promotion/promotion'
import { getHostEnvironment } from '@/platform/host'

// Only `openPath` is replaced, and the rest of the module stays real. Vitest moves this call above
// the imports, so the task functions get the mock too.
vi.mock('@/navigation', async (actual) => ({ ...(await actual<object>()), openPath: vi.fn() }))
// Vitest runs the returned function after the test, so real timers come back even if an assertion
// fails.
beforeEach(() => {
  vi.mocked(openPath).mockClear()
  return () => vi.useRealTimers()
})

// An empty list of places means that the task can't be opened. Types 2 and 5 have a page of their
// own when the link is empty, type 8 has none, and types 1 and 11 ignore their link.
test.each([
  [1, '/pages/a', []],
  [2, '', ['/pages/home/dayClassList/dayClassList']],
  [3, '/pages/a', ['/pages/a']],
  [4, '/pages/a', ['share']],
  [5, '', ['/pages/index/Index']],
  [8, '', []],
  [10, '/pages/a', ['/pages/a']],
  [11, '/pages/a', []],
])('task %i with the link "%s" leads to %j', (taskType, jumpUrl, places) => {
  // Sharing is recorded by the same mock as the pages, so one list shows both which way was taken
  // and that nothing else was opened.
  openTask({ taskType, jumpUrl }, () => openPath('share'))
  expect(vi.mocked(openPath).mock.calls.flat()).toEqual(places)
  expect(canOpenTask({ taskType, jumpUrl })).toBe(places.length > 0)
})

test('the two campaigns show their winners a little differently', () => {
  // The position in the list becomes the `prizeId`. The sizes lie around the limits: 3 and 4 for
  // large avatars, 12 and 13 for the link to all winners.
  const winList = [3, 4, 13, 12, 2].map((count, prizeId) => ({ prizeId, memberList: Array(count).fill({}) }))
  const [lottery, lantern] = [LOTTERY, LANTERN].map((kind) => getPrizeSections({ winList }, kind))
  // At most 12 winners are shown, so the group of 13 is cut.
  expect(lottery.map(({ winners }) => winners.length)).toEqual([3, 4, 12, 12, 2])
  // The lottery links to all winners from 12 on, but the lantern campaign doesn't yet do so at 12,
  // only at 13.
  expect(lottery.map(({ linksToAllWinners }) => linksToAllWinners)).toEqual([false, false, true, true, false])
  expect(lantern.map(({ linksToAllWinners }) => linksToAllWinners)).toEqual([false, false, true, false, false])
  expect(lottery.map(({ hasLargeAvatars }) => hasLargeAvatars)).toEqual([true, false, false, false, true])
  expect(lantern[4].hasLargeAvatars).toBe(false)
})

const NOON = Date.UTC(2026, 1, 1, 12)
// Before the start, the seconds alone decide. A campaign with neither `endTime` nor `topicStatus`
// counts as open and not yet answered.
test.each([
  [{ startTime: 1 }, 53 * 3600, '答题倒计时：2天', false],
  [{ startTime: 1 }, 6 * 3600 - 1, '答题倒计时：5时', false],
  [{ startTime: 1 }, 60, '答题倒计时：1分', false],
  [{ startTime: 1 }, 59, '答题倒计时：59秒', false],
  [{ startTime: 1 }, 0, '去答题', true],
  [{ endTime: NOON + 1, topicStatus: 2 }, 0, '去答题', true],
  [{ endTime: NOON, topicStatus: 2 }, 0, '答题已截止', false],
  [{ endTime: NOON, topicStatus: 3 }, 0, '查看我的答题', true],
])('the quiz %j, %i s before its start, reads %s', (campaign, seconds, text, isEnabled) => {
  expect(getQuizButton(campaign, NOON, seconds)).toEqual({ text, isEnabled })
})

test.each([
  [{}, true],
  [{ topicStatus: 2 }, false],
  [{ lotteryTime: 0 }, false],
  [{ answerTicket: undefined }, false],
  [{ answerTicket: { answerTicketList: [{ code: '1' }] } }, false],
])('after all was right, and with %o, a ticket is owed: %s', (more, owed) => {
  expect(isTicketMissing({ topicStatus: 3, lotteryTime: 1, answerTicket: {}, ...more })).toBe(owed)
})

// With `isAudio` 'false', `/pages/a/B` moves below `/pages/home`, while a link that is already
// there keeps its path. The last row is moved as well, but stays off the main site and gets the
// login token.
test.each([
  ['/pages/a/B', 'true', '/pages/a/B', false, { activityId: '7', token: 'web' }],
  ['/pages/a/B', 'false', '/pages/home/a/B', true, { activityId: '7', token: 'web' }],
  ['/pages/home/live/Live', '', '/pages/home/live/Live', true, { id: '7', token: 'web' }],
  [
    '/pages/newDayActivity/NewDayActivity',
    'false',
    '/pages/home/newDayActivity/NewDayActivity',
    false,
    { activityId: '7', token: 'login' },
  ],
])('the link %s with isAudio "%s" loads %s', (linkUrl, isAudio, path, isOnMainSite, fields) => {
  const link = parseWebLink({ id: '7', type: '2', linkUrl, isAudio })
  // The shared path must end with the link as it came in, not with the rewritten path. The link
  // becomes part of a regular expression, so characters such as `?` in a new row would need
  // escaping.
  expect(link).toMatchObject({ path, isOnMainSite, sharePath: expect.stringMatching(`&linkUrl=${linkUrl}$`) })
  expect(getWebQuery(link, 'web', 'login')).toEqual({ ...fields, isApp: 1 })
})

test('the app’s own web view hears of a promotion only when it may be shared', () => {
  const told = (host: object, shareEnabled: number | string) => getShareData(host, 7, { shareEnabled }, 'https://a')
  expect(told({ plus: true }, '01')?.sharePath).toBe('/pages/meet/promotion/PromotionDetail?id=7')
  // The first host is refused because of the value 2, the second although the value is 1, because
  // it doesn't identify itself.
  expect([told({ plus: true }, 2), told({}, 1)]).toEqual([undefined, undefined])
  expect(buildPromotionPageUrl(7, 'https://a//')).toBe('https://a/pages/meet/promotion/PromotionDetail?id=7')
})

test.each([
  [799, { plus: true }],
  [801, {}],
])('a host that answers after %i ms counts as %j', async (ms, expected) => {
  // The fake timers must be in place before the request starts its own. `runAllTimers` then fires
  // the answer and the time limit in order of time, and the earlier one settles the result.
  vi.useFakeTimers()
  const asking = getHostEnvironment({ getEnv: (answer) => setTimeout(answer, ms, { plus: true }) })
  vi.runAllTimers()
  expect(await asking).toEqual(expected)
})

test('the report rounds up, and leaves out what a member lacks', () => {
  // 1441 minutes are one minute more than a day, so they round up to 2 days and 25 hours. The
  // registration date is built in local time, so the expected day doesn't depend on the time zone.
  const texts = getSlides({ learnTime: 1441, registerTime: new Date(2024, 2, 5).getTime() }).map(({ paragraphs }) =>
    paragraphs.flat(2).join(''),
  )
  expect(texts[0]).toContain('已经0年了！2024年3月5日，')
  expect(texts[1]).toContain('陪伴你2天')
  expect(texts[3]).toMatch(/25个小时.*篇健康科普$/)
  expect(texts[5]).toBe('')
  // Each strip has 11 entries plus its digit: 16 for the 5, and 11 for each 0. A strip ends on the
  // digit to show.
  expect(getCounterDigits(5000).map((strip) => strip.length)).toEqual([16, 11, 11, 11])
  expect(
    getCounterDigits(0)
      .map((strip) => strip.at(-1))
      .join(''),
  ).toBe('11723024')
})

test('stored answers come back, and only required questions hold the visitor', () => {
  const questions = [
    { id: 1, title: '甲', required: true },
    { id: 2, title: '乙', required: true, type: 'multiple' },
    { id: 3, title: '丙' },
  ]
  const state = flow.createAnswerState(questions, [
    { questionId: 1, optionIds: [0, 5] },
    { questionId: 9, optionIds: [1] },
  ])
  expect(state).toEqual({ 1: 0, 2: [], 3: '' })
  expect(flow.validateRequiredAnswers(questions, state)).toBe('乙')
  // Answering the one open required question is enough, although question 3 is still empty.
  state[2] = [7, 8]
  expect(flow.validateRequiredAnswers(questions, state)).toBe('')
  expect(flow.buildAnswerPayload(questions, state).map(({ optionIds }) => optionIds)).toEqual([[0], [7, 8], []])
})

test('a ticket is shown only with its number, and saved again only when it changed', () => {
  const entry = { ticketNo: 3, displayName: '林', avatarUrl: 'a' }
  const { resolveReleaseEventViewStage: stage, isReleaseEventProfileUnchanged: unchanged } = flow
  // Stage 0 is the questionnaire and 2 the ticket, which needs both the transition and a number.
  expect([stage(entry), stage(entry, 'ticket-ready'), stage({}, 'ticket-ready')]).toEqual([0, 2, 0])
  expect(unchanged(entry, { displayName: ' 林 ', avatarUrl: 'a' })).toBe(true)
  expect([unchanged(entry, { ...entry, avatarUrl: 'b' }), unchanged({ ...entry, ticketNo: undefined }, entry)]).toEqual(
    [false, false],
  )
  expect(flow.normalizeReleaseEventOptions({ activityId: '12', eventId: '3', share_code: 'abc' })).toEqual({
    eventId: 12,
    shareCode: 'abc',
  })
})
