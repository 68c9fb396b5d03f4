/** The buttons for messages and for scanning at the top of the home tab. */

import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { FEED_ENDPOINT, HOME_PATH } from './homeTab.ts'

const FEED_WITH_UNREAD_MESSAGES = { classifyPojoList: [], unreadMessageNumber: 120 }

test.beforeEach(({ server }) => removePopupPictures(server))

test('a user without a phone number cannot open the messages', async ({ startApp, server }) => {
  server.overrideNextResponse(FEED_ENDPOINT, { data: FEED_WITH_UNREAD_MESSAGES })
  const withoutPhoneNumber = { isBindTel: 0 }
  const page = await startApp({ path: HOME_PATH, user: 'main', localStorage: withoutPhoneNumber })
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
  await messages.click()
  await expect(page).toHaveURL(/MessageCenter/)

  // The next load fails. So the number can only disappear if the app itself has removed it.
  server.overrideNextResponse(FEED_ENDPOINT, { status: 500 })
  await page.goBack()
  await expect(messages).toHaveAccessibleName('消息')
})

/** Allows the camera in Android's prompt for permissions. In the browser, a dialog takes the place of this prompt. */
const allowInSystemPrompt = (page: Page) => page.getByRole('button', { name: '允许' }).click()

/** Replaces the camera permission that the browser reports to the app. */
const setCameraPermission = (page: Page, state: PermissionState) =>
  page.evaluate((value) => {
    navigator.permissions.query = async () => ({ state: value }) as PermissionStatus
  }, state)

test('the scanner opens if the app can use the camera', async ({ startApp }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  await setCameraPermission(page, 'granted')
  await page.getByRole('button', { name: '扫一扫' }).click()
  await allowInSystemPrompt(page)
  await expect(page).toHaveURL(/scanQRcode\/ScanQRcode/)
})

test('if the phone blocks the camera, the app says how to allow it', async ({ startApp }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  await setCameraPermission(page, 'denied')
  await page.getByRole('button', { name: '扫一扫' }).click()
  // The user agrees, but the camera is still blocked in the settings.
  await allowInSystemPrompt(page)
  await expect(page.getByText('无法访问相机')).toBeVisible()
  await expect(page.getByRole('button', { name: '前往系统设置' })).toBeVisible()
})
