import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { findStudent } from '../../server/database/practice/activities.ts'
import { findPeriod } from '../../server/database/programme/periods.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { fillAllInputs } from './forms.ts'
import {
  CONTENT,
  CURRENT_PERIOD_ID,
  EXAM_STUDENT,
  HOME_PATH,
  MAIN_STUDENT,
  ONBOARDING_FINISHED,
  REFRAME_SCENE_PATH,
} from './seedData.ts'

/** What a student does on a learning day: a lesson with homework, a questionnaire, and reframing exercises. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a new student goes through the onboarding, a lesson and its homework', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const WITHOUT_POPUPS = { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 }
  const page = await startApp({ path: '/pages/index/Index', user: 'main', localStorage: WITHOUT_POPUPS })

  await test.step('The onboarding signs the student in', async () => {
    await tap(page, '实战班')
    await tap(page, /第21期/)
    await expectText(page, '看见情绪')
    expect(getSentFields(server, 'onlinePracticeSignIn')).toEqual([])
    server.overrideResponse('onlinePracticeSignIn', { status: 500 })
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
    await page.goBack()
    await expect(page.getByRole('dialog')).toBeHidden()
  })

  await test.step('The homework of the class is below the lesson', async () => {
    await tap(page, /^全部作业/)
    await expect(getButton(page, /^查看.+的作业$/)).toHaveCount(10)
    await tap(page, '查看更多作业')
    await expect(getButton(page, /^查看.+的作业$/)).toHaveCount(15)
  })

  const homeworkInput = page.getByLabel('作业内容')
  await test.step('Unfinished homework is kept on the phone and can be saved as a draft', async () => {
    await tap(page, /^写作业：/)
    await homeworkInput.fill('  写了一半  ')
    await expectText(page, '还需 96 字')
    await tap(page, '返回')
    await tap(page, /^写作业：/)
    await expect(homeworkInput).toHaveValue('  写了一半  ')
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
    // After a reload, the text on the phone wins over the draft on the server.
    await page.reload()
    await expect(homeworkInput).toHaveValue(text)
    await tap(page, '提交作业')
  })

  await test.step('The submitted homework has a record', async () => {
    // There is no page below after the reload, so the app opens the home page of the period.
    await tap(page, '知道了')
    await expectText(page, '2/7 完成')
    await tap(page, /^查看已完成内容：孩子撒谎了.*作业$/)
    await expect(page).toHaveURL(/record\/Index\?activityId=401&studentId=401001&recordId=\d+&recordType=COURSE/)
  })
  expect(server.errors).toEqual([])
})

test('a student submits the questionnaire, a reframe scene and the older reframe form', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({
    path: HOME_PATH,
    user: 'main',
    // The last class that was opened on this phone was another one.
    localStorage: { ...ONBOARDING_FINISHED, studentId: EXAM_STUDENT.studentId },
  })

  await test.step('The questionnaire keeps its answers when the app is closed', async () => {
    await tap(page, /^去完成：这一段/)
    await page.getByLabel('午休的时候').check()
    await tap(page, '提交问卷')
    await expectText(page, '请先完成第 2 题')
    await page.getByLabel('蹲下来说话').check()
    await tap(page, '8')
    await page.goto('about:blank')
    await page.goto(`${server.url}/#${HOME_PATH}`)
    await tap(page, /^去完成：这一段/)
    await expectText(page, '3 / 4')
  })

  await test.step('If another phone was faster, the questionnaire shows the answers of that phone', async () => {
    const { contentItems } = findPeriod(server.db, CURRENT_PERIOD_ID)!
    getStudyRecords(server.db).questionnaireAnswers.push({
      id: 1,
      student: findStudent(server.db, MAIN_STUDENT.studentId)!,
      contentItem: contentItems.find(({ id }) => id === CONTENT.questionnaireOfDay8.contentId)!,
      submittedAt: 1,
      answers: ['0', ['1'], 3, ''],
    })
    server.overrideResponse('/progress', { status: 500 })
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

  await test.step('The reframe scene needs both answers, and keeps them if the request fails', async () => {
    await tap(page, /^去完成：试卷/)
    await page.getByLabel('有没有别的可能').fill('他也怕')
    await tap(page, '完成今天的转念')
    await expect.poll(getToasts).toContain('请手动填写“能不能换句话说”')
    await page.getByLabel('能不能换句话说').fill('我看到了')
    server.overrideResponse('training/submit', { status: 500 })
    await tap(page, '完成今天的转念')
    await expect.poll(getToasts).toContain('网络异常，还没有提交成功，请再试一次')
    await page.goBack()
    await tap(page, /^去完成：试卷/)
    await tap(page, '完成今天的转念')
    await expectText(page, '2/7 完成')
  })

  await test.step('The older reframe form keeps its answers, and sends them as homework of this period', async () => {
    const OLDER_FORM = '去学习：七步转念练习'
    await page.getByRole('tab', { name: '课程' }).click()
    await tap(page, /^第7学习日/)
    await tap(page, OLDER_FORM)
    await expectText(page, '记录实践后的结果')
    await fillAllInputs(page, ' 一句 ')
    await page.goBack()
    await tap(page, OLDER_FORM)
    await expect(page.getByLabel('记录实践后的结果')).toHaveValue(' 一句 ')
    await page.evaluate((id) => localStorage.setItem('studentId', String(id)), EXAM_STUDENT.studentId)
    await tap(page, '提交训练结果')
    await expect(getButton(page, '查看已完成内容：七步转念练习')).toBeVisible()
    expect(getSentFields(server, 'saveHomework')[0]).toMatchObject({
      studentId: String(MAIN_STUDENT.studentId),
      content: expect.stringMatching(/^【真实家庭场景】\n一句\n\n【/),
    })
  })

  const getDraftKeys = () =>
    page.evaluate(() => Object.keys(localStorage).filter((key) => /^(unsent|attempt):/.test(key)))
  expect(await getDraftKeys()).toEqual([])
})

test('answers from another phone are offered as a second draft', async ({ startApp, server }) => {
  const page = await startApp({ path: REFRAME_SCENE_PATH, user: 'main' })
  const possibilityInput = page.getByLabel('有没有别的可能')
  await possibilityInput.fill('他也怕')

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
