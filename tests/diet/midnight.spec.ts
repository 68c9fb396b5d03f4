/**
 * The user opens a page shortly before midnight, and submits its content after midnight. Content for the current day
 * then belongs to the new day. Content for an earlier day still belongs to that day.
 */

import type { Page } from '@playwright/test'
import { DAY, HOUR } from '../../server/core/time.ts'
import { getStartOfDayInChina } from '../../server/database/plans/days.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, tap, tapContaining } from '../support/pageActions.ts'

// Most browser tests run on Android, these on iOS.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

/** The phones of the tests are in China, 8 hours ahead of UTC. */
const CHINA_OFFSET = 8 * HOUR
const daysSince1970 = Math.floor((Date.now() + CHINA_OFFSET) / DAY)

/** Pages and requests identify a day by the time at which it begins. */
const today = getStartOfDayInChina(daysSince1970)
const tomorrow = today + DAY
const lastWeek = today - 7 * DAY

/** The clock of the page keeps running, so this is longer than the steps before midnight take. */
const SECONDS_BEFORE_MIDNIGHT = 20
const passMidnight = (page: Page) => page.clock.runFor((SECONDS_BEFORE_MIDNIGHT + 10) * 1000)

const NOODLES = /^煮面条/
async function addNoodlesToCart(page: Page) {
  await tapContaining(page, NOODLES)
  await tap(page, '确定') // confirms the suggested weight
}
const submitCart = (page: Page) => tap(page, '完成')

test.beforeEach(async ({ page }) => {
  await page.clock.install()
  await page.clock.setSystemTime(tomorrow - SECONDS_BEFORE_MIDNIGHT * 1000)
})

test('foods for the current day belong to the new day', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/dietPlan/dietHome/DietHome', user: 'main' })
  await tap(page, '记录饮食')
  await tapContaining(page, '选择食物')
  await addNoodlesToCart(page)
  await passMidnight(page)
  await submitCart(page)
  await expect(getButton(page, NOODLES)).toBeVisible()
  expect(getSentFields(server, 'selectFood')).toMatchObject([{ addTime: String(tomorrow) }])
})

test('foods for an earlier day still belong to that day', async ({ startApp, server }) => {
  const page = await startApp({ path: `/pages/dietPlan/selectFood/SelectFood?time=${lastWeek}`, user: 'main' })
  await addNoodlesToCart(page)
  await passMidnight(page)
  await submitCart(page)
  await expect.poll(() => getSentFields(server, 'selectFood')).toMatchObject([{ addTime: String(lastWeek) }])
})

test('a dish for the current day belongs to the new day', async ({ startApp, server }) => {
  const page = await startApp({ path: `/pages/dietPlan/releaseFood/ReleaseFood?time=${today}`, user: 'main' })
  await getTopPage(page).getByRole('textbox').fill('蛋炒饭')
  await addPhotos(page, 1)
  await passMidnight(page)
  await tap(page, '发布')
  await expect.poll(() => getSentFields(server, 'publishWorks')).toMatchObject([{ addTime: String(tomorrow) }])
})
