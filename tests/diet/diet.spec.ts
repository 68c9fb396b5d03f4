import type { Page } from '@playwright/test'
import { DAY, HOUR } from '../../server/core/time.ts'
import { getVisiblePosts } from '../../server/database/circle/posts.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { button, onTop, sent, sleepOver, tap, tapWith } from '../support/onScreen.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

/** Pulls the ruler to the left with the mouse, and rests before letting go. */
async function pullRuler(page: Page, px: number) {
  await onTop(page).getByRole('slider').hover()
  const { x, y, width, height } = (await onTop(page).getByRole('slider').boundingBox())!
  await page.mouse.down()
  await page.mouse.move(x + width / 2 - px, y + height / 2, { steps: 4 })
  await page.mouse.move(x + width / 2 - px, y + height / 2 + 2)
  await page.mouse.up()
}

/** A finger pushes the ruler to the right, past its beginning. */
async function swipeRulerBack(page: Page) {
  await onTop(page).getByRole('slider').hover()
  const { x, y } = (await onTop(page).getByRole('slider').boundingBox())!
  const screen = await page.context().newCDPSession(page)
  const at = (px: number) => [{ x: x + px, y: y + 20 }]
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(80) })
  for (const px of [130, 200, 280])
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(px) })
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('two foods are weighed, the rings follow, and a work is posted', async ({ start, server, toasts }) => {
  test.slow()
  const page = await start({ path: '/pages/dietPlan/dietHome/DietHome', user: 'plain' })
  const protein = onTop(page).getByRole('figure', { name: '蛋白质' })
  await expect(protein).toContainText('0%')

  await button(page, '记录饮食').click()
  await button(page, /选择食物/).click()
  await button(page, /^米饭/).click()
  await pullRuler(page, 53)
  await expect(onTop(page).locator('.weight')).toHaveText('150克')
  await button(page, '收藏').click()
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
  await button(page, '确定').click()
  await onTop(page).getByRole('tab', { name: '收藏' }).click()
  await expect(onTop(page).getByRole('listitem')).toHaveText([/米饭/])
  await onTop(page).getByRole('searchbox').fill('鸡蛋')
  await onTop(page).getByRole('searchbox').press('Enter')
  await expect(onTop(page).getByRole('listitem')).toHaveText([/鸡蛋/])
  await button(page, /^鸡蛋/).click()
  await swipeRulerBack(page)
  await expect(onTop(page).locator('.weight')).toHaveText('10克')
  await button(page, '确定').click()
  await expect(onTop(page)).toContainText('2种食物 | 热量 187.9千卡')
  await button(page, '完成').click()

  // 3.9 g and 1.31 g of the 60 g that a day needs.
  await expect(protein).toContainText('9%')
  await expect(onTop(page).getByRole('figure', { name: '膳食结构' })).toContainText('蛋白质: 11.')
  await expect(button(page, /^米饭/)).toContainText('热量174千卡｜碳水38.8克｜150克')
  await expect(button(page, /有记录/)).toHaveText('今')

  let uploads = 0
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/upload/oss')) uploads++
  })
  await button(page, '记录饮食').click()
  await button(page, /传作品/).click()
  await onTop(page).getByRole('textbox').fill('包治百病的蛋炒饭')
  await addPhotos(page, 2)
  await expect(button(page, '删除图片2')).toBeVisible()
  server.overrideResponse('getAliOssSignature', { status: 500 })
  await button(page, '发布').click()
  await expect.poll(toasts).toContain('上传失败')
  await button(page, '发布').click()
  await button(page, /包治百病/).click()
  await onTop(page).getByRole('textbox').fill('蛋炒饭\n很香')
  await button(page, '删除图片1').click()
  await addPhotos(page, 2)
  await expect(button(page, '删除图片3')).toBeVisible()
  await button(page, '发布').click()
  await button(page, '查看作品').click()
  await expect(onTop(page)).toContainText('蛋炒饭')
  const { forumId, content, images } = getVisiblePosts(server.db).at(-1)!
  expect([forumId, content, new Set(images).size, uploads]).toEqual([12, '蛋炒饭\r\n很香', 3, 4])

  await onTop(page).locator('.back').click()
  await button(page, /中国居民膳食指南/).click()
  await expect(page.frameLocator('iframe').getByText('食物多样')).toBeVisible()
})

test('what is typed but not searched for reaches no later page', async ({ start, server }) => {
  const page = await start({ path: '/pages/dietPlan/selectFood/SelectFood', user: 0 })
  await expect(button(page, /^米饭/)).toBeVisible()
  server.overrideResponse('getFoodList', {
    data: Array.from({ length: 30 }, (_, i) => ({ foodId: i + 1, foodName: `面${i}` })),
  })
  const box = onTop(page).getByRole('searchbox')
  await box.fill('面')
  await box.press('Enter')
  await box.fill('鱼')
  const next = page.waitForRequest((request) => request.postData()?.includes('currentPage=2') ?? false)
  await button(page, '面29').scrollIntoViewIfNeeded()
  expect((await next).postDataJSON()).toMatchObject({ foodName: '面', type: '1' })

  // The word holds only until a tab is tapped, also its own.
  await onTop(page).getByRole('tab', { name: '全部' }).click()
  await expect(button(page, /^米饭/)).toBeVisible()
  await expect(box).toHaveValue('')
})

test('what is begun before midnight and sent after it belongs to the new day, unless another was picked', async ({
  start,
  server,
  page,
}) => {
  // The phones of the tests are in China.
  const tomorrow = Math.ceil((Date.now() + 8 * HOUR) / DAY) * DAY - 8 * HOUR
  const lastWeek = tomorrow - 7 * DAY
  await page.clock.install()
  async function overnight(path: string, write: () => Promise<unknown>) {
    await page.clock.setSystemTime(tomorrow - 20_000)
    await start({ path, user: 0 })
    await write()
    await page.clock.runFor(30_000)
  }
  async function chooseFood() {
    await tapWith(page, /^煮面条/)
    await tap(page, '确定')
  }

  await overnight('/pages/dietPlan/dietHome/DietHome', async () => {
    await tap(page, '记录饮食')
    await tapWith(page, /选择食物/)
    await chooseFood()
  })
  await tap(page, '完成')
  await expect(button(page, /^煮面条/)).toBeVisible()
  await overnight(`/pages/dietPlan/selectFood/SelectFood?time=${lastWeek}`, chooseFood)
  await tap(page, '完成')
  await expect
    .poll(() => sent(server, 'selectFood').map(({ addTime }) => Number(addTime)))
    .toEqual([tomorrow, lastWeek])

  await overnight(`/pages/dietPlan/releaseFood/ReleaseFood?time=${tomorrow - DAY}`, async () => {
    await onTop(page).getByRole('textbox').fill('蛋炒饭')
    await addPhotos(page, 1)
  })
  await tap(page, '发布')
  await expect.poll(() => sent(server, 'publishWorks').map(({ addTime }) => Number(addTime))).toEqual([tomorrow])
})

test('yesterday’s foods don’t stand under today, also when the first call of the morning is lost', async ({
  start,
  server,
}) => {
  const page = await start({ path: '/pages/dietPlan/dietHome/DietHome', user: 0 })
  const foods = onTop(page).locator('.food')
  await expect(foods).not.toHaveCount(0)
  server.overrideResponse('foodHomePageList', { status: 500 })
  await sleepOver(page, server)
  await expect(foods).toHaveCount(0)
})
