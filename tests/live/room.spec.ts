/** Live rooms, which are web pages of another site inside the app. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import type { RunningMockServer } from '../../server/core/mockServer.ts'
import { getUsers, getSeedUser } from '../../server/core/users.ts'
import { getOrderBindings } from '../../server/live/orderBindings.ts'
import { getLiveAddresses } from '../../server/live/service.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import { isLessonPlaying, startLesson } from '../support/lessonAudio.ts'
import {
  getArticle,
  getButton,
  getSentFields,
  getTopPage,
  openLink,
  payInSheet,
  readLocalStorage,
  tap,
  tapButtonAnywhere,
  tapExternalLink,
  tapInDialog,
} from '../support/pageActions.ts'

const ROOM_PATH = '/pages/live/entry?liveId=9'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** The web page of the live room, in its frame. */
const getRoom = (page: Page) => getTopPage(page).frameLocator('iframe')
const tapInRoom = (page: Page, name: string) => getRoom(page).getByRole('button', { name }).first().click()

/** Beans could pay the whole price. Then WeChat would not open, in which these tests confirm or cancel the payment. */
function removeBeans(db: Database) {
  getSeedUser(db, 'main').beans = 0
}

/** Opens the list of rooms on another site than the app, as in production, and enters the first room. */
async function enterRoomOnOtherSite(startApp: (options: StartOptions) => Promise<Page>, server: RunningMockServer) {
  // This is the same server, but the browser treats another host name as another site.
  const roomOrigin = server.url.replace('127.0.0.1', 'localhost')
  getLiveAddresses(server.db).webAppUrl = `${roomOrigin}/live-web`
  const page = await startApp({ path: '/pages/live/entry?entryTarget=list', user: 'main' })
  await tapInRoom(page, '进入')
  await expect(getRoom(page).getByText('小鹿妈妈，欢迎来到直播间')).toBeVisible()
  return { page, roomOrigin }
}

test('a room on another site knows the user, although no address contains the login token', async ({
  startApp,
  server,
}) => {
  const { page, roomOrigin } = await enterRoomOnOtherSite(startApp, server)
  await expect(getRoom(page).locator('video')).not.toHaveJSProperty('currentTime', 0)
  const roomUrl = await getTopPage(page).locator('iframe').getAttribute('src')
  const loginToken = await readLocalStorage(page, 'token')
  expect(roomUrl).toContain(roomOrigin)
  expect(roomUrl).not.toContain(loginToken)
  expect(page.url()).not.toContain(loginToken)
})

test('the user buys the handout of a room, and shares the room', async ({ startApp, server }) => {
  test.slow()
  const { page } = await enterRoomOnOtherSite(startApp, server)
  const room = getRoom(page)
  await tapInRoom(page, '解锁讲义')
  await tapButtonAnywhere(page, '取消支付')
  await expect(room.getByRole('status')).toHaveText('微信支付未完成')
  await tapInRoom(page, '解锁讲义')
  await tapButtonAnywhere(page, '确认支付')
  await expect(room.getByText('已解锁')).toBeVisible()

  await tap(page, '分享')
  await tapButtonAnywhere(page, '确认分享')
  await expect(room.getByRole('status')).toHaveText('已分享')
  expect(server.errors).toEqual([])
})

test("the user buys a product of the room in the app's shop, and returns to the room", async ({ startApp, server }) => {
  test.slow()
  removeBeans(server.db)
  const { page } = await enterRoomOnOtherSite(startApp, server)
  await tapInRoom(page, '去购买')
  await expect(getButton(page, /回到直播间/)).toBeVisible()
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  await payInSheet(page, '立即支付')

  // After the payment, the room opens by itself. It has a button for the new order, which was reported to the live
  // service.
  await tapInRoom(page, '最近一单')
  expect(getOrderBindings(server.db)).toHaveLength(1)
  await expect(getTopPage(page)).toContainText('儿童软毛牙刷')
  await tap(page, /回到直播间/)
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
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
    await tapButtonAnywhere(page, '确认支付')
  }
  const getLatestPayment = () => getSentFields(server, 'shopOrderPay').at(-1)

  // While a purchase from the room is open, the user pays for an older order.
  await startPurchaseInRoom()
  await expect(getButton(page, '立即支付')).toBeVisible()
  await payFromOrderList('彩虹分格餐盘')
  await expect(getTopPage(page)).toContainText('支付成功')
  expect(getLatestPayment()).not.toHaveProperty('liveId')

  // The user cancels the payment for a product from the room, and pays for it later.
  await tap(page, /回到直播间/)
  await startPurchaseInRoom()
  await payInSheet(page, '立即支付', '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  await payFromOrderList('儿童软毛牙刷')
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
  expect(getLatestPayment()).toHaveProperty('liveId', '9')
})

test('a lesson that is playing pauses when a room opens', async ({ page, startApp }) => {
  await startLesson(page, startApp)
  await tapExternalLink(page, ROOM_PATH)
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
  expect(await isLessonPlaying(page)).toBe(false)
})

test('a link without a room first asks for a login, and then opens a room', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: '/pages/live/entry?shareCode=S1' })
  await logInWithPhone(page, server, getSeedUser(server.db, 'customer').telephone)
  await expect(getRoom(page).getByText('暖暖，欢迎来到直播间')).toBeVisible({ timeout: 15_000 })
  // The app had to request a ticket, because only the response to that request says which room to open.
  expect(page.url()).toContain('velmoraAuthCode')
  expect(await readLocalStorage(page, 'liveEntryState')).toMatchObject({ shareCode: 'S1' })
})

/** Logs in on the page for phone numbers, which has to be the top page. */
async function logInWithPhone(page: Page, { db }: RunningMockServer, phone: string) {
  const textFields = getTopPage(page).getByRole('textbox')
  await textFields.first().fill(phone)
  await tap(page, '获取验证码')
  const getSmsCode = () => getUsers(db).smsCodes.get(phone)?.code
  await expect.poll(getSmsCode).toBeDefined()
  await textFields.last().fill(getSmsCode()!)
  await tap(page, '登录')
}
