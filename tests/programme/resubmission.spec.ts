/**
 * The server accepts homework, and the older reframe form, only once. These tests submit them again: after the student
 * has already submitted them from another phone, or after the response to the first request was lost.
 */

import { submitHomework } from '../../server/database/programme/homework.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { fillAllInputs, HOMEWORK_TEXT } from './forms.ts'
import { getHomeworkPath, REFRAME_FORM_PATH } from './pagePaths.ts'
import { CONTENT, getStudentItem } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

const CHANGED_TEXT = '我改好了，又写了一遍。'.repeat(10)
const TEXT_FROM_OTHER_PHONE = '这是在另一台手机上写的。'.repeat(10)

const FORMS = [
  {
    title: 'homework',
    path: getHomeworkPath(CONTENT.articleOfDay7),
    contentIds: CONTENT.articleOfDay7,
    submitButton: '提交作业',
  },
  {
    title: 'the older reframe form',
    path: REFRAME_FORM_PATH,
    contentIds: CONTENT.reframeFormOfDay7,
    submitButton: '提交训练结果',
  },
]
for (const { title, path, contentIds, submitButton } of FORMS) {
  test(`${title}: the text that was submitted from another phone is kept, and the text on this phone stays in the form`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    const { db } = server
    const page = await startApp({ path, user: 'main' })
    await fillAllInputs(page, HOMEWORK_TEXT)
    submitHomework(db, getStudyRecords(db), getStudentItem(db, contentIds), { content: TEXT_FROM_OTHER_PHONE })
    await tap(page, submitButton)
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, TEXT_FROM_OTHER_PHONE)
    await expect.poll(getToasts).toContain('此前已提交，以先前的内容为准')
    await page.goBack()
    await expect(getTopPage(page).getByRole('textbox').first()).toHaveValue(HOMEWORK_TEXT)

    // From now on, the link to the form leads to the record.
    await page.reload()
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, TEXT_FROM_OTHER_PHONE)
  })

  test(`${title}: after a lost response, a changed text is not shown as submitted`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    const page = await startApp({ path, user: 'main' })
    await fillAllInputs(page, HOMEWORK_TEXT)
    // The server saves the text, but the response is lost. The app then asks the server whether it has the text, but this
    // request fails, too.
    server.overrideNextResponse('saveHomework', { dropResponse: true })
    server.overrideNextResponse('getMyHomeworkList', { status: 500 })
    await tap(page, submitButton)
    await expect.poll(getToasts).toContain('网络异常，暂时不知道是否提交成功，请稍后再试')

    // The server rejects the changed text, because it already has the first one.
    await fillAllInputs(page, CHANGED_TEXT)
    await tap(page, submitButton)
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, HOMEWORK_TEXT)
    await page.goBack()
    await expect(getTopPage(page).getByRole('textbox').first()).toHaveValue(CHANGED_TEXT)
    expect(getSentFields(server, 'saveHomework')).toHaveLength(2)
  })
}
