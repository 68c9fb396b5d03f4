/** A student's way through a learning day, from the daily check-in to the submitted homework. */

import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { WITHOUT_HOME_POPUP } from '../support/homePopups.ts'
import { expectText, getButton, getSentFields, tap } from '../support/pageActions.ts'
import { HOMEWORK_TEXT } from './forms.ts'
import { getRecordPath } from './pagePaths.ts'

test.use(WITHOUT_ANIMATIONS)

test('a new student checks in, completes a lesson and submits its homework', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Triples the timeout, because the steps form one long journey in which each continues from the
  // page and the data that the previous one left.
  test.slow()
  const page = await startApp({ path: '/pages/index/Index', user: 'main', localStorage: WITHOUT_HOME_POPUP })

  await test.step('The daily check-in takes place when the student starts to learn, and not before', async () => {
    await tap(page, '实战班')
    await tap(page, /第21期/)
    await expectText(page, '看见情绪')
    // Looking at the class and its current day must not check the student in.
    expect(getSentFields(server, 'onlinePracticeSignIn')).toEqual([])
    // Only the next response fails, so the first tap shows the error, and the second tap on the
    // same button reaches the real handler and succeeds.
    server.overrideNextResponse('onlinePracticeSignIn', { status: 500 })
    await tap(page, '开始学习')
    await expect.poll(getToasts).toContain('签到未完成，请重试开始学习')
    await tap(page, '开始学习')
    await expectText(page, '0/7 完成')
  })

  await test.step('The lesson can be completed at its end', async () => {
    await tap(page, /^去学习：孩子撒谎了/)
    await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
    // The button stays disabled until the end of the text has been on screen, so the test scrolls
    // there.
    await page.getByText('本节内容到这里').evaluate((end) => end.scrollIntoView({ block: 'center' }))
    await tap(page, '完成本节学习')
    await expect(page.getByRole('dialog', { name: '本节已完成' })).toBeVisible()
    await page.goBack() // closes the dialog
    await expect(page.getByRole('dialog')).toBeHidden()
  })

  await test.step('The homework can be submitted', async () => {
    await tap(page, /^写作业：/)
    await page.getByLabel('作业内容').fill(HOMEWORK_TEXT)
    await tap(page, '提交作业')
    await tap(page, '知道了') // closes the praise, and returns to the lesson
    await expect(page).toHaveURL(/course\/Detail/)
  })

  await test.step('The home page counts both, and leads to the submitted homework', async () => {
    await tap(page, '返回')
    // The lesson and its homework count separately, which takes the progress from 0/7 to 2/7.
    await expectText(page, '2/7 完成')
    await tap(page, /^查看已完成内容：孩子撒谎了.*作业$/)
    // The server assigned the ID during the test, so it is read from the database. The homework
    // submitted last is at the end of the list.
    const { id: recordId } = getStudyRecords(server.db).submittedHomework.at(-1)!
    await expect(page).toHaveURL(`${server.url}/#${getRecordPath({ recordId, recordType: 'COURSE' })}`)
  })

  // The mock server has a handler for every request of this test, and none of them has crashed.
  expect(server.errors).toEqual([])
})
