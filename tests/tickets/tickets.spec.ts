/*
 * Runs the app in a browser against a test server, and follows users through whole tasks: from a
 * poster to a sign-in with a child, the exchange of a voucher, the older sign-up page, the work of
 * staff with students, and the survey. The tests act through the visible page, and then compare
 * toasts, URLs and the fields that the server has received. Where the server has to refuse
 * something, the test replaces its response just before the tap that sends the request.
 */
import type { Page } from '@playwright/test'
import { addCheckCharacter } from '../../server/database/training/identities.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, getTopPage, payInSheet, tapAnywhere, getSentFields } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, CAMERA_ALLOWED, readQrCode, captureSavedPicture } from '../support/pictures.ts'
import { profilePage } from '../support/routes.ts'
import { NEW_BUYER } from '../training/newPeople.ts'

// With reduced motion, the app can leave out animations, which would otherwise delay taps.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

/**
 * Builds the first 17 characters of an identity number, and lets the helper add the last. With a
 * birthday on 1 January, the child has reached the given age on any day of the year. In 2030,
 * `childOf(12)` is born on 1 January 2018.
 */
const childOf = (age: number) => addCheckCharacter(`110101${new Date().getFullYear() - age}0101001`)

/** Whoever has paid is first asked to stand for an office. */
async function openTicket(page: Page) {
  await page.getByRole('alertdialog').getByRole('button', { name: '否' }).click()
  await tapAnywhere(page, '查看门票')
}

test('from a poster to a class with a child, its ticket and the sign-in', async ({
  startApp,
  server,
  page,
  getToasts,
}) => {
  // This triples the time limit, as the test starts the app several times and goes through two
  // users' tasks.
  test.slow()
  await startApp({ path: profilePage('offlineInvite/OfflineInvite'), user: 'main', localStorage: ALBUM_ALLOWED })
  await getTopPage(page)
    .getByRole('button', { name: /活动内容/ })
    .click()
  await page.getByRole('button', { name: /上海站/ }).click()
  await tapAnywhere(page, '确定')
  await tapAnywhere(page, '生成海报')
  const poster = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
  // The link carries the chosen activity and the id of the user who made the poster. The order
  // below has to contain this id as `professorId`.
  expect(await readQrCode(poster)).toBe(
    `${server.url}${profilePage('offlineOpen/OfflineOpen?activityId=502&strategyId=5&promoteId=1001')}`,
  )

  await startApp({ path: '/pages/home/scanQRcode/ScanQRcode', user: 'newcomer', localStorage: CAMERA_ALLOWED })
  // The picture saved by the first user is what the newcomer scans, so the test covers both the
  // making and the reading of the code.
  await pickFiles(page, () => tapAnywhere(page, '相册'), createPhoto('poster', poster))
  await tapAnywhere(page, '立即报名')
  await expect(page.getByRole('dialog')).toContainText('陆晓雯')
  await tapAnywhere(page, '愿意')

  const own = page.getByRole('group', { name: '本人信息' })
  const child = page.getByRole('group', { name: '孩子信息' })
  await own.getByLabel('姓名').fill(NEW_BUYER.name)
  await own.getByLabel('身份证号').fill(NEW_BUYER.idCard)
  await page.getByRole('switch').click()
  // 13 is just above the limit and 12 is the limit itself, so the tip has to appear for the first
  // number and not block the second.
  await child.getByLabel('身份证号').fill(childOf(13))
  await child.getByLabel('姓名').fill('苏豆')
  await expect(child).toContainText('孩子年龄为6-12岁')
  await child.getByLabel('身份证号').fill(childOf(12))
  // The age is now allowed, but the child's grade is still missing. The button can be tapped once
  // it is chosen.
  await expect(getButtonAnywhere(page, '立即支付')).toBeDisabled()
  await child.getByRole('button', { name: /年级/ }).click()
  await tapAnywhere(page, '确定')
  await tapAnywhere(page, '立即支付')
  await page.getByRole('dialog', { name: 'Velmora会员协议' }).locator('footer button').click()
  await payInSheet(page, '同意')
  expect(getSentFields(server, 'CreateOrder')).toMatchObject([
    { payType: '1014', professorId: '1001', companionType: '1', price: '2980.00' },
  ])

  await openTicket(page)
  // The pattern also fixes the order: activity, buyer, assistant, child.
  await expect(getTopPage(page)).toContainText(/上海站.*苏小满.*陆晓雯.*苏豆/)
  await getTopPage(page).locator('.back').click()
  await tapAnywhere(page, '修改同行人')
  await child.getByLabel('姓名').fill('苏豆豆')
  await tapAnywhere(page, '保存')
  // The button is back when the form has closed, so the request has been sent by the time its
  // fields are read.
  await expect(getButtonAnywhere(page, '修改同行人')).toBeVisible()
  expect(getSentFields(server, 'addOrEditCompanion')).toMatchObject([{ activiteId: '502', companionName: '苏豆豆' }])

  await startApp({ path: profilePage('offlineSignIn/OfflineSignIn?activityId=502&activityType=1'), user: 'newcomer' })
  await tapAnywhere(page, '立即签到')
  await expect.poll(getToasts).toContain('签到成功')
  await startApp({ path: profilePage('ticketsManage/TicketsManage'), user: 'newcomer' })
  // Signing in uses up the ticket, which moves it to this tab.
  await page.getByText('已使用/无效').click()
  await tapAnywhere(page, '查看详情')
  await expect(getTopPage(page)).toContainText(/已签到.*苏豆豆/)
})

