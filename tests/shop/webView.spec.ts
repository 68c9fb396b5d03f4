/**
 * The app shows web pages of the shop in an iframe. These tests embed the page `/mall` of the mock server. Its buttons
 * send messages to the app.
 */

import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, readLocalStorage, tapButtonAnywhere } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readQrCode } from '../support/pictures.ts'

const WEB_VIEW_PATH = '/pages/grow/shopWebView/ShopWebView'
const getEmbeddedPage = (page: Page) => page.frameLocator('iframe')
const tapInEmbeddedPage = (page: Page, name: string) => getEmbeddedPage(page).getByRole('button', { name }).click()

test('an embedded page of the platform gets the user, and can send all messages', async ({
  startApp,
  server,
  getToasts,
}) => {
  const url = `${server.url}/mall?from=banner`
  const page = await startApp({
    path: WEB_VIEW_PATH,
    user: 'main',
    localStorage: { shopLinkUrl: url, ...ALBUM_ALLOWED },
  })

  await test.step('its URL contains the user', async () => {
    const userParams = 'stealthPhone=13800001000&countryCode=86&stealthUserId=1001'
    await expect(page.locator('iframe')).toHaveAttribute('src', `${url}&${userParams}`)
    await expect(getEmbeddedPage(page).getByText('你好，小鹿妈妈')).toBeVisible()
  })

  await test.step('the user can share it once it has sent a title and a link', async () => {
    await tapButtonAnywhere(page, '分享')
    await expect.poll(getToasts).toContain('此页面禁止分享')
    await tapInEmbeddedPage(page, '开启分享')
    await tapInEmbeddedPage(page, '本周精选')
    await expectText(page, '本周精选')
    await tapButtonAnywhere(page, '分享')
    await expect(page.getByRole('dialog', { name: '微信 · 发送给朋友' })).toContainText('家庭好物馆 · 本周精选')
    await tapButtonAnywhere(page, '确认分享')
    // The user gets points for the share. The last two codes stand for that.
    await expect
      .poll(() => getSentFields(server, 'savePointLog')[0])
      .toMatchObject({ platformId: '1', userId: '1001', pointType: '1', shareSources: '2' })
  })

  await test.step('it saves a picture to the album', async () => {
    const png = await captureSavedPicture(page, () => tapInEmbeddedPage(page, '保存店铺码'))
    expect(await readQrCode(png)).toBe(`${server.url}/mall`)
    await expect.poll(getToasts).toContain('保存图片成功')
  })

  await test.step('it opens the home tab, and the app forgets its URL', async () => {
    await tapInEmbeddedPage(page, '回到首页')
    await expect(page).toHaveURL(/index\/Index/)
    expect(await readLocalStorage(page, 'shopLinkUrl')).toBeNull()
  })
})

test('an embedded page of another site does not get the user, and is ignored after it has changed its origin', async ({
  startApp,
  server,
}) => {
  // This is the same server. But with another host name, it counts as another site.
  const url = `${server.url.replace('127.0.0.1', 'localhost')}/mall`
  const endOutage = server.overrideNextResponse('/mall', { dropRequest: true }, Infinity)
  const page = await startApp({ path: WEB_VIEW_PATH, user: 'main', localStorage: { shopLinkUrl: url } })

  await test.step('it can be loaded again after an error', async () => {
    await expect(page.getByRole('alert')).toContainText('网页加载失败')
    endOutage()
    await tapButtonAnywhere(page, '重新加载')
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
    // Messages arrive in order. So when the last one is here, the app has handled the previous ones.
    const lastMessage = page.evaluate(
      () =>
        new Promise<void>((resolve) => {
          addEventListener('message', ({ data }) => {
            if (data === 'last') resolve()
          })
        }),
    )
    await tapInEmbeddedPage(page, '本周精选')
    await frame.evaluate(() => parent.postMessage('last', '*'))
    await lastMessage
    await expect(getTopPage(page)).not.toContainText('本周精选')
  })
})
