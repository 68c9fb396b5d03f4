import { EXAM_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, getSentFields, getTopPage, payInSheet, tapAnywhere } from '../support/pageActions.ts'
import { readQrCode } from '../support/pictures.ts'
import { paidOrderPage, signUpPage } from './routes.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** In the order of the form. Each photo contains a QR code of its name, so the test can recognize the uploaded file. */
const PHOTO_NAMES = ['上传一寸照片', '点击上传人像面', '点击上传国徽面', '上传学历证明']
const [, , EMBLEM_SIDE_OF_ID_CARD] = PHOTO_NAMES

test('an exam ticket is only ordered once the form is complete and all photos are uploaded', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: signUpPage(TRAINING_ID.EXAM), user: 'main' })
  async function expectRejection(message: string) {
    await tapAnywhere(page, '立即支付')
    await expect.poll(getToasts).toContain(message)
  }

  await test.step('choose an exam that the user has not taken', async () => {
    await expectRejection('考试项目不能为空')
    await expect(page.getByRole('checkbox', { name: '家庭健康指导师（初级）' })).toBeDisabled()
    await page.getByRole('checkbox', { name: '儿童营养指导师' }).check()
  })

  await test.step('enter the address for the certificate', async () => {
    await expectRejection('区域不能为空')
    await expect(page.getByRole('button', { name: '所在区域' })).toBeInViewport()
    await page.getByRole('button', { name: '所在区域' }).click()
    await tapAnywhere(page, '确定')
    await page.getByPlaceholder('详细地址').fill('青山路1号')
    await page.getByPlaceholder('请填写常用手机号').fill('13900000000')
  })

  await test.step('add the photos', async () => {
    for (const name of PHOTO_NAMES) {
      if (name === EMBLEM_SIDE_OF_ID_CARD) {
        await expectRejection('身份证不能为空')
        await expect(getButtonAnywhere(page, name)).toBeInViewport()
      }
      await pickFiles(page, () => tapAnywhere(page, name), createPhoto(name))
      await expect(page.getByRole('img', { name })).toBeVisible()
    }
  })

  await test.step('place no order while the photos can not be uploaded', async () => {
    const restoreUploads = server.overrideResponse('getAliOssSignature', { dropRequest: true }, Infinity)
    await tapAnywhere(page, '立即支付')
    await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
    await expect.poll(getToasts).toContain('上传失败')
    expect(getSentFields(server, 'trainingGenerateOrder')).toEqual([])
    restoreUploads()
    await expect(page.getByRole('dialog')).toBeHidden()
  })

  await test.step('pay', async () => {
    await payInSheet(page, '立即支付')
    await expect(getTopPage(page)).toContainText('支付成功')
  })

  await test.step('send all entries and the uploaded photos', async () => {
    const [order] = getSentFields(server, 'trainingGenerateOrder')
    expect(order).toMatchObject({
      ticketItemIds: String(EXAM_ID.NUTRITION),
      address: expect.stringMatching(/^北京.+青山路1号$/),
      idCard: expect.stringMatching(/^\d{17}.$/),
    })
    const organizerFields = JSON.parse(order.clientConfigs) as Array<{ value: string }>
    const [sex, birthDate, portrait, idCardSides, diploma] = organizerFields.map(({ value }) => value)
    expect(sex).toBe(2)
    expect(birthDate).toBe('1980-01-18')
    const photoUrls: string[] = [portrait, ...JSON.parse(idCardSides), diploma]
    const uploadedNames = await Promise.all(
      photoUrls.map(async (url) => readQrCode(await (await page.request.get(url)).body())),
    )
    expect(uploadedNames).toEqual(PHOTO_NAMES)
  })

  await test.step('show the exam on the page of the order', async () => {
    await page.goto(`${server.url}/?reload#${paidOrderPage(TRAINING_ID.EXAM)}`)
    await expect(getTopPage(page)).toContainText('考试项目儿童营养指导师')
  })
})
