import type { Page } from '@playwright/test'
import { getUsers, getSeedUser } from '../../server/core/users.ts'
import { getOrderBindings } from '../../server/live/orderBindings.ts'
import { getLiveService } from '../../server/live/service.ts'
import { expect, test } from '../support/app.ts'
import { captureLessonAudio, isLessonPlaying } from '../support/lessonAudio.ts'
import {
  getArticle,
  getButton,
  getSentFields,
  getTopPage,
  openLink,
  payInSheet,
  tap,
  tapAnywhere,
  tapInDialog,
} from '../support/pageActions.ts'

/** Live rooms, which are web pages of another site inside the app. */

const ROOM_PATH = '/pages/live/entry?liveId=9'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const getRoom = (page: Page) => getTopPage(page).frameLocator('iframe')
const tapInRoom = (page: Page, name: string) => getRoom(page).getByRole('button', { name }).first().click()

/** With beans, the user would pay less than the test expects. */
const removeBeans = (db: Parameters<typeof getSeedUser>[0]) => {
  getSeedUser(db, 'main').beans = 0
}

test('the user pays in a room, shares it, buys a product in the shop and returns', async ({ startApp, server }) => {
  test.slow()
  removeBeans(server.db)
  const otherOrigin = server.url.replace('127.0.0.1', 'localhost')
  getLiveService(server.db).domain = `${otherOrigin}/live-web`
  const page = await startApp({ path: '/pages/live/entry?entryTarget=list', user: 'main' })
  const room = getRoom(page)

  // The room knows the user, although its address doesn't contain the login token.
  await tapInRoom(page, '进入')
  await expect(room.getByText('小鹿妈妈，欢迎来到直播间')).toBeVisible()
  expect(await getTopPage(page).locator('iframe').getAttribute('src')).toContain(otherOrigin)
  await expect(room.locator('video')).not.toHaveJSProperty('currentTime', 0)
  const LOGIN_TOKEN = 'test-1001'
  expect(page.url()).not.toContain(LOGIN_TOKEN)

  // The room sells a handout itself.
  await tapInRoom(page, '解锁讲义')
  await tapAnywhere(page, '取消支付')
  await expect(room.getByRole('status')).toHaveText('微信支付未完成')
  await tapInRoom(page, '解锁讲义')
  await tapAnywhere(page, '确认支付')
  await expect(room.getByText('已解锁')).toBeVisible()

  await tap(page, '分享')
  await tapAnywhere(page, '确认分享')
  await expect(room.getByRole('status')).toHaveText('已分享')

  // The app's shop sells products, and leads back to the room.
  await tapInRoom(page, '去购买')
  await expect(getButton(page, /回到直播间/)).toBeVisible()
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  await payInSheet(page, '立即支付')

  await tapInRoom(page, '最近一单')
  expect(getOrderBindings(server.db)).toHaveLength(1)
  await expect(getTopPage(page)).toContainText('儿童软毛牙刷')
  await tap(page, /回到直播间/)
  await expect(room.getByText('已解锁')).toBeVisible()
  expect(server.errors).toEqual([])
})

test('only the order of a product from the room is reported to the room, even if it is paid later', async ({
  startApp,
  server,
}) => {
  test.slow()
  removeBeans(server.db)
  const page = await startApp({ path: ROOM_PATH, user: 'main' })
  const startPurchaseInRoom = async () => {
    await tapInRoom(page, '去购买')
    await tap(page, '立即购买')
    await tapInDialog(page, '立即购买')
  }
  const payFromOrderList = async (product: string) => {
    await openLink(page, '/pages/shoping/order/Order', product)
    await getArticle(page, product).getByRole('button', { name: '立即支付' }).first().click()
    await tapInDialog(page, '立即支付')
    await tapAnywhere(page, '确认支付')
  }
  const getLatestPayment = () => getSentFields(server, 'shopOrderPay').at(-1)

  // While a purchase from the room is open, the user pays for an older order.
  await startPurchaseInRoom()
  await expect(getButton(page, '立即支付')).toBeVisible()
  await payFromOrderList('彩虹分格餐盘')
  await expect(getTopPage(page)).toContainText('支付成功')
  expect(getLatestPayment()).not.toHaveProperty('traceId')

  // The user cancels the payment for a product from the room, and pays for it later.
  await tap(page, /回到直播间/)
  await startPurchaseInRoom()
  await payInSheet(page, '立即支付', '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  await payFromOrderList('儿童软毛牙刷')
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
  expect(getLatestPayment()).toMatchObject({ liveId: '9' })
})

test('a lesson that is playing pauses when a room opens', async ({ page, startApp }) => {
  await captureLessonAudio(page)
  await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  await page.evaluate((path) => window.phone!.launch!(`korvexvlmr://appParam${path}`), ROOM_PATH)
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
  expect(await isLessonPlaying(page)).toBe(false)
})

test('after the login, a link that names no room opens one with a ticket', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: '/pages/live/entry?shareCode=S1' })
  const textFields = getTopPage(page).getByRole('textbox')
  await textFields.first().fill(getSeedUser(server.db, 'customer').telephone)
  await tap(page, /获取验证码/)
  const getSmsCode = () => [...getUsers(server.db).smsCodes.values()][0]?.code
  await expect.poll(getSmsCode).toBeDefined()
  await textFields.last().fill(getSmsCode())
  await tap(page, /^(登录|确定|确认)$/)

  await expect(getRoom(page).getByText('暖暖，欢迎来到直播间')).toBeVisible({ timeout: 15_000 })
  expect(page.url()).toContain('velmoraAuthCode')
  expect(await page.evaluate(() => localStorage.getItem('liveEntryState'))).toContain('"shareCode":"S1"')
})
