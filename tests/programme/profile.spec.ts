/** The enrollment profile. Students can submit it once in each period. */

import type { Page } from '@playwright/test'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getTopPage, readLocalStorage, tap } from '../support/pageActions.ts'
import { fillProfile } from './forms.ts'
import { EMPTY_PROFILE_PATH, getProgrammePath } from './pagePaths.ts'
import { EXAM_PERIOD_ID, MAIN_STUDENT_IN_EXAM_PERIOD, ONBOARDING_FINISHED } from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const MAIN_USER_ID = 1001
const DRAFT_KEY = `unsent:${MAIN_USER_ID}:profile:${EXAM_PERIOD_ID}`
/** Earlier versions of the app stored the draft under this key. */
const OLD_DRAFT_KEY = `zarvic-profile-draft:v1:${MAIN_STUDENT_IN_EXAM_PERIOD.studentId}:${EXAM_PERIOD_ID}`
const getNameInput = (page: Page) => getTopPage(page).getByPlaceholder('请输入姓名')

test('the draft is kept until the profile is submitted, even if the storage is full by then', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({
    path: getProgrammePath('home/Index', { activityId: EXAM_PERIOD_ID, tab: 'course' }),
    user: 'main',
    localStorage: {
      ...ONBOARDING_FINISHED,
      [OLD_DRAFT_KEY]: { version: 1, updatedAt: 1, values: { occupation: '教师' } },
    },
  })

  await test.step('The draft from an earlier version of the app is used', async () => {
    await tap(page, '去学习：入学信息卡')
    await expect(page.getByPlaceholder('请输入职业')).toHaveValue('教师')
  })

  await test.step('An incomplete profile is not submitted', async () => {
    await getNameInput(page).fill('李小鹿')
    await tap(page, '提交资料')
    await expectText(page, '请填写推荐老师')
    await tap(page, '返回')
    await expectText(page, '本期课程')
  })

  await test.step('A link that opens the profile for reading leaves the draft as it is', async () => {
    // The app starts again for each address, so the toast is a new one.
    const profileUrl = `${server.url}/#${EMPTY_PROFILE_PATH}`
    await page.goto(`${profileUrl}&finish=1`)
    await expect(getNameInput(page)).toBeDisabled()
    await page.goto(profileUrl)
    await expect(getNameInput(page)).toHaveValue('李小鹿')
    await expect.poll(getToasts).toContain('已恢复上次草稿')
  })

  await test.step('The profile can be submitted while the storage is full', async () => {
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
})

test('a profile from another phone counts, and the student can still read the draft on this phone', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: EMPTY_PROFILE_PATH, user: 'main' })
  await fillProfile(page, '李小鹿')
  const profileFromOtherPhone = { fields: { name: '另一台手机' }, submittedAt: 1 }
  getStudyRecords(server.db).profilesByStudentId.set(MAIN_STUDENT_IN_EXAM_PERIOD.studentId, profileFromOtherPhone)
  await tap(page, '提交资料')
  await expect(getNameInput(page)).toHaveValue('另一台手机')
  await expect.poll(getToasts).toContain('此前已提交，以先前的内容为准')

  // The student looks at the draft, and then discards it.
  await page.reload()
  await tap(page, '查看我填写的')
  await expect(getNameInput(page)).toHaveValue('李小鹿')
  await expect(getNameInput(page)).toBeDisabled()
  await tap(page, '不需要了')
  await expect(getNameInput(page)).toHaveValue('另一台手机')
  expect(await readLocalStorage(page, DRAFT_KEY)).toBeNull()
})