test('a free exchange that is turned down is no success', async ({ startApp, server, getToasts }) => {
  const page = await startApp({
    path: profilePage('offlineSignUp/OfflineSignUp?payType=1017&activityId=501&strategyId=5'),
    user: 'main',
  })
  // The response itself reports no error, and only `type` says that the exchange was refused. The
  // replacement serves one request, so the second tap reaches the normal answer.
  server.overrideResponse('FreeConvertibility', { data: { type: 4 } })
  await tapAnywhere(page, '免费兑换')
  await expect.poll(getToasts).toEqual(['该身份证号已被使用'])
  await tapAnywhere(page, '免费兑换')
  await expect(page).toHaveURL(/CallResult\?state=true&offlineTicket=1/)
  expect(await getToasts()).toContain('报名成功')
})

// An empty `query` means that the user pays. The branches in the test rely on this, because any
// other string is truthy.
for (const [way, query, member] of [
  ['bought', '', 0],
  ['exchanged', '&payType=6', 3],
] as const) {
  test(`a ticket ${way} on the older page is the one that the result shows`, async ({ startApp }) => {
    // These are left over from an earlier payment, for activity 1. If the result page used them,
    // the URL and the name of the activity below would be wrong.
    const records = { payOrderNo: 'earlier', payOrderId: 1, payOrderType: 1, payOrderActivityId: 1 }
    const page = await startApp({
      path: profilePage(`ticketSignUp/TicketSignUp?activityId=501${query}`),
      user: member,
      localStorage: records,
    })
    await expect(getTopPage(page)).toContainText(query ? '¥0立即支付' : '¥600.50')
    await tapAnywhere(page, '立即支付')
    // Only a purchase asks for confirmation, and only after one does the question about an office
    // appear, which `openTicket` answers.
    if (!query) await tapAnywhere(page, '确认支付')
    await (query ? tapAnywhere(page, '查看门票') : openTicket(page))
    await expect(page).toHaveURL(/orderType=[23]&type=2&activityId=501/)
    await expect(getTopPage(page)).toContainText('杭州站')
  })
}

test('staff sign a student up, and learn that another has deregistered', async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: profilePage('practicalStudent/PracticalStudent'), user: 'main' })
  await page
    .getByRole('button', { name: /何佳宁/ })
    .first()
    .click()
  await tapAnywhere(page, '帮TA报名')
  await tapAnywhere(page, '确定')
  await expect(getTopPage(page)).toContainText('杭州站')
  server.overrideResponse('adjournmentApplication', { code: 340035, msg: '账号已注销' })
  await tapAnywhere(page, '帮TA延期')
  await tapAnywhere(page, '延期')
  await page
    .getByRole('button', { name: /何佳宁/ })
    .first()
    .click()
  // The last toast comes from the second tap on the student, so the list must have learned of the
  // deletion.
  await expect.poll(getToasts).toEqual(['报名成功', '账号已注销', '该用户已注销'])
})

test('each tab of the survey keeps its own stars, and a saved one takes no more', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: profilePage('survey/Survey'), user: 'main' })
  const star = (row: string, name: string) => page.getByRole('radiogroup', { name: row }).getByRole('radio', { name })
  await star('对助教的评价', '4星').click()
  await page.getByRole('tab', { name: '实战班' }).click()
  await star('会议总体评价', '5星').click()
  await tapAnywhere(page, '提交')
  await page.getByRole('tab', { name: '助教' }).click()
  await tapAnywhere(page, '提交')
  await expect(star('对助教的评价', '1星')).toBeDisabled()
  // The arrays must have the same length, so this also proves that there was one toast and one
  // request.
  expect([await getToasts(), getSentFields(server, 'submitAssistantScore')]).toMatchObject([
    ['请完成所有评价'],
    [{ assistant: '4', opinion: '' }],
  ])
})
