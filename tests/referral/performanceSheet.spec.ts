import type { Page } from '@playwright/test'
import { getConfirmations, getActivityPeriodKey } from '../../server/database/referral/periods.ts'
import { CONFIRMATION_TYPE } from '../../src/apis/records/performanceSheets.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapAnywhere, tapContaining } from '../support/pageActions.ts'
import { selectOption } from './pageActions.ts'

/** A company looks at its performance sheet, and confirms a period. The sheet starts with the activity 301. */

const FIRST_ACTIVITY_ID = 301

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const openConfirmation = (page: Page) => tapContaining(page, /^确认（\d\d天/)
const getCorrectOption = (page: Page) => page.getByRole('radio', { name: '确认无误' })

async function searchFor(page: Page, text: string) {
  const searchBox = page.getByRole('searchbox')
  await searchBox.fill(text)
  await searchBox.press('Enter')
}

test('a company checks the deductions of a period, and reports that its figures are wrong', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: '/pages/mine/mine', user: 'main' })
  await tapContaining(page, '实战班业绩')

  await test.step('the deductions contain the refunds', async () => {
    const payableCommission = page.getByRole('region', { name: '实发提成' })
    await payableCommission.getByRole('button', { name: /晨光文化/ }).click()
    await expect(getTopPage(page)).toContainText(/扣减金额.*39\.80.*本期退款扣减.*¥-39\.80/)
    await page.goBack()
  })

  await test.step('the company can not confirm the figures of a search result', async () => {
    await searchFor(page, '138')
    await openConfirmation(page)
    await expect(page.getByRole('dialog')).toContainText('清除搜索和筛选后')
    await expect(getCorrectOption(page)).toHaveCount(0)
    await tapAnywhere(page, '取消')
    await searchFor(page, '')
  })

  await test.step('the report requires a selected option and a remark', async () => {
    await openConfirmation(page)
    await expect(getCorrectOption(page)).toBeVisible()
    await tapAnywhere(page, '确定')
    await page.getByRole('radio', { name: '有问题' }).check()
    await tapAnywhere(page, '确定')
    await page.getByLabel('备注').fill('少算了一位学员')
    await tapAnywhere(page, '确定')
    await expect(page.getByRole('button', { name: '已确认' })).toBeDisabled()
    expect(await getToasts()).toEqual(['确认信息不能为空', '备注不能为空', '操作成功'])
  })

  await test.step('the server has the report, and the buyers count as confirmed', async () => {
    const confirmation = getConfirmations(server.db).get(getActivityPeriodKey(FIRST_ACTIVITY_ID))
    expect(confirmation).toMatchObject({ type: CONFIRMATION_TYPE.INCORRECT, remark: '少算了一位学员' })
    await expect(getTopPage(page)).not.toContainText('未确认')
  })
})

test('the sheet shows the first activity of another class, where a negative commission needs no confirmation', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({
    path: '/pages/profile/achievementSheet/AchievementSheet?type=company',
    user: 'main',
  })
  await expect(page.getByRole('button', { name: /^确认（/ })).toBeEnabled()

  await test.step('the figures are loaded once for the new selection', async () => {
    const previousRequestCount = server.requests.length
    await selectOption(page, /^班型/, 'Zarvic驾照实战班')
    await expect(page.getByRole('button', { name: /^确认（/ })).toBeEnabled()
    const newRequests = server.requests.slice(previousRequestCount)
    expect(newRequests.filter(({ path }) => path.endsWith('CountView'))).toMatchObject([
      { fields: { strategyId: '4', activiteId: '401', activiteType: '2', countType: '', salesUserId: '' } },
    ])
  })

  await selectOption(page, /^期次/, '第20期')
  await tapContaining(page, /^确认（/)
  await expect.poll(getToasts).toContain('公户提成金额为负数时本期无需确认')
})
