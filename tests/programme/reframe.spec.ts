/**
 * Reframe exercises, in which students find other explanations for what a child does. They either answer two questions
 * about a given scene, or fill in the older form, which has seven steps and is about a situation of their own.
 */

import { createApiClient } from '../support/apiClient.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getSentFields, tap } from '../support/pageActions.ts'
import { expectNoDrafts, fillAllInputs } from './forms.ts'
import { HOME_PATH, REFRAME_SCENE_PATH } from './pagePaths.ts'
import { CONTENT, MAIN_STUDENT, OTHER_PERIOD_OPENED_LAST } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

const START_OPTIONS = { path: HOME_PATH, user: 'main', localStorage: OTHER_PERIOD_OPENED_LAST } as const

test('a reframe scene needs both answers, and keeps them if the request fails', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp(START_OPTIONS)
  await tap(page, /^去完成：试卷/)
  await page.getByLabel('有没有别的可能').fill('他也怕')
  await tap(page, '完成今天的转念')
  await expect.poll(getToasts).toContain('请手动填写“能不能换句话说”')
  await page.getByLabel('能不能换句话说').fill('我看到了')
  server.overrideNextResponse('training/submit', { status: 500 })
  await tap(page, '完成今天的转念')
  await expect.poll(getToasts).toContain('网络异常，还没有提交成功，请再试一次')

  await page.goBack()
  await tap(page, /^去完成：试卷/)
  await tap(page, '完成今天的转念')
  await expectText(page, '1/7 完成')
  await expectNoDrafts(page)
})

test('answers to a reframe scene from another phone are offered in place of unsent ones', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: REFRAME_SCENE_PATH, user: 'main' })
  const possibilityInput = page.getByLabel('有没有别的可能')
  await possibilityInput.fill('他也怕')

  // Students can still change submitted answers. So the app treats those from the server as an older draft.
  const callApiFromOtherPhone = createApiClient('main', server.db)
  await callApiFromOtherPhone('submitZarvicTraining', {
    ...MAIN_STUDENT,
    contentId: CONTENT.reframeSceneOfDay8.contentId,
    answersJson: JSON.stringify({ otherPossibilities: '他想自己先扛一扛', newExpression: '我看到了' }),
  })
  await page.reload()
  await expect(possibilityInput).toHaveValue('他也怕')
  await expectText(page, '还有一份保存过的草稿：“他想自己先扛一扛”，“我看到了”')
  await tap(page, '换成这份')
  await expect(possibilityInput).toHaveValue('他想自己先扛一扛')
  await expect(page.getByLabel('能不能换句话说')).toHaveValue('我看到了')
})

test('the older reframe form keeps its answers, and sends them as homework of its own period', async ({
  startApp,
  server,
}) => {
  const page = await startApp(START_OPTIONS)
  const FORM_BUTTON = '去学习：七步转念练习'
  const lastInput = page.getByLabel('记录实践后的结果')

  await page.getByRole('tab', { name: '课程' }).click()
  await tap(page, /^第7学习日/)
  await tap(page, FORM_BUTTON)
  await lastInput.waitFor()
  await fillAllInputs(page, ' 一句 ')
  await page.goBack()
  await tap(page, FORM_BUTTON)
  await expect(lastInput).toHaveValue(' 一句 ')

  // The home page has stored the student id of this period. This simulates that the other period was opened since then.
  const { studentId: otherStudentId } = OTHER_PERIOD_OPENED_LAST
  await page.evaluate((id) => localStorage.setItem('studentId', String(id)), otherStudentId)
  await tap(page, '提交训练结果')
  await expect(getButton(page, '查看已完成内容：七步转念练习')).toBeVisible()
  expect(getSentFields(server, 'saveHomework')[0]).toMatchObject({
    studentId: String(MAIN_STUDENT.studentId),
    content: expect.stringMatching(/^【真实家庭场景】\n一句\n\n【/), // without the spaces around the answers
  })
  await expectNoDrafts(page)
})
