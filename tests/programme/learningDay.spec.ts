/** What a student does on a learning day: a lesson with homework, a questionnaire, and reframing exercises. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { findStudent } from '../../server/database/practice/activities.ts'
import { findPeriod } from '../../server/database/programme/periods.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { WITHOUT_HOME_POPUP } from '../support/homePopups.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { answerRequiredQuestions, fillAllInputs } from './forms.ts'
import { HOME_PATH, REFRAME_SCENE_PATH } from './pagePaths.ts'
import {
  CONTENT,
  CURRENT_PERIOD_ID,
  MAIN_STUDENT,
  MAIN_STUDENT_IN_EXAM_PERIOD,
  ONBOARDING_FINISHED,
} from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const OTHER_STUDENT_ID = MAIN_STUDENT_IN_EXAM_PERIOD.studentId
const START_OPTIONS = {
  path: HOME_PATH,
  user: 'main',
  // The phone remembers the student id of the period that was opened last. Here, that was another period.
  localStorage: { ...ONBOARDING_FINISHED, studentId: OTHER_STUDENT_ID },
} as const

test('a new student goes through the onboarding, a lesson and its homework', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: '/pages/index/Index', user: 'main', localStorage: WITHOUT_HOME_POPUP })

  await test.step('The daily check-in takes place when the student starts to learn, and not before', async () => {
    await tap(page, '实战班')
    await tap(page, /第21期/)
    await expectText(page, '看见情绪')
    expect(getSentFields(server, 'onlinePracticeSignIn')).toEqual([])
    server.overrideNextResponse('onlinePracticeSignIn', { status: 500 })
    await tap(page, '开始学习')
    await expect.poll(getToasts).toContain('签到未完成，请重试开始学习')
    await tap(page, '开始学习')
    await expectText(page, '0/7 完成')
  })

  await test.step('The lesson can be completed at its end', async () => {
    await tap(page, /^去学习：孩子撒谎了/)
    await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
    await page.getByText('本节内容到这里').evaluate((end) => end.scrollIntoView({ block: 'center' }))
    await tap(page, '完成本节学习')
    await expect(page.getByRole('dialog', { name: '本节已完成' })).toBeVisible()
    await page.goBack() // closes the dialog
    await expect(page.getByRole('dialog')).toBeHidden()
  })

  await test.step('The homework of the class is listed below the lesson', async () => {
    await tap(page, /^全部作业/)
    await expect(getButton(page, /^查看.+的作业$/)).toHaveCount(10)
    await tap(page, '查看更多作业')
    await expect(getButton(page, /^查看.+的作业$/)).toHaveCount(15)
  })

  const homeworkInput = page.getByLabel('作业内容')
  await test.step('Unfinished homework is kept on the phone, and can be saved as a draft', async () => {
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
  })

  await test.step('Homework with forbidden words has to be changed', async () => {
    const text = '我先蹲下来，听他把话说完。'.repeat(8)
    await homeworkInput.fill(`${text}加微信`)
    await tap(page, '提交作业')
    await expect(getTopPage(page).locator('mark')).toHaveText('加微信')
    await homeworkInput.fill(text)
    // After a reload, the form shows the text from the phone, and not the draft from the server.
    await page.reload()
    await expect(homeworkInput).toHaveValue(text)
    await tap(page, '提交作业')
  })

  await test.step('The submitted homework has a record', async () => {
    // There is no page below after the reload, so the app opens the home page of the period.
    await tap(page, '知道了')
    await expectText(page, '2/7 完成')
    await tap(page, /^查看已完成内容：孩子撒谎了.*作业$/)
    const { activityId, studentId } = MAIN_STUDENT
    const recordUrl = `record/Index\\?activityId=${activityId}&studentId=${studentId}&recordId=\\d+&recordType=COURSE`
    await expect(page).toHaveURL(new RegExp(recordUrl))
  })

  // The mock server has a handler for every request of this test, and none of them has crashed.
  expect(server.errors).toEqual([])
})

/** Expects that the phone has no drafts and no unconfirmed submissions any more. */
const expectNoDrafts = (page: Page) =>
  expect
    .poll(() => page.evaluate(() => Object.keys(localStorage).filter((key) => /^(unsent|attempt):/.test(key))))
    .toEqual([])

/** Submits the questionnaire with the first answer 早上出门前. */
function submitQuestionnaireFromOtherPhone(db: Database) {
  const { contentItems } = findPeriod(db, CURRENT_PERIOD_ID)!
  getStudyRecords(db).questionnaireAnswers.push({
    id: 1,
    student: findStudent(db, MAIN_STUDENT.studentId)!,
    contentItem: contentItems.find(({ id }) => id === CONTENT.questionnaireOfDay8.contentId)!,
    submittedAt: 1,
    answers: ['0', ['1'], 3, ''],
  })
}

test('a questionnaire keeps its answers, and shows those that were submitted from another phone', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp(START_OPTIONS)

  await test.step('The answers are kept when the app is closed', async () => {
    await tap(page, /^去完成：这一段/)
    await page.getByLabel('午休的时候').check()
    await tap(page, '提交问卷')
    await expectText(page, '请先完成第 2 题')
    await answerRequiredQuestions(page)
    await page.goto('about:blank')
    await page.goto(`${server.url}/#${HOME_PATH}`)
    await tap(page, /^去完成：这一段/)
    await expectText(page, '3 / 4')
  })

  await test.step('The answers from the other phone count, and the student can still read these', async () => {
    submitQuestionnaireFromOtherPhone(server.db)
    server.overrideNextResponse('/progress', { status: 500 })
    await tap(page, '提交问卷')
    await tap(page, '重试同步进度')
    await expectText(page, '此前已提交，以先前的内容为准')
    await expect(page.getByLabel('早上出门前')).toBeChecked()
    await tap(page, '查看我填写的')
    await expect(page.getByLabel('午休的时候')).toBeChecked()
    await tap(page, '不需要了')
    await expect(page.getByLabel('早上出门前')).toBeChecked()
    await tap(page, '返回学习安排')
    expect(getSentFields(server, 'saveQuestionnaireAnswer')).toHaveLength(1)
  })

  await expectNoDrafts(page)
})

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

  // The home page has stored the right student id. In the meantime, the student opens the other period again.
  await page.evaluate((id) => localStorage.setItem('studentId', String(id)), OTHER_STUDENT_ID)
  await tap(page, '提交训练结果')
  await expect(getButton(page, '查看已完成内容：七步转念练习')).toBeVisible()
  expect(getSentFields(server, 'saveHomework')[0]).toMatchObject({
    studentId: String(MAIN_STUDENT.studentId),
    content: expect.stringMatching(/^【真实家庭场景】\n一句\n\n【/), // without the spaces around the answers
  })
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
