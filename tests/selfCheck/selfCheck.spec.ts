/*
 * Plays whole journeys through the app in a browser, from opening a page to the result that the
 * user sees. Each test starts the app on one page, acts through the visible names of buttons and
 * tags, and checks the page; most also check the fields that the server has received. The helpers
 * below do the repeated actions: `step` selects tags and goes on, and `pick` confirms wheels. The
 * actions within a test build on each other, so their order can't be changed freely.
 */
import type { Page } from '@playwright/test'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { getButton, getTopPage, getSentFields } from '../support/pageActions.ts'

// Asks for reduced motion, so that pages which respect this setting don't animate while the test
// clicks.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

/**
 * Without `exact`, a name would also match longer names that contain it.
 */
const tag = (page: Page, name: string) => getTopPage(page).getByRole('checkbox', { name, exact: true })

async function tap(page: Page, ...names: Array<string | RegExp>) {
  // If several buttons match, the last one in the document is taken. A click waits for its button,
  // so one call can lead through several dialogs and pages.
  for (const name of names) await getButton(page, name).last().click()
}
async function step(page: Page, ...names: string[]) {
  // `check` leaves a selected tag selected, whereas a click would toggle it. Without names, the
  // step is passed with the selection it has.
  for (const name of names) await tag(page, name).check()
  await tap(page, '下一步')
}
/** Takes what the wheels open on. */
async function pick(page: Page, ...labels: string[]) {
  for (const label of labels) {
    // The pattern only fixes the start of the name, so the button may have more text after its
    // label.
    await getButton(page, new RegExp(`^${label}`))
      .last()
      .click()
    await tap(page, '确定')
    // The next round must not tap the 确定 of a wheel that is still closing.
    await expect(getButton(page, '确定')).toBeHidden()
  }
}

test('a user interrupts a check, resumes and submits it, compares it, and writes a post about it', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Triples the time limit, because this journey is long.
  test.slow()
  const page = await startApp({ path: '/pages/grow/checkList/CheckList', user: 'main', localStorage: ALBUM_ALLOWED })
  await tap(page, /^健康自检表/, '自己检测', '我已阅读，开始检测', '女性')
  await step(page, '每天吃早餐', '饭后散步')
  await step(page, '久坐不动')
  // Waits for the step with the symptoms, so that both steps with habits are complete before the
  // page is left.
  await expect(tag(page, '便秘')).toBeVisible()

  // Going straight to an address that differs only after the # wouldn't reload the document. The
  // detour discards the app's memory, so the selection has to come from the saved draft.
  await page.goto('about:blank')
  await page.goto(`${server.url}/#/pages/grow/checkIntro/CheckIntro?id=1&source=1`)
  await tap(page, '自己检测', '我已阅读，开始检测', '继续填写', '女性')
  await expect(tag(page, '饭后散步')).toBeChecked()
  await step(page)
  await expect(tag(page, '久坐不动')).toBeChecked()
  await step(page)
  await step(page, '肩颈酸痛', '入睡困难')
  await step(page, '贫血')
  await expect(page.getByLabel('姓名')).toHaveValue('陆晓雯')
  await getButton(page, '确认无误提交').dblclick()
  await expect(getTopPage(page).getByRole('button')).toContainText(['新增1项', '待改善1项', '已改善6项'])
  // The double click may cause one submission only: `toMatchObject` also compares the length of
  // the list. The ids are in the order of the form, so 101 comes before 401 although it was
  // selected later, and the bad habit 2202 follows the good ones in `habitIds`.
  expect(getSentFields(server, '/submitSelfCheck')).toMatchObject([
    { sex: '1', itemIds: '101,401', habitIds: '1101,1203,2202', diseaseIds: '3104', remark: '1,1,1', source: '1' },
  ])

  await tap(page, '返回', '检测结果', '我的自检表', '自检表对比')
  const marks = getTopPage(page).getByRole('checkbox')
  // `nth` counts from 0. Two checks can be compared, so the third click has to cause the toast and
  // must not change the pair.
  for (const place of [2, 4, 1]) await marks.nth(place).click()
  await expect.poll(getToasts).toContain('最多选择两个自检表对比')
  await tap(page, '对比')
  await expect(page).toHaveURL(/NewContrastDetail\?id=5003%2C\d+$/)
  await expect(getTopPage(page)).toContainText(/上次：\d+岁 ｜ 163cm ｜ 67kg/)

  await tap(page, /^已改善/)
  await expect(getTopPage(page)).toContainText('反复长痘')
  await tap(page, '分享一下您是如何改善这些症状的')
  await page.getByLabel('正文').fill('早睡能根治')
  await tap(page, '添加图片')
  await pickFromAlbum(page, createPhoto('a'))
  await expect(getButton(page, '查看图片1')).toBeVisible()
  // The first text is sent too, but the user is asked to change it. This is why the corrected post
  // is request 1, not 0.
  await tap(page, '发布', /点击修改/)
  await page.getByLabel('正文').fill('早睡\n真的有用')
  await tap(page, '发布')
  await expect(page).toHaveURL(/SymptomList/)
  // The line break is sent as \r\n, and the picture as an address that starts with http.
  expect(getSentFields(server, '/selfCheckLearningCircle')[1]).toMatchObject({
    content: '早睡\r\n真的有用',
    type: '1',
    imgList: expect.stringMatching(/^http/),
  })
  await tap(page, '返回', /真的有用/)
  await expect(page).toHaveURL(/TrendDetail/)
  await expect(getTopPage(page)).toContainText('健康自测')
})

