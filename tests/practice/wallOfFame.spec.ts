/** The wall of fame, with the certificates and medals of the user. */

import type { Page } from '@playwright/test'
import { awardCertificate } from '../../server/database/circle/certificates.ts'
import { PROGRAMME_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getArticle, tapContaining } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { FINISHED_PROGRAMME_PERIOD_ID } from './seedData.ts'

/**
 * The medal and license tests open this path directly, while the certificate test reaches the wall
 * through the mine tab.
 */
const WALL_OF_FAME_PAGE = '/pages/practicalUser/wallOfFame/WallOfFame'

/** The size of the picture that the mock server sends. */
const CERTIFICATE_SIZE = { width: 800, height: 560 }

test.use(WITHOUT_ANIMATIONS)

/** A certificate with this `deliveryMode` is a license (驾照). Students who finish the class programme get one. */
const LICENSE = { activityName: '第16期', strategyId: PROGRAMME_STRATEGY_ID, deliveryMode: 'ZARVIC' }

/**
 * Narrowing the search to the article with the title matters because every certificate has a
 * button, often with the same text. The result is a locator, which looks the button up again at
 * each use.
 */
const getCertificateButton = (page: Page, title: string) => getArticle(page, title).getByRole('button')

test('a license has a page of its own, for which it needs the activity', async ({ startApp, server, getToasts }) => {
  const { userId } = getSeedUser(server.db, 'main')
  const licenseTitle = '第十六期的驾照'
  const titleWithoutActivity = '没有期次的驾照'
  // The two licenses differ only in title and `activityId`, so a different outcome of the taps can
  // only come from the activity.
  awardCertificate(server.db, userId, { ...LICENSE, title: licenseTitle, activityId: FINISHED_PROGRAMME_PERIOD_ID })
  awardCertificate(server.db, userId, { ...LICENSE, title: titleWithoutActivity })
  const page = await startApp({ user: 'main', path: WALL_OF_FAME_PAGE })

  // The license without an activity goes first because its tap only shows a toast and leaves the
  // wall open. The other tap navigates away.
  await getCertificateButton(page, titleWithoutActivity).click()
  await expect.poll(getToasts).toContain('驾照期次信息不完整，请刷新后重试')
  await getCertificateButton(page, licenseTitle).click()
  // The `$` makes sure that the activity is the last parameter of the link, and the doubled
  // backslash keeps the question mark literal in the pattern.
  await expect(page).toHaveURL(new RegExp(`zarvic/license/Index\\?activityId=${FINISHED_PROGRAMME_PERIOD_ID}$`))
})

test('a certificate is claimed with a tap, and can be saved and shared', async ({ startApp }) => {
  const page = await startApp({ user: 'main', localStorage: ALBUM_ALLOWED, path: '/pages/mine/mine' })
  await tapContaining(page, '荣誉')
  const certificateButton = getCertificateButton(page, '优秀学员')
  // The label is checked before the tap because opening the certificate also claims it. The same
  // locator must read 查看详情 after the return, which shows that the wall has picked up the claim.
  await expect(certificateButton).toHaveText('点击领取')
  await certificateButton.click()
  const savedPicture = await captureSavedPicture(page, () => tapContaining(page, '保存图片'))
  expect(readPngSize(savedPicture)).toEqual(CERTIFICATE_SIZE)
  await tapContaining(page, '分享')
  await expect(page.getByRole('dialog', { name: '分享到' })).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await expect(certificateButton).toHaveText('查看详情')
})

test('a medal opens with its current level', async ({ startApp }) => {
  const page = await startApp({ user: 'main', path: WALL_OF_FAME_PAGE })
  await page.getByRole('tab', { name: '勋章' }).click()
  await tapContaining(page, /好学之星/)
  // A medal can have a slide for each level, so a heading that merely exists proves little. It has
  // to be in the viewport, which means that the page has moved to the slide of level 2.
  await expect(page.getByRole('heading', { name: '好学之星 Lv.2' })).toBeInViewport()
})
