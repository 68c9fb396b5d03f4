/** Personal plans: checking in from the list, and changing the settings. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'

// Most browser tests run on Android, these on iOS.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

const PLANS_PATH = '/pages/home/smallTarget/SmallTarget'

test("a double tap in the list of today's plans checks in once", async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: PLANS_PATH, user: 'main' })
  const checkInButton = getTopPage(page).getByRole('listitem').filter({ hasText: '早睡早起' }).getByRole('button')
  // Unlike with `dblclick`, the page can't react between the two taps.
  await checkInButton.evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await expect(checkInButton).toHaveText('已打卡')
  expect(getSentFields(server, 'submitPlan')).toHaveLength(1)
  expect(await getToasts()).toEqual(['打卡成功'])
})

test('the form for a plan stays closed until its settings have loaded, or defaults would overwrite them', async ({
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
  await expect(getButton(page, '周一'), 'the weekdays of an existing plan cannot be changed').toBeDisabled()
  await getTopPage(page).getByLabel('每天可多次打卡').click()
  await tap(page, '确定')
  // The user has already checked in today, and can now do so again.
  await expect(getButton(page, '再次打卡')).toBeVisible()
  await expectText(page, '00:00-24:00') // The hours of the plan, which are the same as before.
})
