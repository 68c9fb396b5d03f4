import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { ALBUM_ALLOWED, readQrCode, captureSavedPicture } from '../support/pictures.ts'
import { getTopPage, tapAnywhere } from '../support/pageActions.ts'

const path = '/pages/grow/shopWebView/ShopWebView'
const web = (page: Page) => page.frameLocator('iframe')
const tapInside = (page: Page, name: string) => web(page).getByRole('button', { name }).click()

test('the shop’s page knows the member, and sets title, share and picture', async ({ startApp, server, getToasts }) => {
  const link = `${server.url}/mall?from=banner`
  const page = await startApp({ path, user: 'main', localStorage: { shopLinkUrl: link, ...ALBUM_ALLOWED } })
  await expect(page.locator('iframe')).toHaveAttribute(
    'src',
    `${link}&stealthPhone=13800001000&countryCode=86&stealthUserId=1001`,
  )
  await expect(web(page).getByText('你好，小鹿妈妈')).toBeVisible()
  await tapAnywhere(page, '分享')
  await expect.poll(getToasts).toContain('此页面禁止分享')

  await tapInside(page, '开启分享')
  await tapInside(page, '本周精选')
  await expect(getTopPage(page)).toContainText('本周精选')
  await tapAnywhere(page, '分享')
  await expect(page.getByRole('dialog', { name: '微信 · 发送给朋友' })).toContainText('家庭好物馆 · 本周精选')
  await tapAnywhere(page, '确认分享')
  await expect
    .poll(() => server.requests.find((one) => one.path.endsWith('savePointLog'))?.fields)
    .toMatchObject({ platformId: '1', userId: '1001', pointType: '1', shareSources: '2' })

  const png = await captureSavedPicture(page, () => tapInside(page, '保存店铺码'))
  expect(await readQrCode(png)).toBe(`${server.url}/mall`)
  await expect.poll(getToasts).toContain('保存图片成功')

  await tapInside(page, '回到首页')
  await expect(page).toHaveURL(/index\/Index/)
  expect(await page.evaluate(() => localStorage.getItem('shopLinkUrl'))).toBeNull()
})

test('another site learns nothing, can be tried again, and alone is heard', async ({ startApp, server }) => {
  const link = `${server.url.replace('127.0.0.1', 'localhost')}/mall`
  const mend = server.overrideResponse('/mall', { dropRequest: true }, Infinity)
  const page = await startApp({ path, user: 'main', localStorage: { shopLinkUrl: link } })
  await expect(page.getByRole('alert')).toContainText('网页加载失败')
  mend()
  await tapAnywhere(page, '重新加载')
  await expect(web(page).getByText('欢迎光临')).toBeVisible()
  await expect(page.locator('iframe')).toHaveAttribute('src', link)
  await expect(getTopPage(page)).toContainText('家庭好物馆')

  // The frame moves on to another origin. Messages arrive in order: once the last is here, the others have been judged.
  const frame = page.mainFrame().childFrames()[0]
  await frame.goto(`${server.url}/mall`)
  const heard = page.evaluate(
    () => new Promise<void>((done) => addEventListener('message', ({ data }) => data === 'last' && done())),
  )
  await tapInside(page, '本周精选')
  await frame.evaluate(() => parent.postMessage('last', '*'))
  await heard
  await expect(getTopPage(page)).not.toContainText('本周精选')
})