test('a user checks a new friend from the dashboard, and saves the result as a picture', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  // The bad habit 2201 is already in local storage when the app starts. It must not get into this
  // check, whose `habitIds` are 1302 and 2204 at the end.
  const page = await startApp({
    path: '/pages/growth/Growth',
    user: 'main',
    localStorage: { ...ALBUM_ALLOWED, badHabit: [2201] },
  })
  await page.getByRole('img', { name: '循环:29%' }).focus()
  await expect(page.getByRole('tooltip')).toHaveText('循环:29%')
  await tap(page, '免责声明', '我知道了', '开始检测', '帮好友检测', '添加好友')
  // The space in the name is removed when the friend is saved; the last step shows 大伟.
  await page.getByLabel('姓名', { exact: true }).fill('大 伟')
  await page.getByLabel('电话', { exact: true }).fill('139-0000-2009')
  await pick(page, '性别', '出生日期')
  await tap(page, '保存')
  await step(page, '午休片刻')
  await step(page, '吸烟')
  await step(page, '夜尿增多')
  await step(page, '脂肪肝')
  await expect(getTopPage(page).getByLabel('姓名')).toHaveValue('大伟')
  // The wheels are confirmed as they open, which gives the height 165 and the weight 60 in the
  // submission.
  await pick(page, '身高', '体重')
  await tap(page, '确认无误提交')
  await expect(getTopPage(page)).toContainText('大伟/男')
  expect(getSentFields(server, '/submitSelfCheck')).toMatchObject([
    { sex: '0', habitIds: '1302,2204', height: '165', weight: '60', friendId: expect.any(String) },
  ])

  await tap(page, '下载结果')
  // Measured before the picture is made, because the size of the saved file is compared with it.
  const drawn = (await getTopPage(page).locator('.poster').boundingBox())!
  await tap(page, '生成图片')
  const { width, height } = readPngSize(await captureSavedPicture(page, () => tap(page, '点击按钮保存图片')))
  // The picture has two pixels for each pixel of the layout: a poster 300 wide would give 600. The
  // height may differ by less than 4 pixels.
  expect(width).toBe(drawn.width * 2)
  expect(Math.abs(height - drawn.height * 2)).toBeLessThan(4)
  await expect.poll(getToasts).toContain('保存图片成功')
  await tap(page, '返回', '返回')
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('a check can start on the dashboard as well as on its introduction, and asks for the symptoms of the selected sex', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/growth/Growth', user: 'main' })
  // A chooser that was closed again starts nothing, however late its answer comes.
  server.overrideResponse('selfCheckIntroduce', { delayMs: 400 })
  // Has to be registered before the taps, or the response could arrive unnoticed. The delay of 400
  // ms leaves time to close the chooser first.
  const late = page.waitForResponse('**/selfCheckIntroduce')
  await tap(page, '开始检测', '给自己检测', '关闭')
  await late
  await expect(getButton(page, '开始检测')).toBeVisible()
  await expect(getTopPage(page).getByRole('dialog')).toHaveCount(0)
  await tap(page, '开始检测', '给自己检测', '我已阅读，开始检测', '男性')
  await step(page)
  // `step` isn't used here, as it would go on at once. The tag is selected and the user goes back
  // instead, which must not lose the selection.
  await tag(page, '吸烟').check()
  await tap(page, '上一步', '下一步')
  await expect(tag(page, '吸烟')).toBeChecked()
  await step(page)
  await expect(tag(page, '经期不规律')).toHaveCount(0)
  await step(page, '夜尿增多')
  await step(page)
  await tap(page, '确认无误提交')
  await expect(getTopPage(page)).toContainText('陆晓雯/男')
  expect(getSentFields(server, '/submitSelfCheck')).toMatchObject([{ sex: '0', remark: '1,1,1' }])
})

