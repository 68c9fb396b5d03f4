/** Personal plans: checking in from the list, and changing the settings. */

import { expect, test } from '../support/app.ts'
import { expectText, getButton, getTopPage, tap } from '../support/pageActions.ts'

// Most browser tests run on Android, these on iOS. Pages open without a transition.
test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

const PLANS_PATH = '/pages/home/smallTarget/SmallTarget'

test("a double tap in the list of today's plans checks in once", async ({ startApp, getToasts }) => {
  const page = await startApp({ path: PLANS_PATH, user: 'main' })
  const button = getTopPage(page).getByRole('listitem').filter({ hasText: '早睡早起' }).getByRole('button')
  await button.evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await expect(button).toHaveText('已打卡')
  expect(await getToasts()).toEqual(['打卡成功'])
})

test('a plan can only be edited after its settings were loaded, so that no defaults replace them', async ({
  startApp,
  server,
}) => {
  const PLAN_NAME = '每天八杯水'
  const page = await startApp({ path: `${PLANS_PATH}?pageType=2`, user: 'main' })
  await tap(page, PLAN_NAME)

  // The server sends this for a template of which the user has no plan.
  const RESPONSE_WITHOUT_SETTINGS = { data: { name: PLAN_NAME } }
  server.overrideNextResponse('getUserPlanInfo', RESPONSE_WITHOUT_SETTINGS)
  await tap(page, '编辑计划')
  await expect(getButton(page, '重新加载')).toBeVisible()
  await expect(getButton(page, '确定')).toHaveCount(0)

  await tap(page, '重新加载')
  await expect(getButton(page, '周一'), 'the weekdays of an existing plan can not be changed').toBeDisabled()
  await getTopPage(page).getByLabel('每天可多次打卡').click()
  await tap(page, '确定')
  await expect(getButton(page, '再次打卡')).toBeVisible()
  await expectText(page, '00:00-24:00') // The hours of the plan, which are the same as before.
})
