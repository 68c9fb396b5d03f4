/**
 * The server accepts homework and questionnaires only once. These tests submit them again: after the student has
 * already submitted them from another phone, or after the response to the first request was lost.
 */

import type { Database } from '../../server/core/database.ts'
import { findStudent } from '../../server/database/practice/activities.ts'
import { submitHomework } from '../../server/database/programme/homework.ts'
import { findPeriod } from '../../server/database/programme/periods.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { answerRequiredQuestions, fillAllInputs } from './forms.ts'
import { getHomeworkPath, QUESTIONNAIRE_PATH, REFRAME_FORM_PATH } from './pagePaths.ts'
import { CONTENT, CURRENT_PERIOD_ID, MAIN_STUDENT } from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

// Homework needs at least 100 characters.
const TEXT = '我先蹲下来，听他把话说完。'.repeat(9)
const CHANGED_TEXT = '我改好了，又写了一遍。'.repeat(10)
const TEXT_FROM_OTHER_PHONE = '这是在另一台手机上写的。'.repeat(10)

function submitFromOtherPhone(db: Database, contentId: number) {
  const student = findStudent(db, MAIN_STUDENT.studentId)!
  const contentItem = findPeriod(db, CURRENT_PERIOD_ID)!.contentItems.find(({ id }) => id === contentId)!
  const post = { content: TEXT_FROM_OTHER_PHONE }
  submitHomework(db, getStudyRecords(db), { student, contentItem }, post)
}

const FORMS = [
  {
    title: 'homework',
    path: getHomeworkPath(CONTENT.articleOfDay7),
    contentId: CONTENT.articleOfDay7.contentId,
    submitButton: '提交作业',
  },
  {
    title: 'the older reframe form',
    path: REFRAME_FORM_PATH,
    contentId: CONTENT.reframeFormOfDay7.contentId,
    submitButton: '提交训练结果',
  },
]
for (const { title, path, contentId, submitButton } of FORMS) {
  test(`${title}: the text from another phone counts, and the text on this phone stays in the form`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    const page = await startApp({ path, user: 'main' })
    await fillAllInputs(page, TEXT)
    submitFromOtherPhone(server.db, contentId)
    await tap(page, submitButton)
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, TEXT_FROM_OTHER_PHONE)
    await expect.poll(getToasts).toContain('此前已提交，以先前的内容为准')
    await page.goBack()
    await expect(getTopPage(page).getByRole('textbox').first()).toHaveValue(TEXT)

    // From now on, the link to the form leads to the record.
    await page.reload()
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, TEXT_FROM_OTHER_PHONE)
  })

  test(`${title}: after a lost response, a changed text doesn't count as submitted`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    const page = await startApp({ path, user: 'main' })
    await fillAllInputs(page, TEXT)
    // The server saves the text, but the response is lost. The app then looks for the text on the server, which fails.
    server.overrideNextResponse('saveHomework', { dropResponse: true })
    server.overrideNextResponse('getMyHomeworkList', { status: 500 })
    await tap(page, submitButton)
    await expect.poll(getToasts).toContain('网络异常，暂时不知道是否提交成功，请稍后再试')

    await fillAllInputs(page, CHANGED_TEXT)
    await tap(page, submitButton)
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, TEXT)
    await page.goBack()
    await expect(getTopPage(page).getByRole('textbox').first()).toHaveValue(CHANGED_TEXT)
    expect(getSentFields(server, 'saveHomework')).toHaveLength(2)
  })
}

test("a questionnaire is completed even if the app can't read the answers that the server already has", async ({
  startApp,
  server,
}) => {
  const ALREADY_ANSWERED_CODE = 350092
  const page = await startApp({ path: QUESTIONNAIRE_PATH, user: 'main' })
  await answerRequiredQuestions(page)
  server.overrideNextResponse('saveQuestionnaireAnswer', { code: ALREADY_ANSWERED_CODE, msg: '问卷已提交' })
  server.overrideNextResponse('getQuestionnaireAnswer', { data: { content: '{}' } })
  await tap(page, '提交问卷')
  // With this request, the app reports the questionnaire as completed.
  await expect.poll(() => getSentFields(server, '/progress')).toHaveLength(1)
})