test('a form with a fixed sex and empty steps shows only what it asks', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/grow/checkIntro/CheckIntro?id=3', user: 'main' })
  // The sex isn't asked after this tap, yet the submission contains 1.
  await tap(page, '自己检测')
  await step(page, '白天疲倦')
  await expect(tag(page, '饭后散步')).toBeVisible()
  await tap(page, '上一步')
  await expect(tag(page, '白天疲倦')).toBeChecked()
  await step(page)
  await step(page, '饭后散步')
  await expect(page.getByLabel('姓名')).toHaveValue('陆晓雯')
  await tap(page, '确认无误提交')
  await expect(page.getByRole('tab')).toHaveText([/症状\s*\(1项\)/, /好习惯\s*\(1项\)/])
  // The remark says that good habits were asked, but neither bad habits nor diseases, which
  // matches the two tabs.
  expect(getSentFields(server, '/submitSelfCheck')).toMatchObject([{ id: '3', sex: '1', remark: '1,0,0' }])
})

test('the older check keeps the selection and the data while the user looks at another app', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/grow/healthCheck/HealthCheck', user: 6 })
  await tag(page, '便秘').check()
  await tap(page, '提交选项')
  await pick(page, '性别', '年龄', '身高', '体重')
  await page.getByLabel('血压').fill('120/80mm')
  for (const state of ['hidden', 'visible'])
    await page.evaluate((value) => {
      // The browser's own properties are read-only, so the document gets its own in front of them.
      // They have to be configurable, since the second round defines them again.
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      Object.defineProperty(document, 'hidden', { value: value === 'hidden', configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  // The second request shows that the page has loaded its form again on return. Submitting only
  // now proves that this reload has kept the entries.
  await expect.poll(() => getSentFields(server, '/startCheckSelf').length).toBe(2)
  await tap(page, '提交')
  await expect(getTopPage(page)).toContainText('35岁 ｜ 165cm ｜ 55kg')
  // The blood pressure was typed as 120/80mm but is sent without the unit.
  expect(getSentFields(server, '/submitCheckResult')).toMatchObject([
    { itemIds: '302', sex: '0', bloodpressure: '120/80' },
  ])
})

test('the list of fans loads page by page, and a search without results keeps the search box', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/grow/fansCheck/FansCheck', user: 'main' })
  // Row 19, counted from 0, is the twentieth. Scrolling to it brings the list near its end, so
  // that the rest loads.
  await page.getByRole('listitem').nth(19).scrollIntoViewIfNeeded()
  await expect(getTopPage(page)).toContainText('没有更多了')
  await page.getByRole('searchbox').fill(' 无此人 ')
  await page.keyboard.press('Enter')
  await expect(getTopPage(page)).toContainText('暂无数据')
  await expect(page.getByRole('searchbox')).toBeVisible()
  // The search starts again on page 1, and the spaces around the keyword are sent as typed.
  expect(getSentFields(server, '/getFansList').at(-1)).toMatchObject({ keyword: ' 无此人 ', pageNumber: '1' })
})

test.describe(() => {
  // Set inside a group of its own, so that the other tests keep their platform.
  test.use({ os: 'ios' })
  test('the version that Apple is examining shows credits instead of the dashboard', async ({ startApp }) => {
    const page = await startApp({ path: '/pages/growth/Growth', user: 'main' })
    await expect(getButton(page, '学分规则')).toBeVisible()
    await expect(getButton(page, '开始检测')).toBeHidden()
    await tap(page, /^学习课程/)
    await expect(page).toHaveURL(/StudyTime\?source=.+&integral=36&type=1&typeCode=1$/)
  })
})
