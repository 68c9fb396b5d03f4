/** The user opens a page 20 seconds before midnight, and submits its content after midnight. */

import { DAY, HOUR } from '../../server/core/time.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, tap, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

/** The phones of the tests are in China. */
const CHINA_OFFSET = 8 * HOUR
const tomorrow = Math.ceil((Date.now() + CHINA_OFFSET) / DAY) * DAY - CHINA_OFFSET
const today = tomorrow - DAY
const lastWeek = tomorrow - 7 * DAY

const FOODS_PATH = '/pages/dietPlan/selectFood/SelectFood'

test.beforeEach(async ({ page }) => {
  await page.clock.install()
  await page.clock.setSystemTime(tomorrow - 20_000)
})

test('foods belong to the new day', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/dietPlan/dietHome/DietHome', user: 'main' })
  await tap(page, '记录饮食')
  await tapContaining(page, '选择食物')
  await tapContaining(page, /^煮面条/)
  await tap(page, '确定')
  await page.clock.runFor(30_000)
  await tap(page, '完成')
  await expect(getButton(page, /^煮面条/)).toBeVisible()
  expect(getSentFields(server, 'selectFood')).toMatchObject([{ addTime: String(tomorrow) }])
})

test('foods for an earlier day still belong to that day', async ({ startApp, server }) => {
  const page = await startApp({ path: `${FOODS_PATH}?time=${lastWeek}`, user: 'main' })
  await tapContaining(page, /^煮面条/)
  await tap(page, '确定')
  await page.clock.runFor(30_000)
  await tap(page, '完成')
  await expect.poll(() => getSentFields(server, 'selectFood')).toMatchObject([{ addTime: String(lastWeek) }])
})

test('a dish belongs to the new day', async ({ startApp, server }) => {
  const page = await startApp({ path: `/pages/dietPlan/releaseFood/ReleaseFood?time=${today}`, user: 'main' })
  await getTopPage(page).getByRole('textbox').fill('蛋炒饭')
  await addPhotos(page, 1)
  await page.clock.runFor(30_000)
  await tap(page, '发布')
  await expect.poll(() => getSentFields(server, 'publishWorks')).toMatchObject([{ addTime: String(tomorrow) }])
})
