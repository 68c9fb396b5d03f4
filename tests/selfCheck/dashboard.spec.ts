/** Tests the dashboard for self-checks, and the checks that users start there. */

import type { Page } from '@playwright/test'
import { SELF_CHECK_SEX } from '../../src/apis/records/selfCheck.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { completeStep, confirmPickers, getTag } from './checkActions.ts'
import { ITEM } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

const DASHBOARD_PATH = '/pages/growth/Growth'

/** Starts a check about the user, and opens its first step. */
async function startOwnCheckAsMan(page: Page) {
  await tap(page, '开始检测')
  await tap(page, '给自己检测')
  await tap(page, '我已阅读，开始检测')
  await tap(page, '男性')
}

test('the dashboard shows the directions of the latest own check', async ({ startApp }) => {
  const page = await startApp({ path: DASHBOARD_PATH, user: 'main' })
  // Two of the seven symptoms belong to the direction 循环 (circulation).
  await page.getByRole('img', { name: '循环:29%' }).focus()
  await expect(page.getByRole('tooltip')).toHaveText('循环:29%')
  await tap(page, '免责声明')
  await tap(page, '我知道了')
})

test('a user checks a new friend, and saves the result as a picture', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({
    path: DASHBOARD_PATH,
    user: 'main',
    // `badHabit` is an answer of another check, which must not be sent with this one.
    localStorage: { ...ALBUM_ALLOWED, badHabit: [ITEM.STAYING_UP_LATE] },
  })

  await test.step('adds a friend', async () => {
    await tap(page, '开始检测')
    await tap(page, '帮好友检测')
    await tap(page, '添加好友')
    // The app removes the space and the hyphens.
    await page.getByLabel('姓名', { exact: true }).fill('大 伟')
    await page.getByLabel('电话', { exact: true }).fill('139-0000-2009')
    await confirmPickers(page, '性别', '出生日期')
    await tap(page, '保存')
    await expect
      .poll(() => getSentFields(server, '/addOrUpdateMemberFriend'))
      .toMatchObject([{ friendName: '大伟', friendTelephone: '13900002009' }])
  })

  await test.step("submits the friend's check", async () => {
    await completeStep(page, '午休片刻') // Good habits
    await completeStep(page, '吸烟') // Bad habits
    await completeStep(page, '夜尿增多') // Symptoms
    await completeStep(page, '脂肪肝') // Diseases
    await expect(getTopPage(page).getByLabel('姓名')).toHaveValue('大伟')
    await confirmPickers(page, '身高', '体重')
    await tap(page, '确认无误提交')
    await expectText(page, '大伟/男')
    const sentChecks = getSentFields(server, '/submitSelfCheck')
    expect(sentChecks).toHaveLength(1)
    expect(sentChecks[0]).toMatchObject({
      sex: String(SELF_CHECK_SEX.MALE),
      habitIds: `${ITEM.NAP},${ITEM.SMOKING}`, // Without `ITEM.STAYING_UP_LATE`.
      // The values with which the pickers open.
      height: '165',
      weight: '60',
      friendId: expect.any(String),
    })
  })

  await test.step('saves the result as a picture, with two pixels for each pixel of the page', async () => {
    await tap(page, '下载结果')
    const poster = (await getTopPage(page).locator('.poster').boundingBox())!
    await tap(page, '生成图片')
    const picture = readPngSize(await captureSavedPicture(page, () => tap(page, '点击按钮保存图片')))
    expect(picture.width).toBe(poster.width * 2)
    // The height of the page may be a fraction, which the picture rounds.
    expect(Math.abs(picture.height - poster.height * 2)).toBeLessThan(4)
    await expect.poll(getToasts).toContain('保存图片成功')
  })

  await test.step('goes back to the home page', async () => {
    await tap(page, '返回')
    // The check was started on the dashboard, and not on the introduction of the form. So it returns to the home page.
    await tap(page, '返回')
    await expect(page).toHaveURL(/pages\/index\/Index/)
  })
})

test('a check does not start if the user has closed the popup before the server responds', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: DASHBOARD_PATH, user: 'main' })
  server.overrideNextResponse('selfCheckIntroduce', { delayMs: 400 })
  const lateResponse = page.waitForResponse('**/selfCheckIntroduce')
  await tap(page, '开始检测')
  await tap(page, '给自己检测')
  await tap(page, '关闭')
  const response = await lateResponse
  await response.finished()
  await page.waitForTimeout(300) // Long enough for the app to open a dialog by mistake.
  await expect(getButton(page, '开始检测')).toBeVisible()
  await expect(getTopPage(page).getByRole('dialog')).toHaveCount(0)
})

test('a check only asks for the symptoms of the selected sex', async ({ startApp, server }) => {
  const page = await startApp({ path: DASHBOARD_PATH, user: 'main' })
  await startOwnCheckAsMan(page)
  await completeStep(page) // Good habits
  await completeStep(page) // Bad habits
  await expect(getTag(page, '夜尿增多')).toBeVisible()
  // Only women are asked for this symptom. `pages.ts` expects it in their check.
  await expect(getTag(page, '经期不规律')).toHaveCount(0)
  await completeStep(page, '夜尿增多')
  await completeStep(page) // Diseases
  await tap(page, '确认无误提交')
  await expectText(page, '陆晓雯/男')
  // `remark` says that the form has asked for good habits, bad habits and diseases.
  expect(getSentFields(server, '/submitSelfCheck')).toMatchObject([
    { sex: String(SELF_CHECK_SEX.MALE), remark: '1,1,1' },
  ])
})

test('a step keeps its selection when the user goes back and forth', async ({ startApp }) => {
  const page = await startApp({ path: DASHBOARD_PATH, user: 'main' })
  await startOwnCheckAsMan(page)
  await completeStep(page) // Good habits
  await getTag(page, '吸烟').check()
  await tap(page, '上一步')
  await tap(page, '下一步')
  await expect(getTag(page, '吸烟')).toBeChecked()
})

// In the seed data, Apple is always reviewing the version of the app that is tested.
test.describe('while Apple is reviewing this version of the app', () => {
  test.use({ os: 'ios' })

  test('the page shows credits instead of the dashboard', async ({ startApp }) => {
    const page = await startApp({ path: DASHBOARD_PATH, user: 'main' })
    await expect(getButton(page, '学分规则')).toBeVisible()
    await expect(getButton(page, '开始检测')).toBeHidden()
    await tap(page, /^学习课程/)
    await expect(page).toHaveURL(/StudyTime\?source=.+&integral=36&type=1&typeCode=1$/)
  })
})
