/** The enrollment profile. Students can submit it once in each period. */

import type { Page } from '@playwright/test'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getTopPage, readLocalStorage, tap } from '../support/pageActions.ts'
import { fillProfile } from './forms.ts'
import { EMPTY_PROFILE_PATH, getProgrammePath } from './pagePaths.ts'
import { EXAM_PERIOD_ID, MAIN_STUDENT_IN_EXAM_PERIOD, MAIN_USER_ID, ONBOARDING_FINISHED } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/**
 * The key under which the app keeps the draft of this user and period. The tests read it directly,
 * to see whether a draft was written or removed.
 */
const DRAFT_KEY = `unsent:${MAIN_USER_ID}:profile:${EXAM_PERIOD_ID}`
const getNameInput = (page: Page) => getTopPage(page).getByPlaceholder('请输入姓名')

test('a draft from an earlier version of the app is restored', async ({ startApp }) => {
  // The older key contains the student id instead of the user id, so the app has to look for it
  // separately from `DRAFT_KEY`.
  const OLD_DRAFT_KEY = `zarvic-profile-draft:v1:${MAIN_STUDENT_IN_EXAM_PERIOD.studentId}:${EXAM_PERIOD_ID}`
  const oldDraft = { version: 1, updatedAt: 1, values: { occupation: '教师' } }
  // The test starts on the home page and reaches the profile by a tap, so that the back button at
  // the end has a page to return to.
  const page = await startApp({
    path: getProgrammePath('home/Index', { activityId: EXAM_PERIOD_ID, tab: 'course' }),
    user: 'main',
    localStorage: { ...ONBOARDING_FINISHED, [OLD_DRAFT_KEY]: oldDraft },
  })
  await tap(page, '去学习：入学信息卡')
  await expect(page.getByPlaceholder('请输入职业')).toHaveValue('教师')
  await tap(page, '返回')
  await expectText(page, '本期课程')
})

test('an incomplete profile is not submitted', async ({ startApp, server }) => {
  const page = await startApp({ path: EMPTY_PROFILE_PATH, user: 'main' })
  await getNameInput(page).fill('李小鹿')
  await tap(page, '提交资料')
  await expectText(page, '请填写推荐老师')
  // The error message alone would not prove that nothing was sent, so this looks into the server's
  // records.
  expect(getStudyRecords(server.db).profilesByStudentId.has(MAIN_STUDENT_IN_EXAM_PERIOD.studentId)).toBe(false)
})

test('a link that opens the profile for reading leaves the draft as it is', async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: EMPTY_PROFILE_PATH, user: 'main' })
  await getNameInput(page).fill('李小鹿')
  const profileUrl = `${server.url}/#${EMPTY_PROFILE_PATH}`
  // The two addresses differ only after the `#`, so the browser changes the page without loading
  // the document again.
  await page.goto(`${profileUrl}&finish=1`)
  await expectText(page, '已完成')
  await page.goto(profileUrl)
  await expect(getNameInput(page)).toHaveValue('李小鹿')
  await expect.poll(getToasts).toContain('已恢复上次草稿')
})

test('a profile can be submitted while the storage is full, which also removes its draft', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: EMPTY_PROFILE_PATH, user: 'main' })
  await getNameInput(page).fill('李小鹿')
  // The draft must be in the storage before writing is blocked. Otherwise the last check would
  // find `null` even if the submission removed nothing.
  await expect.poll(() => readLocalStorage(page, DRAFT_KEY)).not.toBeNull()
  // From here on, each write to the storage throws, as if it were full. Reading and removing still
  // work, which the app needs to delete the draft after the submission.
  await page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new Error('full')
    }
  })
  await fillProfile(page, '李小鹿')
  await expectText(page, '手机存储空间不足')
  await tap(page, '提交资料')
  await expect.poll(getToasts).toContain('资料已保存')
  await expectText(page, '已完成')
  expect(await readLocalStorage(page, DRAFT_KEY)).toBeNull()
})

test('a profile that was submitted from another phone is kept, and the student can still read the draft on this one', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: EMPTY_PROFILE_PATH, user: 'main' })
  await fillProfile(page, '李小鹿')
  const profileFromOtherPhone = { fields: { name: '另一台手机' }, submittedAt: 1 }
  // Written straight into the server's records after the page has loaded, so the page still shows
  // an open form and learns of the other profile only when it submits.
  getStudyRecords(server.db).profilesByStudentId.set(MAIN_STUDENT_IN_EXAM_PERIOD.studentId, profileFromOtherPhone)
  await tap(page, '提交资料')
  await expectText(page, '另一台手机')
  await expect.poll(getToasts).toContain('此前已提交，以先前的内容为准')

  // The student looks at the draft, and then discards it.
  await page.reload()
  // After the reload, the answers can only come from the storage. This shows that the rejected
  // submission has not deleted the draft.
  await tap(page, '查看我填写的')
  await expectText(page, '李小鹿')
  // The draft is shown for reading only, so its text is visible while the input for the name is
  // not.
  await expect(getNameInput(page)).toBeHidden()
  await tap(page, '不需要了')
  await expectText(page, '另一台手机')
  expect(await readLocalStorage(page, DRAFT_KEY)).toBeNull()
})
