/** Live rooms, which are web pages of another site inside the app. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import type { RunningMockServer } from '../../server/core/mockServer.ts'
import { getSmsCodes, getSeedUser, type User } from '../../server/core/users.ts'
import { getLiveAddresses } from '../../server/live/addresses.ts'
import { getOrderBindings } from '../../server/live/orderBindings.ts'
import { expect, test, WITHOUT_ANIMATIONS, type StartOptions } from '../support/app.ts'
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
  tapOnScreen,
  tapExternalLink,
  tapInPopup,
} from '../support/pageActions.ts'

const ROOM_PATH = '/pages/live/entry?liveId=9'

/** The first product that the room recommends. */
const ROOM_PRODUCT = '儿童软毛牙刷'

/** The user has ordered this earlier, without coming from a room, and hasn't paid for it. */
const PRODUCT_OF_OLDER_ORDER = '彩虹分格餐盘'

test.use(WITHOUT_ANIMATIONS)
test.describe.configure({ timeout: 90_000 }) // Most of these tests open two web apps: ours and that of the live rooms.

/** Returns the frame that contains the web page of the live room. */
const getRoom = (page: Page) => getTopPage(page).frameLocator('iframe')
const tapInRoom = (page: Page, name: string) => getRoom(page).getByRole('button', { name }).first().click()

/**
 * Takes the user's beans, with which they could pay the whole price in the shop. WeChat would not open then, and these
 * tests confirm or cancel the payment there.
 */
function removeBeans(db: Database) {
  getSeedUser(db, 'main').beans = 0
}

/** Opens the list of rooms on another site than the app, as in production, and enters the first room. */
async function enterRoomOnOtherSite(startApp: (options: StartOptions) => Promise<Page>, server: RunningMockServer) {
  // This is the same server, but the browser treats another host name as another site.
  const roomOrigin = server.url.replace('127.0.0.1', 'localhost')
  const addresses = getLiveAddresses(server.db)
  addresses.webAppUrl = `${roomOrigin}/live-web`
  const page = await startApp({ path: '/pages/live/entry?entryTarget=list', user: 'main' })
  await tapInRoom(page, '进入')
  await expectWelcome(page, getSeedUser(server.db, 'main'))
  return { page, roomOrigin }
}

/** Expects that a room is open, and knows who the user is. */
const expectWelcome = (page: Page, { nickName }: User) =>
  expect(getRoom(page).getByText(`${nickName}，欢迎来到直播间`)).toBeVisible({ timeout: 15_000 })

/** Chooses the first product in a room, up to the shop's page for the payment. */
async function orderProductInRoom(page: Page) {
  await tapInRoom(page, '去购买')
  await expect(getButton(page, /回到直播间/)).toBeVisible()
  await tap(page, '立即购买')
  await tapInPopup(page, '立即购买')
}

/** Opens the list of orders, and pays for the first unpaid one that contains the product. */
async function payFromOrderList(page: Page, product: string) {
  await openLink(page, '/pages/shoping/order/Order', product)
  await getArticle(page, product).getByRole('button', { name: '立即支付' }).first().click()
  await tapInPopup(page, '立即支付')
  await tapOnScreen(page, '确认支付')
}

const getLatestPayment = (server: RunningMockServer) => getSentFields(server, 'shopOrderPay').at(-1)

/** Logs in on the page that live rooms open for it. It has to be the top page. */
async function logInWithPhone(page: Page, { db }: RunningMockServer, phone: string) {
  const textFields = getTopPage(page).getByRole('textbox')
  await textFields.first().fill(phone)
  await tap(page, '获取验证码')
  const getSmsCode = () => getSmsCodes(db).get(phone)?.code
  await expect.poll(getSmsCode).toBeDefined()
  await textFields.last().fill(getSmsCode()!)
  await tap(page, '登录')
}

test('a room on another site knows the user, although no address contains the login token', async ({
  startApp,
  server,
}) => {
  const { page, roomOrigin } = await enterRoomOnOtherSite(startApp, server)
  await expect(getRoom(page).locator('video'), 'is playing').not.toHaveJSProperty('currentTime', 0)
  const roomUrl = await getTopPage(page).locator('iframe').getAttribute('src')
  const loginToken = await readLocalStorage(page, 'token')
  expect(roomUrl).toContain(roomOrigin)
  expect(roomUrl).not.toContain(loginToken)
  expect(page.url()).not.toContain(loginToken)
})

test('the user buys the handout of a room, and shares the room', async ({ startApp, server }) => {
  const { page } = await enterRoomOnOtherSite(startApp, server)
  const room = getRoom(page)
  await tapInRoom(page, '解锁讲义')
  await tapOnScreen(page, '取消支付')
  await expect(room.getByRole('status')).toHaveText('微信支付未完成')
  await tapInRoom(page, '解锁讲义')
  await tapOnScreen(page, '确认支付')
  await expect(room.getByText('已解锁')).toBeVisible()

  await tap(page, '分享')
  await tapOnScreen(page, '确认分享')
  await expect(room.getByRole('status')).toHaveText('已分享')
  expect(server.errors).toEqual([])
})

test("the user buys a product of the room in the app's shop, and returns to the room", async ({ startApp, server }) => {
  removeBeans(server.db)
  const { page } = await enterRoomOnOtherSite(startApp, server)
  await orderProductInRoom(page)
  await payInSheet(page, '立即支付')

  // After the payment, the room opens by itself. It has a button for the new order, which was reported to the live
  // service.
  await tapInRoom(page, '最近一单')
  expect(getOrderBindings(server.db)).toHaveLength(1)
  await expect(getTopPage(page)).toContainText(ROOM_PRODUCT)
  await tap(page, /回到直播间/)
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
  expect(server.errors).toEqual([])
})

test('an older order that is paid during a purchase from the room is not reported to the room', async ({
  startApp,
  server,
}) => {
  removeBeans(server.db)
  const page = await startApp({ path: ROOM_PATH, user: 'main' })
  await orderProductInRoom(page)
  await expect(getButton(page, '立即支付')).toBeVisible()
  await payFromOrderList(page, PRODUCT_OF_OLDER_ORDER)
  await expect(getTopPage(page)).toContainText('支付成功')
  expect(getLatestPayment(server)).not.toHaveProperty('liveId')
})

test('an order from the room is reported to the room, even if it is paid later', async ({ startApp, server }) => {
  removeBeans(server.db)
  const page = await startApp({ path: ROOM_PATH, user: 'main' })
  await orderProductInRoom(page)
  await payInSheet(page, '立即支付', '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  await payFromOrderList(page, ROOM_PRODUCT)
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
  expect(getLatestPayment(server)).toHaveProperty('liveId', '9')
})

test('a lesson that is playing pauses when a room opens', async ({ page, startApp }) => {
  await startLesson(page, startApp)
  await tapExternalLink(page, ROOM_PATH)
  await expect(getRoom(page).getByText('欢迎来到直播间')).toBeVisible()
  expect(await isLessonPlaying(page)).toBe(false)
})

test('a link without a room first asks for a login, and then opens a room', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/live/entry?shareCode=S1' })
  const customer = getSeedUser(server.db, 'customer')
  await logInWithPhone(page, server, customer.telephone)
  await expectWelcome(page, customer)
  // The app had to request a ticket, the "velmoraAuthCode", because only the response to that request says which room
  // opens.
  expect(page.url()).toContain('velmoraAuthCode')
  expect(await readLocalStorage(page, 'liveEntryState')).toMatchObject({ shareCode: 'S1' })
})
