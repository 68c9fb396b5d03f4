/**
 * Tests how users sign up for the offline practical class: with the poster of an assistant, with a child, and after
 * failures. An activity is one run of the class. That of today is in 上海.
 */

import type { Page } from '@playwright/test'
import { INTRO_STATUS } from '../../src/apis/records/classSignUp.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { addCheckCharacter } from '../../server/database/training/identities.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import {
  expectText,
  getArticle,
  getButtonOnScreen,
  getSentFields,
  getTopPage,
  payInSheet,
  tapOnScreen,
  tapBack,
} from '../support/pageActions.ts'
import { ALBUM_ALLOWED, CAMERA_ALLOWED, captureSavedPicture, readQrCode } from '../support/pictures.ts'
import { profilePage } from '../support/routes.ts'
import { NEW_BUYER } from '../training/newPeople.ts'
import { openTicketAfterPayment } from './openTicketAfterPayment.ts'
import { classIntroPage, classSignUpPage, signInPage } from './routes.ts'

test.use(WITHOUT_ANIMATIONS)

const { NEXT: NEXT_ACTIVITY, TODAY: TODAYS_ACTIVITY } = OFFLINE_ACTIVITY_ID
const TICKETS_PAGE = profilePage('ticketsManage/TicketsManage')

/**
 * The fields for the name and the identity number have the same labels in both groups, so they
 * have to be looked up within their group.
 */
const getOwnFields = (page: Page) => page.getByRole('group', { name: '本人信息' })
const getChildFields = (page: Page) => page.getByRole('group', { name: '孩子信息' })

/** Returns the identity number of a child who was born on 1 January. */
function createChildIdCard(age: number) {
  // In 2030, for example, an age of 13 gives 2017. With a birthday on 1 January, the child has
  // reached this age on whatever day the test runs.
  const birthYear = new Date().getFullYear() - age
  const regionCode = '110101'
  const serialNumber = '001'
  // The parts have 6, 8 and 3 digits. The check character is computed from these 17 and becomes
  // the 18th.
  return addCheckCharacter(`${regionCode}${birthYear}0101${serialNumber}`)
}

/**
 * The dialog appears again at each attempt to pay, even in the same session, so call this after
 * each tap on the pay button of the form.
 */
async function acceptMembershipAgreement(page: Page) {
  const agreement = page.getByRole('dialog', { name: 'Velmora会员协议' })
  // The button is disabled for some seconds, so that the user reads the agreement.
  await agreement.locator('footer button').click({ timeout: 20_000 })
}

test("an assistant's poster leads a new user to the sign-up form", async ({ startApp, server, page }) => {
  test.slow()
  // The user `main` plays the assistant here. Their id ends up in the QR code of the poster.
  const { userId: assistantId } = getSeedUser(server.db, 'main')
  await startApp({ path: profilePage('offlineInvite/OfflineInvite'), user: 'main', localStorage: ALBUM_ALLOWED })
  await getTopPage(page)
    .getByRole('button', { name: /活动内容/ })
    .click()
  await page.getByRole('button', { name: /上海站/ }).click()
  await tapOnScreen(page, '确定')
  await tapOnScreen(page, '生成海报')
  const poster = await captureSavedPicture(page, () => tapOnScreen(page, '保存图片'))
  // The code contains the full address of the introduction, with the activity and the assistant.
  // This is how the app later knows who invited the user.
  expect(await readQrCode(poster)).toBe(server.url + classIntroPage(TODAYS_ACTIVITY, assistantId))

  // Starts the app again in the same `page`, now as another user. Only the picture in `poster` is
  // carried over, and the album hands it to the scanner.
  await startApp({ path: '/pages/home/scanQRcode/ScanQRcode', user: 'newcomer', localStorage: CAMERA_ALLOWED })
  await pickFiles(page, () => tapOnScreen(page, '相册'), createPhoto('poster', poster))
  await tapOnScreen(page, '立即报名')
  await expect(page.getByRole('dialog')).toContainText('陆晓雯') // The name of the assistant.
  await tapOnScreen(page, '愿意')
  await expect(getOwnFields(page)).toBeVisible()
})

test('an invited user buys a ticket for themselves and a child', async ({ startApp, server }) => {
  test.slow()
  const { userId: assistantId } = getSeedUser(server.db, 'main')
  const page = await startApp({ path: classIntroPage(TODAYS_ACTIVITY, assistantId), user: 'newcomer' })
  await tapOnScreen(page, '立即报名')
  await tapOnScreen(page, '愿意')

  await test.step('the form rejects a child who is too old, and accepts a younger one', async () => {
    await getOwnFields(page).getByLabel('姓名').fill(NEW_BUYER.name)
    await getOwnFields(page).getByLabel('身份证号').fill(NEW_BUYER.idCard)
    // Adds the fields for the child to the form.
    await page.getByRole('switch').click()
    const child = getChildFields(page)
    // The age is checked when the user goes on to the next field.
    await child.getByLabel('身份证号').fill(createChildIdCard(13))
    await child.getByLabel('姓名').fill('苏豆')
    await expect(child).toContainText('孩子年龄为6-12岁')
    // The upper limit is included: 12 is the oldest age that is accepted, and 13 was rejected
    // above.
    await child.getByLabel('身份证号').fill(createChildIdCard(12))
    // The grade is still missing.
    await expect(getButtonOnScreen(page, '立即支付')).toBeDisabled()
    // The picker is confirmed without choosing, which takes the grade that it opens with.
    await child.getByRole('button', { name: /年级/ }).click()
    await tapOnScreen(page, '确定')
  })

  await test.step('the user pays, and gets the ticket', async () => {
    await tapOnScreen(page, '立即支付')
    await acceptMembershipAgreement(page)
    await payInSheet(page, '同意')
    // An array in `toMatchObject` must have the same length, so this also checks that exactly one
    // order was sent. Sent fields are compared as strings.
    expect(getSentFields(server, 'CreateOrder')).toMatchObject([
      {
        payType: String(INTRO_STATUS.BUY_TICKET),
        professorId: String(assistantId),
        companionType: '1', // With a child.
        price: '2980.00',
      },
    ])
    await openTicketAfterPayment(page)
    // The pattern also fixes the order on the ticket: the city, the buyer, the assistant and the
    // child.
    await expect(getTopPage(page)).toContainText(new RegExp(`上海站.*${NEW_BUYER.name}.*陆晓雯.*苏豆`))
  })

  await test.step('the introduction now offers to change the child', async () => {
    // The introduction is still below the ticket in the history. Its button depends on whether the
    // user already has a ticket.
    await tapBack(page)
    await expect(getButtonOnScreen(page, '修改同行人')).toBeVisible()
  })
})

