/*
 * Drives the app in a browser, from the registration for an exam to the certificate. The first
 * test is one long chain: its steps rely on what the earlier ones left in the form, in the local
 * storage and on the server, so their order matters. It acts through the pages, but reads the data
 * of the server to check the order and to look up the right answers. The shorter tests start at a
 * later point, such as an order that is still unpaid, or cover the learning zone and guests on
 * iOS.
 */
import { getHonors } from '../../server/database/circle/honors.ts'
import { bank } from '../../server/database/exams/bank.ts'
import { candidateOf } from '../../server/database/exams/candidates.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import {
  getButtonAnywhere,
  getTopPage,
  payInSheet,
  tapAnywhere,
  getSentFields,
  readLocalStorage,
} from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/**
 * Already contains a query, so further parameters are added with `&`.
 */
const EXAM = profilePage('examRegistration/practicalClass/index?id=1')

test('register with photos, cancel the payment, pay the open order, pass, see the certificate', async ({
  startApp,
  server,
  getToasts,
}) => {
  // The whole path runs within this limit, including two agreements whose button may take up to 20
  // seconds each.
  test.setTimeout(150_000)
  const page = await startApp({ path: `${EXAM}&promoteId=1008&isShare=1`, user: 'main' })
  const sheet = page.getByRole('dialog', { name: '确认支付' })
  async function payByAlipay() {
    await sheet.getByRole('radio', { name: '支付宝' }).check()
    await sheet.getByRole('button', { name: '立即支付' }).click()
  }
  async function agreeAndOpenSheet() {
    await tapAnywhere(page, '立即支付')
    // The button may still be disabled when it appears, so the click gets more time to wait.
    await getButtonAnywhere(page, '我已阅读并同意').click({ timeout: 20_000 })
  }

  await tapAnywhere(page, '立即报名')
  await tapAnywhere(page, '立即支付')
  // The form is still empty here. The toast may appear with a delay, so the test polls for it.
  await expect.poll(getToasts).toContain('民族不能为空')
  for (const label of ['民族', '籍贯', '学历', '毕业学校', '学习专业', '工作单位', '职务职称', '详细地址', '邮政编码'])
    await page.getByRole('textbox', { name: label }).fill(`某${label}`)
  await page.getByRole('button', { name: '所在区域' }).click()
  await tapAnywhere(page, '确定')
  await page.getByPlaceholder('请填写常用手机号').fill('139 0000 0000')
  // All texts are filled in now, so the missing photo is the next thing that stops the form. Its
  // message has to be scrolled into view.
  await tapAnywhere(page, '立即支付')
  await expect(page.getByText('*一寸照片不能为空')).toBeInViewport()
  for (const name of ['上传一寸照片', '点击上传人像面', '点击上传国徽面']) {
    await pickFiles(page, () => tapAnywhere(page, name), createPhoto(name))
    await expect(page.getByRole('img', { name })).toBeVisible()
  }

  // The consent ends with a cancelled sheet, but outlasts a failed upload.
  await agreeAndOpenSheet()
  await sheet.getByRole('button', { name: '取消' }).click()
  await expect(sheet).toBeHidden()
  await agreeAndOpenSheet()
  // `Infinity` keeps the uploads failing for any number of requests, until the test calls `mend`.
  const mend = server.overrideResponse('getAliOssSignature', { dropRequest: true }, Infinity)
  await payByAlipay()
  await expect.poll(getToasts).toContain('上传失败')
  // This has to wait for the toast. If the signature worked again too early, the upload could
  // succeed.
  mend()
  await expect(sheet).toBeHidden()
  // The sheet has to open without the agreement this time, since the failed upload has not ended
  // the consent.
  await tapAnywhere(page, '立即支付')
  await sheet.getByRole('radio', { name: '快捷支付' }).check()
  await sheet.getByRole('button', { name: '立即支付' }).click()
  await expect(getTopPage(page)).toContainText('新增银行卡支付')
  await getTopPage(page).locator('.back').click()

  // Nothing of the form is gone, and it leads to the order that was made of it.
  await expect(page.getByRole('textbox', { name: '民族' })).toHaveValue('某民族')
  await tapAnywhere(page, '立即支付')
  // The form opens the page of the existing order instead of another pay sheet.
  await tapAnywhere(page, '去支付')
  await payByAlipay()
  await tapAnywhere(page, '取消支付')
  await expect.poll(getToasts).toContain('支付失败')
  const [order, ...more] = getSentFields(server, 'exam/order/create')
  // The user has chosen a payment method several times by now, but all attempts must share a
  // single order.
  expect(more).toEqual([])
  // The phone number was typed with spaces and is sent without them. The price is what remains of
  // 680 yuan after the voucher of 200 yuan.
  expect(order).toMatchObject({
    payPrice: '480',
    promoteId: '1008',
    workUnit: '某工作单位',
    defaultContactInfo: '13900000000',
  })
  // Nine texts were filled in, but the employer and the detailed address are not part of this
  // list.
  expect(JSON.parse(order.extendFieldList)).toHaveLength(7)

  await tapAnywhere(page, '立即报名')
  await expect(getTopPage(page)).toContainText(/138\*{4}1000.*￥480.*等待支付\d+分\d+秒/)
  await tapAnywhere(page, '去支付')
  await payByAlipay()
  await tapAnywhere(page, '确认支付')
  await page.getByRole('dialog', { name: '考试群二维码' }).getByRole('button', { name: '关闭' }).click()
  expect(candidateOf(server.db, 1001).vouchers[0].used).toBe(true)
  // The payment has to remove the draft of the form.
  expect(await readLocalStorage(page, 'unsent:1001:examForm:1')).toBeNull()

  await tapAnywhere(page, '去考试')
  await tapAnywhere(page, '正式考试')
  await expect(getTopPage(page)).toContainText('1/10')
  // Leaves the exam before the first answer, to check that it can be continued. The loop therefore
  // starts at question 1.
  await getTopPage(page).locator('.back').click()
  await tapAnywhere(page, '继续考试')
  for (let number = 1; number <= 10; number++) {
    // The text may only be read once the counter has changed. Otherwise, it could still belong to
    // the previous question.
    await expect(getTopPage(page)).toContainText(`${number}/10`)
    const shown = await getTopPage(page).innerText()
    // Finds the question by its name in the visible text, so the test does not depend on the order
    // of the questions.
    const { rightOptions } = bank(server.db).questions.find(({ name }) => shown.includes(name))!
    for (const { label } of rightOptions) await getTopPage(page).getByText(`：${label}`).click()
    // With a single right option, the tap on it has to be enough to move on. Several options need
    // a confirmation.
    if (rightOptions.length > 1) await tapAnywhere(page, '确定')
  }
  await tapAnywhere(page, '提交')
  await expect(getTopPage(page)).toContainText('100分')
  await tapAnywhere(page, '领取证书')
  await expect(page.getByRole('dialog', { name: '领取成功' })).toBeVisible()
  expect(getHonors(server.db, 1001).certificates[0]).toMatchObject({ title: '家庭健康指导师证书' })
  await tapAnywhere(page, '知道了')
  await expect(getTopPage(page).getByRole('heading', { name: '家庭健康指导师证书' })).toBeVisible()
  // An image that has not loaded has a natural width of 0, so this waits until the picture is
  // really there.
  await expect(getButtonAnywhere(page, '查看证书大图').locator('img')).not.toHaveJSProperty('naturalWidth', 0)
})

