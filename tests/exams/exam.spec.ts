/*
 * Takes a user through the formal exam in the browser, from the course page to the certificate.
 * `answerPaper` gives the right answers, and the test hands in the paper itself. The award is
 * checked both in the mock server's database and on the screen.
 */
import { getSeedUser } from '../../server/core/users.ts'
import { getAwardedCertificates } from '../../server/database/circle/certificates.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButtonOnScreen, getTopPage, tap, tapOnScreen, tapBack } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { answerPaper } from './answerPaper.ts'

test.use(WITHOUT_ANIMATIONS)

/** This user has registered and paid, but not taken the exam yet. */
const EXAMINEE = 'teamLeader'

test('a user who passes the formal exam gets a certificate', async ({ startApp, server }) => {
  test.slow() // There are ten questions to answer.
  const page = await startApp({
    path: profilePage('examRegistration/practicalClass/index?id=1'),
    user: EXAMINEE,
  })
  await tap(page, '去考试')
  await tap(page, '正式考试')
  // Shows that the exam has started. Going back earlier would leave another page, without the
  // dialog.
  await expect(getTopPage(page)).toContainText('1/10')
  await tapBack(page) // A dialog asks whether to leave the exam.
  await tapOnScreen(page, '继续考试')
  await answerPaper(page)
  await tap(page, '提交')
  // Full marks need every answer to be right, so this also checks `answerPaper`.
  await expect(getTopPage(page)).toContainText('100分')

  await tap(page, '领取证书')
  await expect(page.getByRole('dialog', { name: '领取成功' })).toBeVisible()
  const certificates = getAwardedCertificates(server.db, getSeedUser(server.db, EXAMINEE).userId)
  expect(certificates[0].title).toBe('家庭健康指导师证书')

  await tapOnScreen(page, '知道了')
  await expect(getTopPage(page).getByRole('heading', { name: '家庭健康指导师证书' })).toBeVisible()
  const certificatePicture = getButtonOnScreen(page, '查看证书大图').locator('img')
  // `naturalWidth` stays 0 while a picture is loading or if it is broken. The expectation is
  // retried until it has loaded.
  await expect(certificatePicture, 'has loaded').not.toHaveJSProperty('naturalWidth', 0)
})
