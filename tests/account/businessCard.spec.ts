/*
 * Follows one user from the business card to the page of its QR code and back, with a phone number
 * typed but not saved. The steps share one page and depend on their order: the number entered
 * before the first step is what the last one looks for, and the upload in the second step changes
 * the status shown on the card. The refused picture is checked through the requests that the
 * server received, the saved card through its database.
 */
import { createQrCodePng } from '../../server/core/pictures/qrCode.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getBusinessCard } from '../../server/database/account/businessCards.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, tap, tapBack, tapContaining } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

/**
 * The power is calculated first, so this is 2 × 1,048,576 = 2,097,152 bytes. One byte more is
 * refused below.
 */
const MAX_PICTURE_BYTES = 2 * 1024 ** 2
const NEW_PHONE = '65-81234567'

test('a user replaces a rejected QR code without losing unsaved changes to their business card', async ({
  startApp,
  server,
  getToasts,
}) => {
  // In the seed data, the QR code of this user was rejected.
  const page = await startApp({ path: '/pages/profile/mySetting/mySetting', user: 'videoSharer' })
  const pickPicture = (buttonName: string, content: Buffer) =>
    pickFiles(page, () => tapContaining(page, buttonName), createPhoto('code', content))

  await tapContaining(page, '个人名片')
  // Without `exact`, longer labels that contain 电话 would match too. The locator searches anew at
  // each use, so it still finds the field after the user returns from the QR code page.
  const phoneField = getTopPage(page).getByLabel('电话', { exact: true })
  await phoneField.fill(NEW_PHONE)

  await test.step('a picture that is too large is not uploaded', async () => {
    await tapContaining(page, '未通过审核')
    await expect(page.getByRole('alert')).toHaveText('非常抱歉，您的二维码未通过审核')
    await pickPicture('重新上传', Buffer.alloc(MAX_PICTURE_BYTES + 1))
    await tap(page, '确认上传')
    await expect.poll(getToasts).toContain('图片大小不能超过2M,请重新上传！')
    // Read after the toast has appeared, when the app has already decided against the upload.
    // Checked earlier, the empty list would prove nothing.
    expect(getSentFields(server, 'uploadQRCode')).toEqual([])
  })

  await test.step('another picture is uploaded, and waits for its review', async () => {
    // A new `src` is the sign that the preview has changed. Without waiting for it, the test could
    // confirm while the earlier picture is still selected.
    const previousSrc = await page.getByAltText('微信二维码').getAttribute('src')
    await pickPicture('选择图片', createQrCodePng('wechat'))
    await expect(page.getByAltText('微信二维码')).not.toHaveAttribute('src', previousSrc!)
    await tap(page, '确认上传')
    await expect(page.getByRole('button', { name: '审核中' })).toBeDisabled()
  })

  await test.step('the card still has the unsaved phone number, and can be saved', async () => {
    await tapBack(page)
    await expectText(page, '已上传，审核中')
    await expect(phoneField).toHaveValue(NEW_PHONE)
    await tap(page, '确定')
    await expect.poll(getToasts).toContain('修改名片成功')
    const { userId } = getSeedUser(server.db, 'videoSharer')
    expect(getBusinessCard(server.db, userId).phone).toBe(NEW_PHONE)
  })
})