test('a payment through the cashier ends on the exam, with the code of its group', async ({ startApp }) => {
  const page = await startApp({ path: EXAM, user: 'unpaidExaminee' })
  await tapAnywhere(page, '立即报名')
  await payInSheet(page, '去支付')
  await page.getByRole('dialog', { name: '考试群二维码' }).getByRole('button', { name: '关闭' }).click()
  await expect(getButtonAnywhere(page, '去考试')).toBeVisible()
})

test('a cancelled order can no longer be paid while its page still stands', async ({ startApp, getToasts }) => {
  const page = await startApp({
    path: profilePage('examRegistration/practicalClass/orderInfo'),
    user: 'unpaidExaminee',
  })
  await expect(getButtonAnywhere(page, '去支付')).toBeEnabled()
  await page.clock.install()
  // Stops the timers of the page, which would otherwise close it soon after the cancellation.
  await page.clock.pauseAt(Date.now() + 60_000)
  // A normal click waits for the button to be stable, which may never happen while the clock is
  // paused.
  await getButtonAnywhere(page, '取消订单').dispatchEvent('click')
  await expect.poll(getToasts).toContain('订单已取消')
  await expect(getButtonAnywhere(page, '去支付')).toBeDisabled()
  await page.clock.resume()
  await expect(getButtonAnywhere(page, '立即报名')).toBeVisible()
})

test('the learning zone turns its order, and tells where its courseware is', async ({ startApp, server }) => {
  const page = await startApp({ path: profilePage('examRegistration/practicalClass/registrationList'), user: 'main' })
  await page.getByRole('tab', { name: '学习专区' }).click()
  await tapAnywhere(page, '倒序')
  // Only the latest request counts, because the list may have been loaded before. The new order
  // has to start again at the first page.
  await expect
    .poll(() => getSentFields(server, 'getLearningList').at(-1))
    .toMatchObject({ order: 'sort asc', currentPage: '1' })

  await tapAnywhere(page, '课件下载')
  await expect(page.getByRole('dialog', { name: '课件下载提示' })).toContainText('k7m2')
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a guest is asked to log in once, and the exam waits for them', async ({ startApp }) => {
    const page = await startApp({ path: EXAM })
    await expect(page).toHaveURL(/AppLogin/)
    await page.goBack()
    await expect(getTopPage(page)).toContainText('请先登录')
    // Drops the query, because its `?` would have a special meaning in a regular expression.
    await expect(page).toHaveURL(new RegExp(EXAM.split('?')[0]))
  })
})
