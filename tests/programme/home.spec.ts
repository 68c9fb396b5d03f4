/** The home page of a period, which shows what the student has to do today, and a map of all learning days. */

import { DAY, startOfDay } from '../../server/core/time.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, leaveAndReturn, reopenAppNextDay, tap } from '../support/pageActions.ts'
import { COURSE_MAP_PATH, HOME_PATH } from './pagePaths.ts'
import { ONBOARDING_FINISHED } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/**
 * Tests that need another page spread these options first and set `path` after them, because the
 * later value wins.
 */
const START_OPTIONS = { path: HOME_PATH, user: 'main', localStorage: ONBOARDING_FINISHED } as const

const WRONG_CLOCKS = [
  { clockError: 'a day slow', clockOffset: -DAY },
  { clockError: 'a day fast', clockOffset: DAY },
]
for (const { clockError, clockOffset } of WRONG_CLOCKS) {
  test(`today's lesson is open, and tonight's meeting is announced, if the phone's clock is ${clockError}`, async ({
    startApp,
    server,
    page,
  }) => {
    // The server's clock stands still at noon, so the meeting at 19:30 is always 7 hours and 30
    // minutes away. The phone's clock is set exactly 24 hours off. If the app used it, it would
    // take yesterday or tomorrow for today.
    const noon = startOfDay(server.db.now()) + DAY / 2
    server.db.now = () => noon
    // Set before the app starts, so that the app never sees the real time.
    await page.clock.setFixedTime(noon + clockOffset)
    await startApp(START_OPTIONS)
    // The meeting starts at 19:30.
    await expectText(page, '距开始 7小时30分')
    await tap(page, /^去学习：孩子撒谎了/)
    await expectText(page, '阅读到内容末尾后完成本节')
  })
}

test('the lessons of the day are shown even if the daily check-in fails', async ({ startApp, server, getToasts }) => {
  // Only the check-in fails. The app has to load the lessons regardless, and report the failure in
  // a single toast.
  server.overrideNextResponse('onlinePracticeSignIn', { status: 500 })
  const page = await startApp(START_OPTIONS)
  await expectText(page, '0/7 完成')
  await expect.poll(getToasts).toEqual(['今日签到未完成，再次进入时会重试'])
})

test('the next day is shown after midnight, even if the page first fails to load it', async ({ startApp, server }) => {
  const page = await startApp(START_OPTIONS)
  await expectText(page, '第8天 · ')
  // Has to be set before the app is reopened, because that is when the next day is first
  // requested. Returning to the page later loads it again, without a tap on the button.
  server.overrideNextResponse('/learning/overview', { status: 500 })
  await reopenAppNextDay(page, server)
  await expect(getButton(page, '重新加载')).toBeVisible()
  await leaveAndReturn(page)
  await expectText(page, '第9天 · ')
})

test('the course map opens at the current day', async ({ startApp }) => {
  const page = await startApp({ ...START_OPTIONS, path: COURSE_MAP_PATH })
  await expect(page.locator('[aria-current="date"]')).toBeInViewport()
})
