import { createQrCodePng } from '../../server/core/pictures/qrCode.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getTopPage, tap, tapBack, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a user replaces a QR code that was rejected, while unsaved changes to the business card stay', async ({
  startApp,
  getToasts,
}) => {
  const TOO_MANY_BYTES = 2049 * 1024
  const page = await startApp({ path: '/pages/profile/mySetting/mySetting', user: 'videoSharer' })
  const pickPicture = (buttonName: string, content: Buffer) =>
    pickFiles(page, () => tapContaining(page, buttonName), createPhoto('code', content))

  await tapContaining(page, '个人名片')
  const phoneField = getTopPage(page).getByLabel('电话', { exact: true })
  await phoneField.fill('65-81234567')

  await test.step('a picture that is too large is not uploaded', async () => {
    await tapContaining(page, '未通过审核')
    await expect(page.getByRole('alert')).toHaveText('非常抱歉，您的二维码未通过审核')
    await pickPicture('重新上传', Buffer.alloc(TOO_MANY_BYTES))
    await tap(page, '确认上传')
    await expect.poll(getToasts).toContain('图片大小不能超过2M,请重新上传！')
  })

  await test.step('another picture is uploaded, and then reviewed', async () => {
    const previousSrc = await page.getByAltText('微信二维码').getAttribute('src')
    await pickPicture('选择图片', createQrCodePng('wechat'))
    await expect(page.getByAltText('微信二维码')).not.toHaveAttribute('src', previousSrc!)
    await tap(page, '确认上传')
    await expect(page.getByRole('button', { name: '审核中' })).toBeDisabled()
  })

  await test.step('the card still has the unsaved phone number, and can be saved', async () => {
    await tapBack(page)
    await expectText(page, '已上传，审核中')
    await expect(phoneField).toHaveValue('65-81234567')
    await tap(page, '确定')
    await expect.poll(getToasts).toContain('修改名片成功')
  })
})
