/** The order of an exam ticket, for which the user has to fill in a long form and upload photos. */

import type { Page } from '@playwright/test'
import { EXAM_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButtonOnScreen, getSentFields, getTopPage, payInSheet, tapOnScreen } from '../support/pageActions.ts'
import { readQrCode } from '../support/pictures.ts'
import { paidOrderPage, signUpPage } from './routes.ts'

test.use(WITHOUT_ANIMATIONS)

// The labels of the buttons with which the user adds the photos. Each photo contains the label of its button as a QR
// code, by which the test recognizes the uploaded file.
const PORTRAIT_BUTTON = '上传一寸照片'
const ID_CARD_FRONT_BUTTON = '点击上传人像面'
const ID_CARD_BACK_BUTTON = '点击上传国徽面'
const DIPLOMA_BUTTON = '上传学历证明'

/** Adds a photo by the button with this label. */
async function addPhoto(page: Page, label: string) {
  await pickFiles(page, () => tapOnScreen(page, label), createPhoto(label))
  await expect(page.getByRole('img', { name: label })).toBeVisible()
}

/**
 * Returns what the user has entered in the organizer's own fields. The order contains them as JSON, in the order of the
 * form. `photoUrls` includes both sides of the id card, which are in one field as a JSON list.
 */
function readOrganizerFields(clientConfigs: string) {
  const fields = JSON.parse(clientConfigs) as Array<{ value: string | number }>
  const [sex, birthDate, portraitUrl, idCardUrls, diplomaUrl] = fields.map(({ value }) => value)
  const idCardSides = JSON.parse(String(idCardUrls)) as string[]
  return { sex, birthDate, photoUrls: [String(portraitUrl), ...idCardSides, String(diplomaUrl)] }
}

/** Returns the text of the QR code in an uploaded photo. */
async function readPhotoLabel(page: Page, url: string) {
  const response = await page.request.get(url)
  return readQrCode(await response.body())
}

test('an exam ticket is only ordered once the form is complete and all photos are uploaded', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: signUpPage(TRAINING_ID.EXAM), user: 'main' })
  async function tryToPay(expectedMessage: string) {
    await tapOnScreen(page, '立即支付')
    await expect.poll(getToasts).toContain(expectedMessage)
  }

  await test.step('choose an exam that the user has not taken', async () => {
    await tryToPay('考试项目不能为空')
    await expect(page.getByRole('checkbox', { name: '家庭健康指导师（初级）' })).toBeDisabled()
    await page.getByRole('checkbox', { name: '儿童营养指导师' }).check()
  })

  await test.step('enter the address for the certificate', async () => {
    await tryToPay('区域不能为空')
    await expect(page.getByRole('button', { name: '所在区域' })).toBeInViewport()
    await page.getByRole('button', { name: '所在区域' }).click()
    await tapOnScreen(page, '确定') // Confirms 北京, which is selected at first.
    await page.getByPlaceholder('详细地址').fill('青山路1号')
    await page.getByPlaceholder('请填写常用手机号').fill('13900000000')
  })

  await test.step('add the photos', async () => {
    await addPhoto(page, PORTRAIT_BUTTON)
    await addPhoto(page, ID_CARD_FRONT_BUTTON)
    await tryToPay('身份证不能为空') // The other side is missing.
    await expect(getButtonOnScreen(page, ID_CARD_BACK_BUTTON)).toBeInViewport()
    await addPhoto(page, ID_CARD_BACK_BUTTON)
    await addPhoto(page, DIPLOMA_BUTTON)
  })

  await test.step('place no order while photos cannot be uploaded', async () => {
    // Every upload fails until `restoreUploads` is called.
    const restoreUploads = server.overrideResponses('getAliOssSignature', { dropRequest: true })
    await tapOnScreen(page, '立即支付')
    await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
    await expect.poll(getToasts).toContain('上传失败')
    expect(getSentFields(server, 'trainingGenerateOrder')).toEqual([])
    await expect(page.getByRole('dialog')).toBeHidden()
    restoreUploads()
  })

  await test.step('pay', async () => {
    await payInSheet(page, '立即支付')
    await expect(getTopPage(page)).toContainText('支付成功')
  })

  await test.step('check that the order contains all entries and photos', async () => {
    const [order] = getSentFields(server, 'trainingGenerateOrder')
    expect(order).toMatchObject({
      ticketItemIds: String(EXAM_ID.NUTRITION),
      address: expect.stringMatching(/^北京.+青山路1号$/),
      idCard: expect.stringMatching(/^\d{17}.$/), // The server already knows this, so the form fills it in.
    })
    const { sex, birthDate, photoUrls } = readOrganizerFields(order.clientConfigs)
    // The app reads the sex and the birth date from the number of the id card.
    expect(sex).toBe(2) // Female.
    expect(birthDate).toBe('1980-01-18')
    const labels = await Promise.all(photoUrls.map((url) => readPhotoLabel(page, url)))
    expect(labels).toEqual([PORTRAIT_BUTTON, ID_CARD_FRONT_BUTTON, ID_CARD_BACK_BUTTON, DIPLOMA_BUTTON])
  })

  await test.step('find the exam on the page of the order', async () => {
    // Without the query, only the hash would change, and the browser wouldn't load the app again.
    await page.goto(`${server.url}/?reload#${paidOrderPage(TRAINING_ID.EXAM)}`)
    await expect(getTopPage(page)).toContainText('考试项目儿童营养指导师')
  })
})
