/** The final exam, and the license that students get by passing it. */

import type { Page } from '@playwright/test'
import { getExamState, PAPER_SIZE } from '../../server/programme/exam.ts'
import { QUESTIONS } from '../../server/programme/examQuestions.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, tap, tapOnScreen, tapSamePosition } from '../support/pageActions.ts'
import { captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { EXAM_PATH } from './pagePaths.ts'
import { MAIN_STUDENT_IN_EXAM_PERIOD } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/** The size of the template on which the app draws the license. */
const LICENSE_SIZE = { width: 934, height: 1685 }

/** Chooses an option of the question on screen. The ids of the options are their positions, counted from 1. */
const chooseOption = (page: Page, optionId: number) =>
  page
    .locator('.option')
    .nth(optionId - 1)
    .click()

/**
 * Answers all questions, and submits the paper. For `wrong` answers, this chooses the last option of each question.
 * Some of them are right, but not enough to pass.
 */
async function takeExam(page: Page, answers: 'right' | 'wrong') {
  await tap(page, '开始考试')
  for (let questionNumber = 1; questionNumber <= PAPER_SIZE; questionNumber++) {
    await expectText(page, `第 ${questionNumber} / ${PAPER_SIZE} 题`)
    const questionText = await getTopPage(page).locator('main h1').textContent()
    const { correctOptionIds, optionLabels } = QUESTIONS.find(({ text }) => text === questionText)!
    const lastOptionId = optionLabels.length
    const optionIds = answers === 'right' ? correctOptionIds : [lastOptionId]
    for (const optionId of optionIds) await chooseOption(page, optionId)
    await tap(page, questionNumber < PAPER_SIZE ? '下一题' : '提交试卷')
  }
}

test('a student fails the exam, passes it despite a bad connection, and gets the license', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({ path: EXAM_PATH, user: 'main' })

  await test.step('The student fails the exam', async () => {
    await takeExam(page, 'wrong')
    await expectText(page, '本次未通过')
  })

  await test.step('The student passes the exam, although two requests fail', async () => {
    await tap(page, '再考一次')
    server.overrideResponses('exam/submit', { status: 500 }, { count: 2 })
    await takeExam(page, 'right')
    await tap(page, '重试提交')
    await expectText(page, '本次结业考试已通过')
    const submissionIds = getSentFields(server, 'exam/submit').map(({ submissionId }) => submissionId)
    const [firstExamId, ...secondExamIds] = submissionIds
    // The app has sent the second exam three times: at first, automatically after the error, and after the tap. All
    // three requests need the same id, so that the server counts them as one exam.
    expect(secondExamIds).toHaveLength(3)
    expect(new Set(secondExamIds).size).toBe(1)
    expect(secondExamIds).not.toContain(firstExamId)
  })

  await test.step('The student saves the license as a picture', async () => {
    await tap(page, '★ 查看我的Zarvic驾照')
    const picture = await captureSavedPicture(page, () => tap(page, '保存驾照'))
    expect(readPngSize(picture)).toEqual(LICENSE_SIZE)
  })

  await test.step("The license appears among the student's certificates", async () => {
    await startApp({ path: '/pages/practicalUser/wallOfFame/WallOfFame', user: 'main' })
    const license = page.getByRole('listitem').filter({ hasText: '第20期' })
    await license.getByRole('button', { name: '查看详情' }).click()
    await expectText(page, `证书编号：ZV-${MAIN_STUDENT_IN_EXAM_PERIOD.studentId}`)
  })
})

test('an accidental double tap does not skip a question', async ({ startApp }) => {
  const page = await startApp({ path: EXAM_PATH, user: 'main' })
  const STEPS = [
    { button: '开始考试', questionNumber: 1 },
    { button: '下一题', questionNumber: 2 },
    { button: '下一题', questionNumber: 3 },
    { button: '上一题', questionNumber: 2 },
    { button: '下一题', questionNumber: 3 },
  ]
  for (const { button, questionNumber } of STEPS) {
    await tap(page, button)
    await tapSamePosition(page)
    await expectText(page, `第 ${questionNumber} / ${PAPER_SIZE} 题`)
    // If the second tap counted, it would try to leave the new question without an answer, which causes an alert.
    await expect(page.getByRole('alert')).toHaveCount(0)
    // These questions have a single answer. Choosing it again, after the step back, keeps it.
    await chooseOption(page, 1)
  }
})

test('a student can take the exam again if the response to the first one was lost', async ({ startApp, server }) => {
  getExamState(server.db).paperSize = 1
  const page = await startApp({ path: EXAM_PATH, user: 'main' })
  await tap(page, '开始考试')
  await chooseOption(page, 1)
  // The server receives the exam, but the response is lost. The app then sends the exam again, and that fails, too.
  server.overrideNextResponse('exam/submit', { dropResponse: true })
  server.overrideNextResponse('exam/submit', { status: 500 })
  await tap(page, '提交试卷')
  await expectText(page, '重试提交')

  await page.reload()
  await tap(page, '再考一次')
  await tap(page, '开始考试')
  await expectText(page, '第 1 / 1 题')
})

test('the app asks before a student leaves a started exam', async ({ startApp }) => {
  const page = await startApp({ path: EXAM_PATH, user: 'main' })
  await tap(page, '开始考试')
  await chooseOption(page, 1)
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('退出本次答题？')
  await tapOnScreen(page, '退出答题')
  await expect(page).toHaveURL(/zarvic\/my\/Index/)
})
