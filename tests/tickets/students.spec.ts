/*
 * Follows a salesperson from the list of students to an order and back, while the server's answer
 * to a postponement is replaced by an error.
 */
import { TICKET_ERROR } from '../../src/apis/records/tickets.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapOnScreen } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

test('a salesperson signs up a student, and cannot open the order any more once the student has deleted their account', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: profilePage('practicalStudent/PracticalStudent'), user: 'main' })
  const openStudent = () =>
    page
      .getByRole('button', { name: /何佳宁/ })
      .first()
      .click()

  await openStudent()
  await tapOnScreen(page, '帮TA报名')
  await tapOnScreen(page, '确定')
  await expect(getTopPage(page)).toContainText('杭州站')

  // Only the postponement fails, so the sign-up before it is real. Its `msg` is the second toast
  // below, and the last tap on the student causes the third.
  server.overrideNextResponse('adjournmentApplication', { code: TICKET_ERROR.STUDENT_DELETED, msg: '账号已注销' })
  await tapOnScreen(page, '帮TA延期')
  await tapOnScreen(page, '延期')
  await openStudent() // The app has returned to the list.
  await expect.poll(getToasts).toEqual(['报名成功', '账号已注销', '该用户已注销'])
})
