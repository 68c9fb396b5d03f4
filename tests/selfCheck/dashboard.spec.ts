import { expect, test } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { completeStep, confirmPickers, getTag } from './checkActions.ts'
import { ITEM } from './seedData.ts'

/** The dashboard for self-checks, and the checks that users start there. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const DASHBOARD_PATH = '/pages/growth/Growth'

test('a user checks a new friend, and saves the result as a picture', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({
    path: DASHBOARD_PATH,
    user: 'main',
    // An answer of another check, which must not be sent with this one.
    localStorage: { ...ALBUM_ALLOWED, badHabit: [ITEM.STAYING_UP_LATE] },
  })

  await test.step('sees the result of the latest own check', async () => {
    await page.getByRole('img', { name: '循环:29%' }).focus()
    await expect(page.getByRole('tooltip')).toHaveText('循环:29%')
    await tap(page, '免责声明')
    await tap(page, '我知道了')
  })

  await test.step('adds a friend', async () => {
    await tap(page, '开始检测')
    await tap(page, '帮好友检测')
    await tap(page, '添加好友')
    await page.getByLabel('姓名', { exact: true }).fill('大 伟')
    await page.getByLabel('电话', { exact: true }).fill('139-0000-2009')
    await confirmPickers(page, '性别', '出生日期')
    await tap(page, '保存')
  })

  await test.step("submits the friend's check", async () => {
    await completeStep(page, '午休片刻')
    await completeStep(page, '吸烟')
    await completeStep(page, '夜尿增多')
    await completeStep(page, '脂肪肝')
    await expect(getTopPage(page).getByLabel('姓名')).toHaveValue('大伟')
    await confirmPickers(page, '身高', '体重')
    await tap(page, '确认无误提交')
    await expectText(page, '大伟/男')
    const sentChecks = getSentFields(server, '/submitSelfCheck')
    expect(sentChecks).toHaveLength(1)
    expect(sentChecks[0]).toMatchObject({
      sex: '0',
      habitIds: `${ITEM.NAP},${ITEM.SMOKING}`,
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
    expect(Math.abs(picture.height - poster.height * 2)).toBeLessThan(4)
    await expect.poll(getToasts).toContain('保存图片成功')
  })

  await test.step('goes back to the home page, since the check was not started from an introduction', async () => {
    await tap(page, '返回')
    await tap(page, '返回')
    await expect(page).toHaveURL(/pages\/index\/Index/)
  })
})

test('a check does not start if the user has closed the popup before the server responds', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: DASHBOARD_PATH, user: 'main' })
  server.overrideResponse('selfCheckIntroduce', { delayMs: 400 })
  const lateResponse = page.waitForResponse('**/selfCheckIntroduce')
  await tap(page, '开始检测')
  await tap(page, '给自己检测')
  await tap(page, '关闭')
  await lateResponse
  await expect(getButton(page, '开始检测')).toBeVisible()
  await expect(getTopPage(page).getByRole('dialog')).toHaveCount(0)
})

test('a check only asks for the symptoms of the selected sex', async ({ startApp, server }) => {
  const page = await startApp({ path: DASHBOARD_PATH, user: 'main' })
  await tap(page, '开始检测')
  await tap(page, '给自己检测')
  await tap(page, '我已阅读，开始检测')
  await tap(page, '男性')
  await completeStep(page)

  await test.step('a step keeps its selection when the user goes back and forth', async () => {
    await getTag(page, '吸烟').check()
    await tap(page, '上一步')
    await tap(page, '下一步')
    await expect(getTag(page, '吸烟')).toBeChecked()
  })

  await completeStep(page)
  await expect(getTag(page, '经期不规律')).toHaveCount(0)
  await completeStep(page, '夜尿增多')
  await completeStep(page)
  await tap(page, '确认无误提交')
  await expectText(page, '陆晓雯/男')
  expect(getSentFields(server, '/submitSelfCheck')).toMatchObject([{ sex: '0', remark: '1,1,1' }])
})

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
