/** Health self-checks with the multi-step forms. `legacyCheck.spec.ts` tests the old form, which has a single page. */

import { CHECK_CATEGORY, CHECK_SOURCE, SELF_CHECK_SEX } from '../../src/apis/records/selfCheck.ts'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { completeStep, getTag } from './checkActions.ts'
import { FORM_ID, ITEM, LATEST_CHECK_ID, SECOND_LATEST_CHECK_ID } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/** The server's field `remark` has three flags: whether the form asked for good habits, bad habits and past diseases. */
const ASKED_FOR_ALL_CATEGORIES = '1,1,1'
const ASKED_FOR_GOOD_HABITS = '1,0,0'

test('a user interrupts a check, resumes and submits it', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: '/pages/grow/checkList/CheckList', user: 'main' })

  await test.step('starts a check, and closes the app', async () => {
    await tap(page, /^健康自检表/)
    await tap(page, '自己检测')
    await tap(page, '我已阅读，开始检测')
    await tap(page, '女性')
    await completeStep(page, '每天吃早餐', '饭后散步') // Good habits
    await completeStep(page, '久坐不动') // Bad habits
    await expect(getTag(page, '便秘')).toBeVisible() // The first symptoms
    await page.goto('about:blank') // Closes the app.
  })

  await test.step('resumes the check with all earlier answers, and submits it with a double tap', async () => {
    await page.goto(
      `${server.url}/#/pages/grow/checkIntro/CheckIntro?id=${FORM_ID.MAIN}&source=${CHECK_SOURCE.FORM_LIST}`,
    )
    await tap(page, '自己检测')
    await tap(page, '我已阅读，开始检测')
    await expect(getButton(page, '继续填写')).toBeVisible()
    await page.goBack() // The back key closes the question, but keeps the answers.
    await tap(page, '自己检测')
    await tap(page, '我已阅读，开始检测')
    await tap(page, '继续填写')
    await tap(page, '女性')
    await expect(getTag(page, '饭后散步')).toBeChecked()
    await completeStep(page) // Good habits
    await expect(getTag(page, '久坐不动')).toBeChecked()
    await completeStep(page) // Bad habits
    await completeStep(page, '肩颈酸痛', '入睡困难') // Symptoms
    await completeStep(page, '贫血') // Diseases
    await expect(page.getByLabel('姓名')).toHaveValue('陆晓雯')
    await getButton(page, '确认无误提交').dblclick()

    // The result is compared with the latest check of the seed data, which has seven symptoms: 肩颈酸痛 is one of them,
    // 入睡困难 is new, and the other six are gone.
    await expect(getTopPage(page).getByRole('button')).toContainText(['新增1项', '待改善1项', '已改善6项'])
    const [sentCheck] = getSentFields(server, '/submitSelfCheck')
    expect(sentCheck).toMatchObject({
      sex: String(SELF_CHECK_SEX.FEMALE),
      // In the order of the form, not of the taps.
      itemIds: `${ITEM.INSOMNIA},${ITEM.STIFF_NECK}`,
      habitIds: `${ITEM.BREAKFAST},${ITEM.WALK_AFTER_MEALS},${ITEM.SITTING_TOO_LONG}`,
      diseaseIds: String(ITEM.ANEMIA),
      remark: ASKED_FOR_ALL_CATEGORIES,
      source: CHECK_SOURCE.FORM_LIST,
    })
  })

  await test.step('goes back to the introduction, and finds the check in the list of results', async () => {
    await tap(page, '返回')
    await tap(page, '检测结果')
    await tap(page, '我的自检表')
    await expectText(page, '症状2项')
    // By now, a second submission would have arrived.
    expect(getSentFields(server, '/submitSelfCheck'), 'the second tap sent nothing').toHaveLength(1)
  })
})

test('a user compares two checks, and writes a post about the improvement', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/grow/selfCheck/SelfCheck', user: 'main', localStorage: ALBUM_ALLOWED })

  await test.step('selects the two latest checks', async () => {
    await tap(page, '自检表对比')
    const checkboxes = getTopPage(page).getByRole('checkbox')
    await expect(checkboxes).toHaveCount(4)
    // The list starts with the oldest check.
    const [, thirdLatest, secondLatest, latest] = await checkboxes.all()
    await secondLatest.click()
    await latest.click()
    await thirdLatest.click() // Only two checks can be selected.
    await expect.poll(getToasts).toContain('最多选择两个自检表对比')
    await tap(page, '对比')
    await expect(page).toHaveURL(new RegExp(`NewContrastDetail\\?id=${SECOND_LATEST_CHECK_ID}%2C${LATEST_CHECK_ID}$`))
    await expect(getTopPage(page)).toContainText(/上次：\d+岁 ｜ 163cm ｜ 67kg/)
  })

  await test.step('writes a post about the symptoms that are gone, and changes a text that the server rejects', async () => {
    await tap(page, /^已改善/)
    await expectText(page, '反复长痘') // Only the earlier check has this symptom.
    await tap(page, '分享一下您是如何改善这些症状的')
    await page.getByLabel('正文').fill('早睡能根治') // The server rejects promises of a cure (根治).
    await tap(page, '添加图片')
    await pickFromAlbum(page, createPhoto('a'))
    await expect(getButton(page, '查看图片1')).toBeVisible()
    await tap(page, '发布')
    await tap(page, /点击修改/)
    await page.getByLabel('正文').fill('早睡\n真的有用')
    await tap(page, '发布')
    await expect(page).toHaveURL(/SymptomList/)
    const [_rejectedPost, acceptedPost] = getSentFields(server, '/selfCheckLearningCircle')
    expect(acceptedPost).toMatchObject({
      content: '早睡\r\n真的有用', // The server expects Windows line breaks.
      type: String(CHECK_CATEGORY.SYMPTOMS),
      imgList: expect.stringMatching(/^http/),
    })
  })

  await test.step('opens the post from the comparison', async () => {
    await tap(page, '返回')
    await tap(page, /真的有用/)
    await expect(page).toHaveURL(/TrendDetail/)
    await expectText(page, '健康自测')
  })
})

test("a form for women skips the question about the user's sex, and steps without tags", async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: `/pages/grow/checkIntro/CheckIntro?id=${FORM_ID.MOTHERS}`, user: 'main' })
  await tap(page, '自己检测')
  await completeStep(page, '白天疲倦') // Symptoms
  await expect(getTag(page, '饭后散步')).toBeVisible()
  await tap(page, '上一步')
  await expect(getTag(page, '白天疲倦')).toBeChecked()
  await completeStep(page) // Symptoms
  await completeStep(page, '饭后散步') // Good habits
  await expect(page.getByLabel('姓名')).toHaveValue('陆晓雯')
  await tap(page, '确认无误提交')

  await expect(page.getByRole('tab')).toHaveText([/症状\s*\(1项\)/, /好习惯\s*\(1项\)/])
  expect(getSentFields(server, '/submitSelfCheck')).toMatchObject([
    { id: String(FORM_ID.MOTHERS), sex: String(SELF_CHECK_SEX.FEMALE), remark: ASKED_FOR_GOOD_HABITS },
  ])
})
