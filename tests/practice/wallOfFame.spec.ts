/** The wall of fame, with the certificates and medals of the user. */

import { awardCertificate } from '../../server/database/circle/certificates.ts'
import { PROGRAMME_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { getArticle, tapContaining } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { FINISHED_PROGRAMME_PERIOD_ID } from './seedData.ts'

/** The size of the picture that the mock server sends. */
const CERTIFICATE_SIZE = { width: 800, height: 560 }

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('the user opens licenses, claims and saves a certificate, and looks at a medal', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const { userId } = getSeedUser(server.db, 'main')
  // Students who finish the class programme get a license (驾照). Its page needs the id of the period, which is the
  // activity that they have attended.
  const licenseFields = { activityName: '第16期', strategyId: PROGRAMME_STRATEGY_ID, deliveryMode: 'ZARVIC' }
  const licenseTitle = '第十六期的驾照'
  const titleWithoutPeriod = '没有期次的驾照'
  awardCertificate(server.db, userId, {
    ...licenseFields,
    title: licenseTitle,
    activityId: FINISHED_PROGRAMME_PERIOD_ID,
  })
  awardCertificate(server.db, userId, { ...licenseFields, title: titleWithoutPeriod })

  const page = await startApp({ user: 'main', localStorage: ALBUM_ALLOWED, path: '/pages/mine/mine' })
  const getCertificateButton = (title: string) => getArticle(page, title).getByRole('button')
  await tapContaining(page, '荣誉')

  await test.step('A license of the class programme has a page of its own', async () => {
    await getCertificateButton(licenseTitle).click()
    await expect(page).toHaveURL(new RegExp(`zarvic/license/Index\\?activityId=${FINISHED_PROGRAMME_PERIOD_ID}$`))
    await page.goBack()
  })

  await test.step('A license without a period shows a message', async () => {
    await getCertificateButton(titleWithoutPeriod).click()
    await expect.poll(getToasts).toContain('驾照期次信息不完整，请刷新后重试')
  })

  await test.step('A certificate is claimed with a tap, and can be saved and shared', async () => {
    const certificateButton = getCertificateButton('优秀学员')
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

  await test.step('A medal opens with its current level', async () => {
    await page.getByRole('tab', { name: '勋章' }).click()
    await tapContaining(page, /好学之星/)
    await expect(page.getByRole('heading', { name: '好学之星 Lv.2' })).toBeInViewport()
  })
})
