/** Tests how users register for an exam, and pay for it. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { getCandidate } from '../../server/database/exams/candidates.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import {
  getButtonOnScreen,
  getSentFields,
  getTopPage,
  payInSheet,
  readLocalStorage,
  tapOnScreen,
  tapBack,
} from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

test.use(WITHOUT_ANIMATIONS)

const EXAM_PAGE = profilePage('examRegistration/practicalClass/index')
const ONLINE_EXAM_PATH = `${EXAM_PAGE}?id=1`
const PHOTO_LABELS = ['上传一寸照片', '点击上传人像面', '点击上传国徽面']

/** These fields are sent as a list. */
const LISTED_FIELDS = ['民族', '籍贯', '学历', '毕业学校', '学习专业', '职务职称', '邮政编码']
const EMPLOYER_FIELD = '工作单位'
const TEXT_FIELDS = [...LISTED_FIELDS, EMPLOYER_FIELD, '详细地址']

const openRegistration = (page: Page) => tapOnScreen(page, '立即报名')
const submitForm = (page: Page) => tapOnScreen(page, '立即支付')
const openPaySheetOfOrder = (page: Page) => tapOnScreen(page, '去支付')

// These buttons belong to the mock of the payment app.
const confirmInPaymentApp = (page: Page) => tapOnScreen(page, '确认支付')
const cancelInPaymentApp = (page: Page) => tapOnScreen(page, '取消支付')

const getPaySheet = (page: Page) => page.getByRole('dialog', { name: '确认支付' })

/** Chooses a payment method and submits the pay sheet. Then the payment app or the page for bank cards opens. */
async function submitPaySheet(page: Page, method: '支付宝' | '快捷支付') {
  await getPaySheet(page).getByRole('radio', { name: method }).check()
  await getPaySheet(page).getByRole('button', { name: '立即支付' }).click()
}

/** Submits the form, and accepts the agreement. Then the pay sheet opens. */
async function agreeAndOpenPaySheet(page: Page) {
  await submitForm(page)
  // The button is disabled for the first five seconds.
  await getButtonOnScreen(page, '我已阅读并同意').click({ timeout: 20_000 })
}

async function closeGroupQrCode(page: Page) {
  await page.getByRole('dialog', { name: '考试群二维码' }).getByRole('button', { name: '关闭' }).click()
}

async function fillTexts(page: Page) {
  for (const label of TEXT_FIELDS) await page.getByRole('textbox', { name: label }).fill(`某${label}`)
  await page.getByRole('button', { name: '所在区域' }).click()
  await tapOnScreen(page, '确定')
  await page.getByPlaceholder('请填写常用手机号').fill('139 0000 0000')
}

async function addFormPhotos(page: Page) {
  for (const name of PHOTO_LABELS) {
    await pickFiles(page, () => tapOnScreen(page, name), createPhoto(name))
    await expect(page.getByRole('img', { name })).toBeVisible()
  }
}

async function openFilledForm(page: Page) {
  await openRegistration(page)
  await fillTexts(page)
  await addFormPhotos(page)
}

test('an incomplete form marks the empty fields', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: ONLINE_EXAM_PATH, user: 'main' })
  await openRegistration(page)
  await submitForm(page)
  await expect.poll(getToasts).toContain('民族不能为空')
  await expect(page.getByText('*区域不能为空')).toBeVisible()
  await fillTexts(page)
  await submitForm(page)
  await expect(page.getByText('*一寸照片不能为空')).toBeInViewport()
})

