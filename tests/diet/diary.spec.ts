import type { Page } from '@playwright/test'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, getTopPage, reopenAppNextDay, tap, tapContaining } from '../support/pageActions.ts'
import { dragRulerLeft, swipeRulerToStart } from './ruler.ts'

// Most browser tests run on Android, these on iOS.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

const DIARY_PATH = '/pages/dietPlan/dietHome/DietHome'

const getFoodRows = (page: Page) => getTopPage(page).getByRole('listitem')

async function searchFoods(page: Page, name: string) {
  const searchBox = getTopPage(page).getByRole('searchbox')
  await searchBox.fill(name)
  await searchBox.press('Enter')
  await expect(getFoodRows(page)).toHaveText([new RegExp(name)])
}

// Per 100 g, rice has 116 kcal and 2.6 g of protein, and eggs have 139 kcal and 13.1 g of protein.
test('the user weighs two foods, and the charts of the day include them', async ({ startApp }) => {
  test.slow() // The journey has many steps.
  const page = await startApp({ path: DIARY_PATH, user: 'newUser' })
  const proteinRing = getTopPage(page).getByRole('figure', { name: '蛋白质' })
  await expect(proteinRing).toContainText('0%')
  await tap(page, '记录饮食')
  await tapContaining(page, '选择食物')
  const weight = getTopPage(page).locator('.weight')

  await test.step('the user adds 150 g of rice', async () => {
    await tap(page, /^米饭/)
    // The ruler starts at 100 g. Each tick is 10 px wide and stands for 10 g. The ruler snaps to the nearest tick.
    await dragRulerLeft(page, 53)
    await expect(weight).toHaveText('150克')
    await tap(page, '确定')
  })

  await test.step('the user searches for eggs, and adds 10 g', async () => {
    await searchFoods(page, '鸡蛋')
    await tap(page, /^鸡蛋/)
    await swipeRulerToStart(page)
    await expect(weight, 'the smallest weight').toHaveText('10克')
    await tap(page, '确定')
  })

  await test.step('the user submits the cart', async () => {
    // The rice has 174 kcal, and the egg 13.9 kcal.
    await expect(getTopPage(page)).toContainText('2种食物 | 热量 187.9千卡')
    await tap(page, '完成')
  })

  await test.step('the diary shows the foods', async () => {
    // The rice contains 3.9 g of protein, and the egg 1.31 g. The daily need is 60 g.
    await expect(proteinRing).toContainText('9%')
    // Of the energy of all nutrients, 189 kcal, the protein provides 20.84 kcal.
    await expect(getTopPage(page).getByRole('figure', { name: '膳食结构' })).toContainText('蛋白质: 11.03%')
    await expect(getButton(page, /^米饭/)).toContainText('热量174千卡｜碳水38.8克｜150克')
    // The calendar marks only today.
    const dayWithFoods = getButton(page, /有记录/)
    await expect(dayWithFoods).toHaveText('今')
  })
})

test('a favorite food appears on the tab with the favorites, but a search covers all foods', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/dietPlan/selectFood/SelectFood', user: 'newUser' })
  await tap(page, /^米饭/)
  const favoriteButton = getButton(page, '收藏')
  await favoriteButton.click()
  await expect(favoriteButton).toHaveAttribute('aria-pressed', 'true')
  await tap(page, '确定')
  const favoritesTab = getTopPage(page).getByRole('tab', { name: '收藏' })
  await favoritesTab.click()
  await expect(getFoodRows(page)).toHaveText([/米饭/])

  await searchFoods(page, '鸡蛋')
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
  await reopenAppNextDay(page, server)
  await expect(foods).toHaveCount(0)
})
