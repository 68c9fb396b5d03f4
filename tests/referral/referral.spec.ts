/*
 * Follows two users through the app in a browser and compares what they see with what the server
 * receives. In the first test, a company opens a deduction, reports a mistake in a period, and
 * then switches to another class and period. In the second, a team leader creates a poster, and
 * the test reads the code in the saved picture and opens its link. The steps of each test share
 * one page and build on each other, so their order matters. Both tests choose options through the
 * same picker helper.
 */
import type { Page } from '@playwright/test'
import { confirmations } from '../../server/database/referral/periods.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapAnywhere, tapContaining } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, readQrCode, captureSavedPicture } from '../support/pictures.ts'

// Emulates the system setting for reduced motion, so animations that respect it don't delay the
// taps.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

async function pick(page: Page, picker: RegExp, option: string) {
  await tapContaining(page, picker)
  const sheet = page.getByRole('dialog')
  await sheet.getByText(option).click()
  await tapAnywhere(page, '确定')
  // The next call looks for a dialog again. If this one were still closing, the locator could
  // match two dialogs and fail.
  await expect(sheet).toHaveCount(0)
}

test('a company opens a deduction and confirms; other periods cannot be confirmed', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: '/pages/mine/mine', user: 'main' })
  await tapContaining(page, '实战班业绩')
  await page
    .getByRole('region', { name: '实发提成' })
    .getByRole('button', { name: /晨光文化/ })
    .click()
  await expect(getTopPage(page)).toContainText(/扣减金额.*39\.80.*本期退款扣减.*¥-39\.80/)
  await page.goBack()

  const search = page.getByRole('searchbox')
  await search.fill('138')
  await search.press('Enter')
  await tapContaining(page, /^确认（\d\d天/)
  await expect(page.getByRole('dialog')).toContainText('清除搜索和筛选后')
  await expect(page.getByRole('radio', { name: '确认无误' })).toHaveCount(0)
  await tapAnywhere(page, '取消')
  await search.fill('')
  // Clearing the field is not enough; the empty search has to be submitted before the whole period
  // returns.
  await search.press('Enter')

  await tapContaining(page, /^确认（\d\d天/)
  await expect(page.getByRole('radio', { name: '确认无误' })).toBeVisible()
  // The first tap has no option selected and the second has no remark, so each is refused with its
  // own message. Only the third, after the remark, succeeds.
  await tapAnywhere(page, '确定')
  await page.getByRole('radio', { name: '有问题' }).check()
  await tapAnywhere(page, '确定')
  await page.getByLabel('备注').fill('少算了一位学员')
  await tapAnywhere(page, '确定')
  await expect(page.getByRole('button', { name: '已确认' })).toBeDisabled()
  expect(await getToasts()).toEqual(['确认信息不能为空', '备注不能为空', '操作成功'])
  expect(confirmations(server.db).get('class 301')).toMatchObject({ verdict: 3, remark: '少算了一位学员' })
  await expect(getTopPage(page)).not.toContainText('未确认')

  const before = server.requests.length
  await pick(page, /^班型/, 'Zarvic驾照实战班')
  // The button of the previous class now reads 已确认. A name that begins with 确认（ can therefore only
  // belong to the newly loaded period.
  await expect(page.getByRole('button', { name: /^确认（/ })).toBeEnabled()
  expect(server.requests.slice(before).filter(({ path }) => path.endsWith('CountView'))).toMatchObject([
    { fields: { strategyId: '4', activiteId: '401', activiteType: '2', countType: '', salesUserId: '' } },
  ])
  await pick(page, /^期次/, '第20期')
  await tapContaining(page, /^确认（/)
  await expect.poll(getToasts).toContain('公户提成金额为负数时本期无需确认')
})

test('a team poster fails once, then carries the column and the referrer in its code', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: '/pages/mine/mine', user: 'teamLeader', localStorage: ALBUM_ALLOWED })
  await tapContaining(page, '团队服务海报')
  await pick(page, /^专栏类型/, '名师专栏')
  await pick(page, /^专栏名称/, '好视力')
  await tapContaining(page, '点击选择推荐人')
  const search = page.getByRole('searchbox')
  // No user matches 999, so the search shows its empty state first. The next search replaces it
  // with a result.
  await search.fill('999')
  await search.press('Enter')
  await expect(getTopPage(page)).toContainText('暂无该用户哦～')
  await search.fill('1007')
  await search.press('Enter')
  await page.getByRole('radio', { name: /林老师/ }).check()
  await tapAnywhere(page, '确认')
  await expect(getTopPage(page)).toContainText('清除')

  // The override is used up by one request. So the second tap gets a regular poster, although the
  // test never resets anything.
  server.overrideResponse('teamInvitePoster', {
    data: { sourcePicture: `${server.url}/invitations/gone`, qrCode: '/static/icon/qr-code.png' },
  })
  await tapAnywhere(page, '生成海报')
  await expect.poll(getToasts).toContain('生成海报失败，请刷新重试')
  await tapAnywhere(page, '生成海报')
  // The tap is passed as a callback, so the helper itself triggers the save whose picture it
  // captures.
  const link = (await readQrCode(await captureSavedPicture(page, () => tapAnywhere(page, '保存到相册'))))!
  // The link identifies the referrer by `recommendId` 1008, not by the 1007 that was typed into
  // the search.
  expect(link).toContain('ColumnPurchase?type=3&columnId=22&teacherId=105&promoteId=1002&recommendId=1008')
  await page.goto(link)
  await expect(getTopPage(page)).toContainText('88')
})