test('the user registers in spite of a failed upload and canceled payments', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.setTimeout(120_000)
  const { userId } = getSeedUser(server.db, 'main')
  const sharer = getSeedUser(server.db, 'teacher')
  const draftKey = `unsent:${userId}:examForm:1`
  const page = await startApp({ path: `${ONLINE_EXAM_PATH}&promoteId=${sharer.userId}&isShare=1`, user: 'main' })
  await openFilledForm(page)
  expect(await readLocalStorage(page, draftKey)).not.toBeNull()

  await test.step('the user has to agree again after closing the pay sheet, but not after a failed upload', async () => {
    await agreeAndOpenPaySheet(page)
    await getPaySheet(page).getByRole('button', { name: '取消' }).click()
    await expect(getPaySheet(page)).toBeHidden()
    await agreeAndOpenPaySheet(page)

    // All uploads fail until the test calls `restoreUploads`.
    const restoreUploads = server.overrideResponses('getAliOssSignature', { dropRequest: true })
    await submitPaySheet(page, '支付宝')
    await expect.poll(getToasts).toContain('上传失败')
    restoreUploads()
    await expect(getPaySheet(page)).toBeHidden()

    await submitForm(page) // The pay sheet opens immediately, without the agreement.
    await submitPaySheet(page, '快捷支付')
    await expect(getTopPage(page)).toContainText('新增银行卡支付')
    await tapBack(page)
  })

  await test.step('the form is still complete, and leads to the order that was created from it', async () => {
    await expect(page.getByRole('textbox', { name: '民族' })).toHaveValue('某民族')
    await submitForm(page)
    await openPaySheetOfOrder(page)
    await submitPaySheet(page, '支付宝')
    await cancelInPaymentApp(page)
    await expect.poll(getToasts).toContain('支付失败')
    const createdOrders = getSentFields(server, 'exam/order/create')
    expect(createdOrders).toHaveLength(1)
    const [order] = createdOrders
    expect(order).toMatchObject({
      payPrice: '480', // 680 yuan, minus the voucher of 200 yuan.
      promoteId: String(sharer.userId),
      workUnit: '某工作单位',
      defaultContactInfo: '13900000000',
    })
    const listedFields: Array<{ field_lable: string }> = JSON.parse(order.extendFieldList)
    expect(listedFields.map(({ field_lable: label }) => label)).toEqual(LISTED_FIELDS)
  })

  await test.step('the page of the exam leads to the unpaid order, too', async () => {
    await openRegistration(page)
    const orderPage = getTopPage(page)
    await expect(orderPage).toContainText('138****1000') // The phone number of the account, not the one in the form.
    await expect(orderPage).toContainText('￥480')
    await expect(orderPage).toContainText(/等待支付\d+分\d+秒/) // The time that is left for the payment.
    await openPaySheetOfOrder(page)
    await submitPaySheet(page, '支付宝')
    await confirmInPaymentApp(page)
    await closeGroupQrCode(page)
    await expect(getButtonOnScreen(page, '去考试')).toBeVisible()
    expect(getCandidate(server.db, userId).vouchers[0].isUsed).toBe(true)
    expect(await readLocalStorage(page, draftKey)).toBeNull()
  })
})

test('the QR code of the chat group appears after a payment', async ({ startApp }) => {
  const page = await startApp({ path: ONLINE_EXAM_PATH, user: 'unpaidExaminee' })
  await openRegistration(page)
  await payInSheet(page, '去支付')
  await closeGroupQrCode(page)
  await expect(getButtonOnScreen(page, '去考试')).toBeVisible()
})

test('a canceled order cannot be paid while its page is still open', async ({ startApp, getToasts }) => {
  const page = await startApp({
    path: profilePage('examRegistration/practicalClass/orderInfo'),
    user: 'unpaidExaminee',
  })
  await expect(getButtonOnScreen(page, '去支付')).toBeEnabled()
  // After the cancellation, the page closes by itself after a moment. The paused clock keeps it open.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000) // `pauseAt` needs a time in the future.
  // `click()` first waits until the button is ready, which may take forever while the clock is paused.
  await getButtonOnScreen(page, '取消订单').dispatchEvent('click')
  await expect.poll(getToasts).toContain('订单已取消')
  await expect(getButtonOnScreen(page, '去支付')).toBeDisabled()
  await page.clock.resume()
  await expect(getButtonOnScreen(page, '立即报名')).toBeVisible()
})

// On iOS, guests can use many pages without a login, but not the page of an exam.
test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a guest who declines to log in returns to the exam', async ({ startApp }) => {
    const page = await startApp({ path: ONLINE_EXAM_PATH })
    await expect(page).toHaveURL(/AppLogin/)
    await page.goBack()
    await expect(getTopPage(page)).toContainText('请先登录')
    await expect(page).toHaveURL(new RegExp(EXAM_PAGE))
  })
})
