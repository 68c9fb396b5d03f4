import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, returnNextDay, tap, tapContaining } from '../support/pageActions.ts'
import { dragRulerLeft, swipeRulerToStart } from './ruler.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

const DIARY_PATH = '/pages/dietPlan/dietHome/DietHome'

test('the user weighs two foods, and the charts of the day include them', async ({ startApp }) => {
  test.slow()
  const page = await startApp({ path: DIARY_PATH, user: 'newUser' })
  const foodRows = getTopPage(page).getByRole('listitem')
  const weight = getTopPage(page).locator('.weight')
  const proteinRing = getTopPage(page).getByRole('figure', { name: '蛋白质' })
  await expect(proteinRing).toContainText('0%')
  await tap(page, '记录饮食')
  await tapContaining(page, '选择食物')

  await tap(page, /^米饭/)
  // The ruler starts at 100 g. Each tick is 10 px wide, and counts 10 g.
  await dragRulerLeft(page, 53)
  await expect(weight).toHaveText('150克')
  await tap(page, '收藏')
  await expect(getButton(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
  await tap(page, '确定')
  await getTopPage(page).getByRole('tab', { name: '收藏' }).click()
  await expect(foodRows).toHaveText([/米饭/])

  await getTopPage(page).getByRole('searchbox').fill('鸡蛋')
  await getTopPage(page).getByRole('searchbox').press('Enter')
  await expect(foodRows).toHaveText([/鸡蛋/])
  await tap(page, /^鸡蛋/)
  await swipeRulerToStart(page)
  await expect(weight).toHaveText('10克')
  await tap(page, '确定')
  await expect(getTopPage(page)).toContainText('2种食物 | 热量 187.9千卡') // 174 and 13.9 kcal.
  await tap(page, '完成')

  // The foods contain 3.9 g and 1.31 g of protein. The daily need is 60 g.
  await expect(proteinRing).toContainText('9%')
  await expect(getTopPage(page).getByRole('figure', { name: '膳食结构' })).toContainText('蛋白质: 11.')
  await expect(getButton(page, /^米饭/)).toContainText('热量174千卡｜碳水38.8克｜150克')
  const markedDay = getButton(page, /有记录/)
  await expect(markedDay).toHaveText('今')
})

test('the diary links to the dietary guidelines', async ({ startApp }) => {
  const page = await startApp({ path: DIARY_PATH, user: 'newUser' })
  await tap(page, /中国居民膳食指南/)
  await expect(page.frameLocator('iframe').getByText('食物多样')).toBeVisible()
})

test("yesterday's foods disappear in the morning, even if today's foods cannot be loaded", async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: DIARY_PATH, user: 'main' })
  const foods = getTopPage(page).locator('.food')
  await expect(foods).not.toHaveCount(0)
  server.overrideNextResponse('foodHomePageList', { status: 500 })
  await returnNextDay(page, server)
  await expect(foods).toHaveCount(0)
})
