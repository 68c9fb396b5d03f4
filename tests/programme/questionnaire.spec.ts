/** The questionnaire of a learning day, which students can submit once. */

import type { Database } from '../../server/core/database.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getSentFields, tap } from '../support/pageActions.ts'
import { answerRequiredQuestions, expectNoDrafts } from './forms.ts'
import { HOME_PATH, QUESTIONNAIRE_PATH } from './pagePaths.ts'
import { CONTENT, getStudentItem, OTHER_PERIOD_OPENED_LAST } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

const START_OPTIONS = { path: HOME_PATH, user: 'main', localStorage: OTHER_PERIOD_OPENED_LAST } as const
/**
 * Matches only the start of the button's label, so the rest of the title doesn't matter.
 */
const QUESTIONNAIRE_BUTTON = /^去完成：这一段/

test('the answers to a questionnaire are kept when the app is closed', async ({ startApp, server }) => {
  const page = await startApp(START_OPTIONS)
  await tap(page, QUESTIONNAIRE_BUTTON)
  await page.getByLabel('午休的时候').check()
  await tap(page, '提交问卷')
  // Only the first question has an answer so far, so the second is the first one to be reported.
  await expectText(page, '请先完成第 2 题')
  await answerRequiredQuestions(page)

  // Leaving for an empty page unloads the app. Going straight to the home page would only change
  // the part after `#`, and the answers could survive in memory instead of in the storage.
  await page.goto('about:blank')
  await page.goto(`${server.url}/#${HOME_PATH}`)
  await tap(page, QUESTIONNAIRE_BUTTON)
  // Three of the four questions have an answer; the optional text is still empty.
  await expectText(page, '3 / 4')
})

/**
 * Adds answers directly to the server's records, without a request. It has to run after the page
 * has loaded the questionnaire, because the page would otherwise show these answers from the
 * start.
 */
function submitFromOtherPhone(db: Database) {
  getStudyRecords(db).questionnaireAnswers.push({
    ...getStudentItem(db, CONTENT.questionnaireOfDay8),
    id: 1,
    submittedAt: 1,
    answers: [
      '0', // The first option, 早上出门前.
      ['1'], // This question allows several options.
      3, // A score.
      '', // The text is optional.
    ],
  })
}

test('the answers from another phone are kept, and the student can still read those on this phone', async ({
  startApp,
  server,
}) => {
  const page = await startApp(START_OPTIONS)
  await tap(page, QUESTIONNAIRE_BUTTON)
  await answerRequiredQuestions(page) // Selects 午休的时候.
  submitFromOtherPhone(server.db)
  // After the server has rejected the answers, the app still has to report the questionnaire as completed.
  server.overrideNextResponse('/progress', { status: 500 })
  // The override applies to one response only, so the first report of the progress fails and the
  // retry succeeds.
  await tap(page, '提交问卷')
  await tap(page, '重试同步进度')
  await expectText(page, '此前已提交，以先前的内容为准')
  // The selected option shows whose answers are on screen: this one comes from the other phone,
  // and 午休的时候 from this phone.
  await expect(page.getByLabel('早上出门前')).toBeChecked()

  await tap(page, '查看我填写的')
  await expect(page.getByLabel('午休的时候')).toBeChecked()
  await tap(page, '不需要了')
  await expect(page.getByLabel('早上出门前')).toBeChecked()
  await tap(page, '返回学习安排')
  // The retry must repeat only the progress report, and not send the answers a second time.
  expect(getSentFields(server, 'saveQuestionnaireAnswer')).toHaveLength(1)
  await expectNoDrafts(page)
})

test("a questionnaire is completed even if the app can't read the answers that the server already has", async ({
  startApp,
  server,
}) => {
  const ALREADY_ANSWERED_CODE = 350092
  // This is valid JSON, but not a list, so the app can't turn it into answers.
  const NO_LIST_OF_ANSWERS = '{}'
  const page = await startApp({ path: QUESTIONNAIRE_PATH, user: 'main' })
  await answerRequiredQuestions(page)
  // Both responses have to be in place before the tap: the app first learns that answers exist,
  // and then asks for them.
  server.overrideNextResponse('saveQuestionnaireAnswer', { code: ALREADY_ANSWERED_CODE, msg: '问卷已提交' })
  server.overrideNextResponse('getQuestionnaireAnswer', { data: { content: NO_LIST_OF_ANSWERS } })
  await tap(page, '提交问卷')
  // With this request, the app reports the questionnaire as completed.
  await expect.poll(() => getSentFields(server, '/progress')).toHaveLength(1)
})
