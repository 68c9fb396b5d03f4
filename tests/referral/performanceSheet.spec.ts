/** A company checks the commissions on its performance sheet, and then confirms the period or reports a mistake. */

import type { Page } from '@playwright/test'
import { getConfirmations, getActivityPeriodKey } from '../../server/database/referral/periods.ts'
import { CONFIRMATION_TYPE } from '../../src/apis/records/performanceSheets.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getTopPage, tapOnScreen, tapContaining } from '../support/pageActions.ts'
import { CONFIRM_BUTTON, INITIAL_ACTIVITY_ID, searchFor, selectOption } from './formActions.ts'

// Applies to each test in this file, because it stands at the top level and not inside a
// `describe`.
test.use(WITHOUT_ANIMATIONS)

/**
 * Returns a locator, which searches the page anew at each assertion. So the same helper can first
 * prove that the option is missing and later that it has appeared.
 */
const getCorrectOption = (page: Page) => page.getByRole('radio', { name: '确认无误' })

test('a company checks the deductions of a period, and reports that its figures are wrong', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Triples the timeout, because four steps run on one page. Their order matters: the report needs
  // the search to be cleared first, and the last step reads what the report has stored.
  test.slow()
  const page = await startApp({ path: '/pages/mine/mine', user: 'main' })
  await tapContaining(page, '实战班业绩')

  await test.step('the deductions contain the refunds', async () => {
    const payableCommission = page.getByRole('region', { name: '实发提成' })
    await payableCommission.getByRole('button', { name: /晨光文化/ }).click()
    // In the seed data, one ticket for 199 yuan was refunded. The commission for it was 20 percent.
    await expect(getTopPage(page)).toContainText(/扣减金额.*39\.80.*本期退款扣减.*¥-39\.80/)
    await page.goBack()
  })

  await test.step('the company cannot confirm the figures of a search result', async () => {
    await searchFor(page, '138')
    await tapContaining(page, CONFIRM_BUTTON)
    await expect(page.getByRole('dialog')).toContainText('清除搜索和筛选后')
    // The dialog does open, but it only asks to clear the filters. It offers no options, so a
    // partial sum can't be approved by mistake.
    await expect(getCorrectOption(page)).toHaveCount(0)
    await tapOnScreen(page, '取消')
    // Searching for an empty text brings back the whole period. Without it, the button would open
    // the same refusal again in the next step.
    await searchFor(page, '')
  })

  await test.step('the report requires a selected option and a remark', async () => {
    await tapContaining(page, CONFIRM_BUTTON)
    await expect(getCorrectOption(page)).toBeVisible()
    await tapOnScreen(page, '确定')
    await expect.poll(getToasts).toEqual(['确认信息不能为空'])

    await page.getByRole('radio', { name: '有问题' }).check()
    await tapOnScreen(page, '确定')
    // The list of toasts keeps growing, so each check repeats the earlier messages. This also
    // proves that no message has appeared twice.
    await expect.poll(getToasts).toEqual(['确认信息不能为空', '备注不能为空'])

    await page.getByLabel('备注').fill('少算了一位学员')
    await tapOnScreen(page, '确定')
    await expect(page.getByRole('button', { name: '已确认' })).toBeDisabled()
    expect(await getToasts()).toEqual(['确认信息不能为空', '备注不能为空', '操作成功'])
  })

  await test.step('the server has the report, and the buyers count as confirmed', async () => {
    const confirmation = getConfirmations(server.db).get(getActivityPeriodKey(INITIAL_ACTIVITY_ID))
    expect(confirmation).toMatchObject({ type: CONFIRMATION_TYPE.INCORRECT, remark: '少算了一位学员' })
    await expect(getTopPage(page)).not.toContainText('未确认')
  })
})

test('a company selects another class, and then another period', async ({ startApp, server, getToasts }) => {
  const page = await startApp({
    path: '/pages/profile/achievementSheet/AchievementSheet?type=company',
    user: 'main',
  })
  const confirmButton = page.getByRole('button', { name: CONFIRM_BUTTON })
  // Waits until the first class has loaded. Otherwise its own request for figures could still
  // arrive after the count below and look like a second one.
  await expect(confirmButton).toBeEnabled()

  await test.step('after another class is selected, the figures of its first activity are loaded once', async () => {
    const previousRequestCount = server.requests.length
    // The suffix fits the endpoints for the figures of a company and of an assistant.
    // `toMatchObject` compares the length of an array too, so a duplicate request fails the test.
    const getNewFigureRequests = () =>
      server.requests.slice(previousRequestCount).filter(({ path }) => path.endsWith('CountView'))
    await selectOption(page, /^班型/, 'Zarvic驾照实战班')
    // Right after the selection, the button may still be the enabled one of the previous class.
    // Waiting for a new request first keeps the next check from passing too early.
    await expect.poll(getNewFigureRequests).not.toHaveLength(0)
    await expect(confirmButton).toBeEnabled() // The button returns after the new figures have been loaded.
    // The selected class has the id 4, and its first activity 401.
    expect(getNewFigureRequests()).toMatchObject([
      { fields: { strategyId: '4', activiteId: '401', activiteType: '2', countType: '', salesUserId: '' } },
    ])
  })

  await test.step('a period with a negative commission needs no confirmation', async () => {
    await selectOption(page, /^期次/, '第20期')
    await tapContaining(page, CONFIRM_BUTTON)
    await expect.poll(getToasts).toContain('公户提成金额为负数时本期无需确认')
  })
})

test('the sheet opens if the server sends empty strings instead of empty lists', async ({ startApp, server }) => {
  // An empty string is not nullish, so a fallback with `??` would keep it, and calling `map` on it
  // would throw.
  server.overrideResponses('strategySearchTerm', { data: [{ strategyId: 1, strategyName: '新班型', activites: '' }] })
  server.overrideResponses('salesSearchTerm', { data: '' })
  const page = await startApp({ path: '/pages/profile/achievementSheet/AchievementSheet?type=company', user: 'main' })
  await expect(getTopPage(page)).toContainText(/新班型.*期次.*请选择.*助教.*全部/)
})