/** Returns the card of the user's ticket to today's activity, in the list of their tickets. */
const getTicketCard = (page: Page) => getArticle(page, '上海站')

test('a user corrects the name of the child on their ticket', async ({ startApp, server }) => {
  // In this test, `main` is the owner of a ticket from the seed data, which already includes a
  // child. So another user has to be the assistant.
  const { userId: assistantId } = getSeedUser(server.db, 'teacher')
  const page = await startApp({ path: classIntroPage(TODAYS_ACTIVITY, assistantId), user: 'main' })
  await tapOnScreen(page, '修改同行人')
  await getChildFields(page).getByLabel('姓名').fill('陆小小')
  await tapOnScreen(page, '保存')
  await expect(getButtonOnScreen(page, '修改同行人')).toBeVisible()
  expect(getSentFields(server, 'addOrEditCompanion')).toMatchObject([
    { activiteId: String(TODAYS_ACTIVITY), companionName: '陆小小' },
  ])

  // A fresh start drops what the pages had in memory, so the name on the ticket must come from the
  // server.
  await startApp({ path: TICKETS_PAGE, user: 'main' })
  await getTicketCard(page).getByRole('button').click()
  await expectText(page, '陆小小')
})

test('a user signs in at the venue, and the ticket shows it', async ({ startApp, page, getToasts }) => {
  await startApp({ path: signInPage(TODAYS_ACTIVITY), user: 'main' })
  await tapOnScreen(page, '立即签到')
  await expect.poll(getToasts).toContain('签到成功')

  await startApp({ path: TICKETS_PAGE, user: 'main' })
  // Signing in uses up the ticket, so it has moved to the tab of used and invalid tickets.
  await page.getByText('已使用/无效').click()
  await getTicketCard(page).getByRole('button').click()
  await expectText(page, '已签到')
})

test('the sign-up form stays filled in after a rejected order and after a canceled payment', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: classSignUpPage(NEXT_ACTIVITY), user: 'newcomer' })
  // A locator searches anew at each use. So this one also finds the field of the form that is on
  // top after the canceled payment.
  const nameField = getTopPage(page).getByRole('textbox', { name: '姓名' })
  const nameWithDots = '阿不都热合曼·买买提江·艾力'

  await test.step('fill in the form, with a child who is removed again', async () => {
    // Switched on, filled in and switched off again, so that the form has held a child's name that
    // must not be sent.
    await page.getByRole('switch').click()
    await getChildFields(page).getByLabel('姓名').fill('苏豆')
    await page.getByRole('switch').click()
    // Some keyboards type a bullet (•), which the app corrects to the middle dot (·) of names.
    await nameField.fill(nameWithDots.replaceAll('·', '•'))
    await getTopPage(page).getByRole('textbox', { name: '身份证号' }).fill(NEW_BUYER.idCard)
  })

  await test.step('the server rejects the order', async () => {
    // Replaces one response only. The second attempt below gets the normal answer of the server.
    server.overrideNextResponse('CreateOrder', { code: 1, msg: '系统繁忙' })
    await tapOnScreen(page, '立即支付')
    await acceptMembershipAgreement(page)
    // Not with `payInSheet`, because that waits for the payment app, which doesn't open here.
    await tapOnScreen(page, '同意')
    // The form behind the dialog has a button with the same label, so the search is limited to the
    // dialog.
    await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
    await expect.poll(getToasts).toContain('系统繁忙')
  })

  await test.step('the user cancels the payment', async () => {
    await tapOnScreen(page, '立即支付')
    await acceptMembershipAgreement(page)
    // The last argument is the button to tap in the payment app, here the one that cancels.
    await payInSheet(page, '同意', '取消支付')
    await expectText(page, '报名失败')
    await tapOnScreen(page, '重新购买')
    // The field has to show middle dots, although bullets were typed.
    await expect(nameField).toHaveValue(nameWithDots)
  })

  // The requests are listed in the order in which they were sent: first the rejected order, then
  // the canceled one.
  const [rejectedOrder, canceledOrder] = getSentFields(server, 'CreateOrder')
  // Empty strings mean that no child comes along; with a child, `companionType` is '1'. Both
  // orders must match, so the failure in between has neither lost the name nor brought back the
  // removed child.
  const expectedFields = { name: nameWithDots, companionType: '', companionName: '' }
  expect(rejectedOrder).toMatchObject(expectedFields)
  expect(canceledOrder).toMatchObject(expectedFields)
})
