/**
 * The app shows web pages of the shop in an iframe. These tests embed the page `/mall` of the mock server. Its buttons
 * send messages to the app.
 */

import type { Frame, Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, readLocalStorage, tapOnScreen } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readQrCode } from '../support/pictures.ts'

const WEB_VIEW_PATH = '/pages/grow/shopWebView/ShopWebView'
const getEmbeddedPage = (page: Page) => page.frameLocator('iframe')
const tapInEmbeddedPage = (page: Page, name: string) => getEmbeddedPage(page).getByRole('button', { name }).click()

/**
 * Waits until the app has handled all messages that the frame has sent so far. Messages arrive in order, so this sends
 * another one, and waits for that.
 */
async function waitForMessages(page: Page, frame: Frame) {
  await page.evaluate(() => {
    addEventListener('message', ({ data }) => {
      if (data === 'last') document.body.dataset.hasLastMessage = 'true'
    })
  })
  await frame.evaluate(() => parent.postMessage('last', '*'))
  await page.locator('body[data-has-last-message]').waitFor({ state: 'attached' })
}

test.describe('on the same site as the app', () => {
  test('an embedded page receives the phone number and the id of the user', async ({ startApp, server }) => {
    const url = `${server.url}/mall?from=banner`
    const page = await startApp({ path: WEB_VIEW_PATH, user: 'main', localStorage: { shopLinkUrl: url } })
    const userParams = 'stealthPhone=13800001000&countryCode=86&stealthUserId=1001'
    await expect(page.locator('iframe')).toHaveAttribute('src', `${url}&${userParams}`)
    await expect(getEmbeddedPage(page).getByText('你好，小鹿妈妈')).toBeVisible()
  })

  test('an embedded page can set the title, and can be shared once it has sent what to share', async ({
    startApp,
    server,
    getToasts,
  }) => {
    const shopLinkUrl = `${server.url}/mall`
    const page = await startApp({ path: WEB_VIEW_PATH, user: 'main', localStorage: { shopLinkUrl } })
    await tapOnScreen(page, '分享')
    await expect.poll(getToasts).toContain('此页面禁止分享')
    await tapInEmbeddedPage(page, '开启分享') // Sends what to share.
    await tapInEmbeddedPage(page, '本周精选') // Sends a new title.
    await expectText(page, '本周精选')
    await tapOnScreen(page, '分享')
    await expect(page.getByRole('dialog', { name: '微信 · 发送给朋友' })).toContainText('家庭好物馆 · 本周精选')
    await tapOnScreen(page, '确认分享')
    // The user gets points. The last two codes say that these are for sharing.
    await expect
      .poll(() => getSentFields(server, 'savePointLog')[0])
      .toMatchObject({ platformId: '1', userId: '1001', pointType: '1', shareSources: '2' })
  })

  test('an embedded page can save a picture to the album, and open the home tab', async ({
    startApp,
    server,
    getToasts,
  }) => {
    const shopLinkUrl = `${server.url}/mall`
    const page = await startApp({
      path: WEB_VIEW_PATH,
      user: 'main',
      localStorage: { shopLinkUrl, ...ALBUM_ALLOWED },
    })
    const png = await captureSavedPicture(page, () => tapInEmbeddedPage(page, '保存店铺码'))
    expect(await readQrCode(png)).toBe(shopLinkUrl)
    await expect.poll(getToasts).toContain('保存图片成功')

    await tapInEmbeddedPage(page, '回到首页')
    await expect(page).toHaveURL(/index\/Index/)
    expect(await readLocalStorage(page, 'shopLinkUrl'), 'the app has forgotten the page').toBeNull()
  })
})

test('an embedded page of another site receives nothing about the user, and is ignored once its origin has changed', async ({
  startApp,
  server,
}) => {
  // This is the same server. But with another host name, it counts as another site.
  const url = `${server.url.replace('127.0.0.1', 'localhost')}/mall`
  // Until the test calls `endOutage`, no request for the page gets a response.
  const endOutage = server.overrideResponses('/mall', { dropRequest: true })
  const page = await startApp({ path: WEB_VIEW_PATH, user: 'main', localStorage: { shopLinkUrl: url } })

  await test.step('it can be loaded again after an error', async () => {
    await expect(page.getByRole('alert')).toContainText('网页加载失败')
    endOutage()
    await tapOnScreen(page, '重新加载')
    await expect(getEmbeddedPage(page).getByText('欢迎光临')).toBeVisible()
  })

  await test.step('its URL does not contain the user, but it can set the title', async () => {
    await expect(page.locator('iframe')).toHaveAttribute('src', url)
    await expectText(page, '家庭好物馆')
  })

  await test.step('after it has moved to another origin, the app ignores its messages', async () => {
    const [frame] = page.mainFrame().childFrames()
    // Even the platform's own origin is ignored here, because the app has opened another one.
    await frame.goto(`${server.url}/mall`)
    await tapInEmbeddedPage(page, '本周精选')
    await waitForMessages(page, frame)
    await expect(getTopPage(page)).not.toContainText('本周精选')
  })
})
