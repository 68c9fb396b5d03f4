import type { Page } from '@playwright/test'
import { awardCertificate } from '../../server/database/circle/honors.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { albumAllowed, savedPicture, sizeOfPng } from '../support/pictures.ts'
import { onTop, tapWith } from '../support/onScreen.ts'

const buttonOf = (page: Page, title: string) =>
  onTop(page).getByRole('article').filter({ hasText: title }).getByRole('button')

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('from the mine tab to the wall: claim and save a certificate, look at a medal', async ({
  start,
  server,
  toasts,
}) => {
  test.slow()
  const { db } = server
  const lost = { title: '没有期次的驾照', activity: '旧数据', strategyId: 4, deliveryMode: 'ZARVIC' }
  awardCertificate(db, getSeedUser(db, 0).userId, lost)
  awardCertificate(db, getSeedUser(db, 0).userId, { ...lost, title: '第十六期的驾照', activityId: 403 })
  const page = await start({ user: 0, records: albumAllowed, path: '/pages/mine/mine' })
  await tapWith(page, '荣誉')

  await buttonOf(page, '第十六期的驾照').click()
  await expect(page).toHaveURL(/zarvic\/license\/Index\?activityId=403$/)
  await page.goBack()
  await buttonOf(page, lost.title).click()
  await expect.poll(toasts).toContain('驾照期次信息不完整，请刷新后重试')

  await expect(buttonOf(page, '优秀学员')).toHaveText('点击领取')
  await buttonOf(page, '优秀学员').click()
  const saved = await savedPicture(page, () => tapWith(page, '保存图片'))
  expect(sizeOfPng(saved)).toEqual({ width: 800, height: 560 })
  await tapWith(page, '分享')
  await expect(page.getByRole('dialog', { name: '分享到' })).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await expect(buttonOf(page, '优秀学员')).toHaveText('查看详情')

  await page.getByRole('tab', { name: '勋章' }).click()
  await tapWith(page, /好学之星/)
  await expect(page.getByRole('heading', { name: '好学之星 Lv.2' })).toBeInViewport()
})
