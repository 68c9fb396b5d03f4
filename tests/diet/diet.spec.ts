/*
 * Runs journeys through the diet pages in a browser and checks both what the user sees and what
 * the app sends. The tests start the app at a path, act through the page helpers, and use the
 * server to replace responses or to read the sent fields and saved posts. The first test is one
 * long chain in which each stage builds on the diary and cart left by the stage before. The others
 * cover searching, midnight and a failed load in the morning.
 */
import type { Page } from '@playwright/test'
import { DAY, HOUR } from '../../server/core/time.ts'
import { getVisiblePosts } from '../../server/database/circle/posts.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, getSentFields, returnNextDay, tap, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

/** Pulls the ruler to the left with the mouse, and rests before letting go. */
async function pullRuler(page: Page, px: number) {
  // Hovering scrolls the slider into view and puts the mouse on its center, so the box is measured
  // afterwards and the drag starts there.
  await getTopPage(page).getByRole('slider').hover()
  const { x, y, width, height } = (await getTopPage(page).getByRole('slider').boundingBox())!
  await page.mouse.down()
  await page.mouse.move(x + width / 2 - px, y + height / 2, { steps: 4 })
  // Only y changes here, so the last move before the release has no sideways travel.
  await page.mouse.move(x + width / 2 - px, y + height / 2 + 2)
  await page.mouse.up()
}

/** A finger pushes the ruler to the right, past its beginning. */
async function swipeRulerBack(page: Page) {
  await getTopPage(page).getByRole('slider').hover()
  const { x, y } = (await getTopPage(page).getByRole('slider').boundingBox())!
  // Playwright's touchscreen can only tap, so the swipe is sent through the DevTools protocol,
  // which needs a Chromium browser.
  const screen = await page.context().newCDPSession(page)
  const at = (px: number) => [{ x: x + px, y: y + 20 }]
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(80) })
  // The finger goes from 80 to 280 px in growing steps of 50, 70 and 80 px, so it is still moving
  // when it lifts.
  for (const px of [130, 200, 280])
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(px) })
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('two foods are weighed, the rings follow, and a work is posted', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/dietPlan/dietHome/DietHome', user: 'newUser' })
  const protein = getTopPage(page).getByRole('figure', { name: '蛋白质' })
  await expect(protein).toContainText('0%')

  await getButton(page, '记录饮食').click()
  await getButton(page, /选择食物/).click()
  await getButton(page, /^米饭/).click()
  // At 10 px and 10 g per tick, 53 px are 5.3 ticks. The ruler snaps to 5, which takes it from 100
  // g to 150 g.
  await pullRuler(page, 53)
  await expect(getTopPage(page).locator('.weight')).toHaveText('150克')
  await getButton(page, '收藏').click()
  await expect(getButton(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
  await getButton(page, '确定').click()
  await getTopPage(page).getByRole('tab', { name: '收藏' }).click()
  await expect(getTopPage(page).getByRole('listitem')).toHaveText([/米饭/])
  await getTopPage(page).getByRole('searchbox').fill('鸡蛋')
  await getTopPage(page).getByRole('searchbox').press('Enter')
  // The favorites tab is still open and eggs are no favorite, so this also shows that a search
  // covers all foods.
  await expect(getTopPage(page).getByRole('listitem')).toHaveText([/鸡蛋/])
  await getButton(page, /^鸡蛋/).click()
  await swipeRulerBack(page)
  await expect(getTopPage(page).locator('.weight')).toHaveText('10克')
  await getButton(page, '确定').click()
  // Rice has 116 * 1.5 = 174 kcal and the egg 139 * 0.1 = 13.9 kcal.
  await expect(getTopPage(page)).toContainText('2种食物 | 热量 187.9千卡')
  await getButton(page, '完成').click()

  // 3.9 g and 1.31 g of the 60 g that a day needs.
  await expect(protein).toContainText('9%')
  await expect(getTopPage(page).getByRole('figure', { name: '膳食结构' })).toContainText('蛋白质: 11.')
  await expect(getButton(page, /^米饭/)).toContainText('热量174千卡｜碳水38.8克｜150克')
  await expect(getButton(page, /有记录/)).toHaveText('今')

  // The listener must be in place before the first attempt to publish, or the total checked at the
  // end would be too low.
  let uploads = 0
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/upload/oss')) uploads++
  })
  await getButton(page, '记录饮食').click()
  await getButton(page, /传作品/).click()
  await getTopPage(page).getByRole('textbox').fill('包治百病的蛋炒饭')
  await addPhotos(page, 2)
  await expect(getButton(page, '删除图片2')).toBeVisible()
  server.overrideResponse('getAliOssSignature', { status: 500 })
  await getButton(page, '发布').click()
  await expect.poll(getToasts).toContain('上传失败')
  await getButton(page, '发布').click()
  // The rejected text is shown as a button over the text field, which can't be filled until that
  // button is tapped.
  await getButton(page, /包治百病/).click()
  await getTopPage(page).getByRole('textbox').fill('蛋炒饭\n很香')
  await getButton(page, '删除图片1').click()
  await addPhotos(page, 2)
  await expect(getButton(page, '删除图片3')).toBeVisible()
  await getButton(page, '发布').click()
  await getButton(page, '查看作品').click()
  await expect(getTopPage(page)).toContainText('蛋炒饭')
  const { forumId, content, images } = getVisiblePosts(server.db).at(-1)!
  // The first attempt uploads nothing, as it gets no signature. The second uploads 2 photos before
  // the text is rejected. One is then deleted and 2 are added, so the last attempt uploads only
  // those 2: 4 uploads, 3 images. The set would shrink if a photo were posted twice.
  expect([forumId, content, new Set(images).size, uploads]).toEqual([12, '蛋炒饭\r\n很香', 3, 4])

  await getTopPage(page).locator('.back').click()
  await getButton(page, /中国居民膳食指南/).click()
  await expect(page.frameLocator('iframe').getByText('食物多样')).toBeVisible()
})

