import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { albumAllowed, readQrCode, savedPicture } from '../support/pictures.ts'
import { onTop, press } from '../support/onScreen.ts'

const path = '/pages/grow/shopWebView/ShopWebView'
const web = (page: Page) => page.frameLocator('iframe')
const tapInside = (page: Page, name: string) => web(page).getByRole('button', { name }).click()

test('the shop’s page knows the member, and sets title, share and picture', async ({ start, server, toasts }) => {
  const link = `${server.url}/mall?from=banner`
  const page = await start({ path, user: 0, records: { shopLinkUrl: link, ...albumAllowed } })
  await expect(page.locator('iframe')).toHaveAttribute(
    'src',
    `${link}&stealthPhone=13800001000&countryCode=86&stealthUserId=1001`,
  )
  await expect(web(page).getByText('你好，小鹿妈妈')).toBeVisible()
  await press(page, '分享')
  await expect.poll(toasts).toContain('此页面禁止分享')

  await tapInside(page, '开启分享')
  await tapInside(page, '本周精选')
  await expect(onTop(page)).toContainText('本周精选')
  await press(page, '分享')
  await expect(page.getByRole('dialog', { name: '微信 · 发送给朋友' })).toContainText('家庭好物馆 · 本周精选')
  await press(page, '确认分享')
  await expect
    .poll(() => server.requests.find((one) => one.path.endsWith('savePointLog'))?.fields)
    .toMatchObject({ platformId: '1', userId: '1001', pointType: '1', shareSources: '2' })

  const png = await savedPicture(page, () => tapInside(page, '保存店铺码'))
  expect(await readQrCode(png)).toBe(`${server.url}/mall`)
  await expect.poll(toasts).toContain('保存图片成功')

  await tapInside(page, '回到首页')
  await expect(page).toHaveURL(/index\/Index/)
  expect(await page.evaluate(() => localStorage.getItem('shopLinkUrl'))).toBeNull()
})

test('another site learns nothing, can be tried again, and alone is heard', async ({ start, server }) => {
  const link = `${server.url.replace('127.0.0.1', 'localhost')}/mall`
  const mend = server.overrideResponse('/mall', { dropRequest: true }, Infinity)
  const page = await start({ path, user: 0, records: { shopLinkUrl: link } })
  await expect(page.getByRole('alert')).toContainText('网页加载失败')
  mend()
  await press(page, '重新加载')
  await expect(web(page).getByText('欢迎光临')).toBeVisible()
  await expect(page.locator('iframe')).toHaveAttribute('src', link)
  await expect(onTop(page)).toContainText('家庭好物馆')

  // The frame moves on to another origin. Messages arrive in order: once the last is here, the others have been judged.
  const frame = page.mainFrame().childFrames()[0]
  await frame.goto(`${server.url}/mall`)
  const heard = page.evaluate(
    () => new Promise<void>((done) => addEventListener('message', ({ data }) => data === 'last' && done())),
  )
  await tapInside(page, '本周精选')
  await frame.evaluate(() => parent.postMessage('last', '*'))
  await heard
  await expect(onTop(page)).not.toContainText('本周精选')
})
