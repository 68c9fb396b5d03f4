/** How students write their homework. `resubmission.spec.ts` tests what happens if they submit it twice. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getTopPage, tap } from '../support/pageActions.ts'
import { HOMEWORK_TEXT } from './forms.ts'
import { getHomeworkPath, getLessonPath } from './pagePaths.ts'
import { CONTENT, ONBOARDING_FINISHED } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

test('unfinished homework is kept on the phone, and can be saved as a draft on the server', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: getLessonPath(CONTENT.articleOfDay8), user: 'main' })
  const homeworkInput = page.getByLabel('作业内容')
  // The form keeps spaces around the text, but doesn't count them.
  const unfinishedText = '  写了一半  '
  await tap(page, /^写作业：/)
  await homeworkInput.fill(unfinishedText)
  await expectText(page, '还需 96 字')
  await tap(page, '返回')
  await tap(page, /^写作业：/)
  await expect(homeworkInput).toHaveValue(unfinishedText)

  await tap(page, '保存草稿')
  await expect.poll(getToasts).toContain('草稿已保存')
  await tap(page, '返回')
  await tap(page, /^继续填写：/)
  await expect(homeworkInput).toHaveValue(/写了一半/)
})

test('homework with forbidden words has to be changed', async ({ startApp }) => {
  const page = await startApp({
    path: getHomeworkPath(CONTENT.articleOfDay8),
    user: 'main',
    localStorage: ONBOARDING_FINISHED,
  })
  const homeworkInput = page.getByLabel('作业内容')
  await homeworkInput.fill(`${HOMEWORK_TEXT}加微信`)
  await tap(page, '提交作业')
  await expect(getTopPage(page).locator('mark')).toHaveText('加微信')

  // The server has saved the rejected text as a draft. After a reload, the form still shows the newer text of the phone.
  await homeworkInput.fill(HOMEWORK_TEXT)
  await page.reload()
  await expect(homeworkInput).toHaveValue(HOMEWORK_TEXT)
  await tap(page, '提交作业')
  // There is no page below this one, so the app opens the home page of the period.
  await tap(page, '知道了')
  await expectText(page, '1/7 完成')
})