test('what is typed but not searched for reaches no later page', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/dietPlan/selectFood/SelectFood', user: 'main' })
  await expect(getButton(page, /^米饭/)).toBeVisible()
  server.overrideResponse('getFoodList', {
    data: Array.from({ length: 30 }, (_, i) => ({ foodId: i + 1, foodName: `面${i}` })),
  })
  const box = getTopPage(page).getByRole('searchbox')
  await box.fill('面')
  await box.press('Enter')
  // Without Enter, this word is only typed. The next page must still be requested with the word
  // searched for last.
  await box.fill('鱼')
  // The wait begins before the scrolling that triggers the request, which could otherwise be
  // missed.
  const next = page.waitForRequest((request) => request.postData()?.includes('currentPage=2') ?? false)
  await getButton(page, '面29').scrollIntoViewIfNeeded()
  expect((await next).postDataJSON()).toMatchObject({ foodName: '面', type: '1' })

  // The word holds only until a tab is tapped, also its own.
  await getTopPage(page).getByRole('tab', { name: '全部' }).click()
  await expect(getButton(page, /^米饭/)).toBeVisible()
  await expect(box).toHaveValue('')
})

test('what is begun before midnight and sent after it belongs to the new day, unless another was picked', async ({
  startApp,
  server,
  page,
}) => {
  // The phones of the tests are in China.
  const tomorrow = Math.ceil((Date.now() + 8 * HOUR) / DAY) * DAY - 8 * HOUR
  // `tomorrow` is the next midnight in China, as a UTC time: at 15:00 UTC it is 23:00 there, and
  // the result is 16:00 UTC. `lastWeek` is therefore the start of the day 6 days before today.
  const lastWeek = tomorrow - 7 * DAY
  await page.clock.install()
  // Sets the clock to 20 s before midnight, and moves it on by 30 s after `write`, so at least 10
  // s of the new day have passed. The caller submits only after that.
  async function overnight(path: string, write: () => Promise<unknown>) {
    await page.clock.setSystemTime(tomorrow - 20_000)
    await startApp({ path, user: 'main' })
    await write()
    await page.clock.runFor(30_000)
  }
  async function chooseFood() {
    await tapContaining(page, /^煮面条/)
    await tap(page, '确定')
  }

  await overnight('/pages/dietPlan/dietHome/DietHome', async () => {
    await tap(page, '记录饮食')
    await tapContaining(page, /选择食物/)
    await chooseFood()
  })
  await tap(page, '完成')
  await expect(getButton(page, /^煮面条/)).toBeVisible()
  await overnight(`/pages/dietPlan/selectFood/SelectFood?time=${lastWeek}`, chooseFood)
  await tap(page, '完成')
  // The sent fields add up over both submissions, in order: the cart without a picked day moves to
  // the new day, the other keeps its own.
  await expect
    .poll(() => getSentFields(server, 'selectFood').map(({ addTime }) => Number(addTime)))
    .toEqual([tomorrow, lastWeek])

  // The path names a day here too, but it is the current one, so the work moves on to the new day.
  await overnight(`/pages/dietPlan/releaseFood/ReleaseFood?time=${tomorrow - DAY}`, async () => {
    await getTopPage(page).getByRole('textbox').fill('蛋炒饭')
    await addPhotos(page, 1)
  })
  await tap(page, '发布')
  await expect
    .poll(() => getSentFields(server, 'publishWorks').map(({ addTime }) => Number(addTime)))
    .toEqual([tomorrow])
})

test('yesterday’s foods don’t stand under today, also when the first call of the morning is lost', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/dietPlan/dietHome/DietHome', user: 'main' })
  const foods = getTopPage(page).locator('.food')
  // Without this check, the count of 0 at the end could also pass on a diary that never showed
  // foods.
  await expect(foods).not.toHaveCount(0)
  // Set only after the first load, so that it hits the call of the next morning.
  server.overrideResponse('foodHomePageList', { status: 500 })
  await returnNextDay(page, server)
  await expect(foods).toHaveCount(0)
})
