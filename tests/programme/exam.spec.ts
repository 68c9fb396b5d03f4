import type { Page } from '@playwright/test'
import { getExamState, PAPER_SIZE } from '../../server/programme/exam.ts'
import { QUESTIONS } from '../../server/programme/examQuestions.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, tap, tapAnywhere, tapSamePosition } from '../support/pageActions.ts'
import { captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { EXAM_PATH } from './seedData.ts'

/** The final exam, and the license that students get by passing it. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const chooseOption = (page: Page, optionId: number) =>
  page
    .locator('.option')
    .nth(optionId - 1)
    .click()

/**
 * Answers all questions and submits the paper. Without the right answers, this chooses the last option of each
 * question.
 */
async function takeExam(page: Page, answers: 'rightAnswers' | 'lastOptions') {
  await tap(page, '开始考试')
  for (let number = 1; number <= PAPER_SIZE; number++) {
    await expectText(page, `第 ${number} / ${PAPER_SIZE} 题`)
    const questionText = await getTopPage(page).locator('main h1').textContent()
    const { correctOptionIds, optionLabels } = QUESTIONS.find(({ questionName }) => questionName === questionText)!
    const optionIds = answers === 'rightAnswers' ? correctOptionIds : [optionLabels.length]
    for (const optionId of optionIds) await chooseOption(page, optionId)
    await tap(page, number < PAPER_SIZE ? '下一题' : '提交试卷')
  }
}

test('a student fails the exam, passes it despite a bad connection, and saves the license', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({ path: EXAM_PATH, user: 'main' })
  await takeExam(page, 'lastOptions')
  await expectText(page, '本次未通过')

  await tap(page, '再考一次')
  server.overrideResponse('exam/submit', { status: 500 }, 2)
  await takeExam(page, 'rightAnswers')
  await tap(page, '重试提交')
  await expectText(page, '本次结业考试已通过')
  // The first exam was sent once, the second one three times. All requests for one exam have the same id.
  const submissionIds = getSentFields(server, 'exam/submit').map(({ submissionId }) => submissionId)
  expect(submissionIds).toHaveLength(4)
  expect(new Set(submissionIds).size).toBe(2)

  await tap(page, '★ 查看我的Zarvic驾照')
  const picture = await captureSavedPicture(page, () => tap(page, '保存驾照'))
  expect(readPngSize(picture)).toEqual({ width: 934, height: 1685 })

  const wallOfFame = await startApp({ path: '/pages/practicalUser/wallOfFame/WallOfFame', user: 'main' })
  await wallOfFame.getByRole('listitem').filter({ hasText: '第20期' }).getByRole('button').last().click()
  await expectText(wallOfFame, '证书编号：ZV-402001')
})

test('an accidental double tap skips no question', async ({ startApp }) => {
  const page = await startApp({ path: EXAM_PATH, user: 'main' })
  for (const { button, questionNumber } of [
    { button: '开始考试', questionNumber: 1 },
    { button: '下一题', questionNumber: 2 },
    { button: '下一题', questionNumber: 3 },
    { button: '上一题', questionNumber: 2 },
    { button: '下一题', questionNumber: 3 },
  ]) {
    await tap(page, button)
    await tapSamePosition(page)
    await expectText(page, `第 ${questionNumber} / ${PAPER_SIZE} 题`)
    await expect(page.getByRole('alert')).toHaveCount(0)
    await chooseOption(page, 1)
  }
})

test('the student can take the exam again after a lost response, and is asked before leaving it', async ({
  startApp,
  server,
}) => {
  getExamState(server.db).paperSize = 1
  const page = await startApp({ path: EXAM_PATH, user: 'main' })
  await tap(page, '开始考试')
  await chooseOption(page, 1)
  server.overrideResponse('exam/submit', { dropResponse: true })
  server.overrideResponse('exam/submit', { status: 500 })
  await tap(page, '提交试卷')
  await expectText(page, '重试提交')

  await page.reload()
  await tap(page, '再考一次')
  await tap(page, '开始考试')
  await chooseOption(page, 1)
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('退出本次答题？')
  await tapAnywhere(page, '退出答题')
  await expect(page).toHaveURL(/zarvic\/my\/Index/)
})
