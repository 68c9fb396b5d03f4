/*
 * Walks through the wall of fame in one long session: two licenses, then the claiming, saving and
 * sharing of a certificate, then a medal. The licenses are written to the server's database before
 * the app starts, so that the wall already has them when it opens. Each part returns to the wall
 * with `goBack`, and the next part relies on being there.
 */
import type { Page } from '@playwright/test'
import { awardCertificate } from '../../server/database/circle/honors.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { getTopPage, tapContaining } from '../support/pageActions.ts'

const buttonOf = (page: Page, title: string) =>
  getTopPage(page).getByRole('article').filter({ hasText: title }).getByRole('button')

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('from the mine tab to the wall: claim and save a certificate, look at a medal', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const { db } = server
  const lost = { title: '没有期次的驾照', activity: '旧数据', strategyId: 4, deliveryMode: 'ZARVIC' }
  // `lost` has no `activityId`. The second call spreads the same fields and adds 403, so the two
  // licenses differ only in title and activity.
  awardCertificate(db, getSeedUser(db, 'main').userId, lost)
  awardCertificate(db, getSeedUser(db, 'main').userId, { ...lost, title: '第十六期的驾照', activityId: 403 })
  const page = await startApp({ user: 'main', localStorage: ALBUM_ALLOWED, path: '/pages/mine/mine' })
  await tapContaining(page, '荣誉')

  await buttonOf(page, '第十六期的驾照').click()
  await expect(page).toHaveURL(/zarvic\/license\/Index\?activityId=403$/)
  await page.goBack()
  await buttonOf(page, lost.title).click()
  // Without an activity there is no address to open, so the tap must give a toast, and the page
  // stays on the wall for the next step.
  await expect.poll(getToasts).toContain('驾照期次信息不完整，请刷新后重试')

  await expect(buttonOf(page, '优秀学员')).toHaveText('点击领取')
  await buttonOf(page, '优秀学员').click()
  const saved = await captureSavedPicture(page, () => tapContaining(page, '保存图片'))
  expect(readPngSize(saved)).toEqual({ width: 800, height: 560 })
  await tapContaining(page, '分享')
  await expect(page.getByRole('dialog', { name: '分享到' })).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await expect(buttonOf(page, '优秀学员')).toHaveText('查看详情')

  await page.getByRole('tab', { name: '勋章' }).click()
  await tapContaining(page, /好学之星/)
  await expect(page.getByRole('heading', { name: '好学之星 Lv.2' })).toBeInViewport()
})
