/** The buttons for messages and for scanning at the top of the home tab. */

import { getHomePage } from '../../server/database/home/homePage.ts'
import { expect, test } from '../support/app.ts'

const HOME_PATH = '/pages/index/Index'
/** The endpoint that returns everything except the menu. */
const FEED_ENDPOINT = 'getStudentMainList'
const FEED_WITH_UNREAD_MESSAGES = { classifyPojoList: [], unreadMessageNumber: 120 }

// Otherwise a pop-up picture would cover the page.
test.beforeEach(({ server }) => {
  getHomePage(server.db).popups = []
})

test('messages can only be opened with a phone number', async ({ startApp, server }) => {
  server.overrideNextResponse(FEED_ENDPOINT, { data: FEED_WITH_UNREAD_MESSAGES })
  const page = await startApp({ path: HOME_PATH, user: 'main', localStorage: { isBindTel: 0 } })
  const messages = page.getByRole('button', { name: /^消息/ })
  await messages.click()
  await expect(page.getByText('请您绑定手机号')).toBeVisible()
  await expect(messages).toContainText('99+') // The messages are still unread.
})

test('the number of unread messages disappears when the user opens them', async ({ startApp, server }) => {
  server.overrideNextResponse(FEED_ENDPOINT, { data: FEED_WITH_UNREAD_MESSAGES })
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const messages = page.getByRole('button', { name: /^消息/ })
  await expect(messages).toContainText('99+')
  // This response has no sections, so there is nothing to scroll.
  await expect(page.getByText('回到顶部')).toHaveCount(0)
  await messages.click()
  await expect(page).toHaveURL(/MessageCenter/)

  // The server can't send a new number. So the old one would still be there if the app hadn't removed it.
  server.overrideNextResponse(FEED_ENDPOINT, { status: 500 })
  await page.goBack()
  await expect(messages).toHaveAccessibleName('消息')
})

test('the scanner opens if the app can use the camera, and otherwise says how to allow that', async ({ startApp }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const scanButton = page.getByRole('button', { name: '扫一扫' })
  const setCameraPermission = (state: PermissionState) =>
    page.evaluate((value) => {
      navigator.permissions.query = async () => ({ state: value }) as PermissionStatus
    }, state)

  await setCameraPermission('denied')
  await scanButton.click()
  // In the browser, a dialog takes the place of Android's prompt for permissions.
  await page.getByRole('button', { name: '允许' }).click()
  await expect(page.getByText('无法访问相机')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()

  await setCameraPermission('granted')
  await scanButton.click()
  await expect(page).toHaveURL(/scanQRcode\/ScanQRcode/)
})
