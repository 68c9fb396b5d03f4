import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, readLocalStorage, tapAnywhere } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readQrCode } from '../support/pictures.ts'

/** The web view shows the page `/mall` of the mock server. Its buttons send messages to the app. */

const path = '/pages/grow/shopWebView/ShopWebView'
const getWebPage = (page: Page) => page.frameLocator('iframe')
const tapInWebPage = (page: Page, name: string) => getWebPage(page).getByRole('button', { name }).click()

test('a page of the platform can identify the user, and use all messages', async ({ startApp, server, getToasts }) => {
  const url = `${server.url}/mall?from=banner`
  const page = await startApp({ path, user: 'main', localStorage: { shopLinkUrl: url, ...ALBUM_ALLOWED } })

  await test.step('the address contains the user', async () => {
    const userParams = 'stealthPhone=13800001000&countryCode=86&stealthUserId=1001'
    await expect(page.locator('iframe')).toHaveAttribute('src', `${url}&${userParams}`)
    await expect(getWebPage(page).getByText('你好，小鹿妈妈')).toBeVisible()
  })

  await test.step('the user can share the page only after it has sent what to share', async () => {
    await tapAnywhere(page, '分享')
    await expect.poll(getToasts).toContain('此页面禁止分享')
    await tapInWebPage(page, '开启分享')
    await tapInWebPage(page, '本周精选')
    await expectText(page, '本周精选')
    await tapAnywhere(page, '分享')
    await expect(page.getByRole('dialog', { name: '微信 · 发送给朋友' })).toContainText('家庭好物馆 · 本周精选')
    await tapAnywhere(page, '确认分享')
    await expect
      .poll(() => getSentFields(server, 'savePointLog')[0])
      .toMatchObject({ platformId: '1', userId: '1001', pointType: '1', shareSources: '2' })
  })

  await test.step('the page saves a picture to the album', async () => {
    const png = await captureSavedPicture(page, () => tapInWebPage(page, '保存店铺码'))
    expect(await readQrCode(png)).toBe(`${server.url}/mall`)
    await expect.poll(getToasts).toContain('保存图片成功')
  })

  await test.step('the page opens the home tab, and the app forgets the address', async () => {
    await tapInWebPage(page, '回到首页')
    await expect(page).toHaveURL(/index\/Index/)
    expect(await readLocalStorage(page, 'shopLinkUrl')).toBeNull()
  })
})

test('a page of another site learns nothing about the user, and loses its rights with its origin', async ({
  startApp,
  server,
}) => {
  const url = `${server.url.replace('127.0.0.1', 'localhost')}/mall`
  const endOutage = server.overrideResponse('/mall', { dropRequest: true }, Infinity)
  const page = await startApp({ path, user: 'main', localStorage: { shopLinkUrl: url } })

  await test.step('it can be loaded again after an error', async () => {
    await expect(page.getByRole('alert')).toContainText('网页加载失败')
    endOutage()
    await tapAnywhere(page, '重新加载')
    await expect(getWebPage(page).getByText('欢迎光临')).toBeVisible()
  })

  await test.step('its address does not contain the user, but it can set the title', async () => {
    await expect(page.locator('iframe')).toHaveAttribute('src', url)
    await expectText(page, '家庭好物馆')
  })

  await test.step('after it has moved on to another origin, the app ignores its messages', async () => {
    const frame = page.mainFrame().childFrames()[0]
    await frame.goto(`${server.url}/mall`)
    // Messages arrive in order. So when the last one is here, the app has handled the previous ones.
    const lastMessage = page.evaluate(
      () => new Promise<void>((resolve) => addEventListener('message', ({ data }) => data === 'last' && resolve())),
    )
    await tapInWebPage(page, '本周精选')
    await frame.evaluate(() => parent.postMessage('last', '*'))
    await lastMessage
    await expect(getTopPage(page)).not.toContainText('本周精选')
  })
})
