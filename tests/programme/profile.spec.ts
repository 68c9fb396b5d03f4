import type { Page } from '@playwright/test'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getTopPage, readLocalStorage, tap } from '../support/pageActions.ts'
import { fillProfile } from './forms.ts'
import { EMPTY_PROFILE_PATH, EXAM_STUDENT, getPath, ONBOARDING_FINISHED, PERIOD_WITH_EXAM_ID } from './seedData.ts'

/** The enrollment profile. Students can submit it once in each period. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const DRAFT_KEY = 'unsent:1001:profile:402'
/** Earlier versions of the app stored the draft under this key. */
const OLD_DRAFT_KEY = 'zarvic-profile-draft:v1:402001:402'
const getNameInput = (page: Page) => getTopPage(page).getByPlaceholder('请输入姓名').first()

test('the draft is kept until the profile is submitted, even if the storage is full by then', async ({
  startApp,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({
    path: getPath('home/Index', { activityId: PERIOD_WITH_EXAM_ID, tab: 'course' }),
    user: 'main',
    localStorage: {
      ...ONBOARDING_FINISHED,
      [OLD_DRAFT_KEY]: { version: 1, updatedAt: 1, values: { occupation: '教师' } },
    },
  })

  await test.step('The draft of an earlier app version is used', async () => {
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
    const readOnlyUrl = page.url().replace(/#.*/, `#${EMPTY_PROFILE_PATH}&finish=1`)
    await page.goto(readOnlyUrl)
    await expect(getNameInput(page)).toBeDisabled()
    await page.goto(readOnlyUrl.replace('&finish=1', ''))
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

test('if another phone was faster, its profile is shown, and the draft can still be read', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: EMPTY_PROFILE_PATH, user: 'main' })
  await fillProfile(page, '李小鹿')
  const profileOfOtherPhone = { fields: { name: '另一台手机' }, submittedAt: 1 }
  getStudyRecords(server.db).profilesByStudentId.set(EXAM_STUDENT.studentId, profileOfOtherPhone)
  await tap(page, '提交资料')
  await expect(getNameInput(page)).toHaveValue('另一台手机')
  expect(await getToasts()).toContain('此前已提交，以先前的内容为准')

  await page.reload()
  await tap(page, '查看我填写的')
  await expect(getNameInput(page)).toHaveValue('李小鹿')
  await expect(getNameInput(page)).toBeDisabled()
  await tap(page, '不需要了')
  await expect(getNameInput(page)).toHaveValue('另一台手机')
  expect(await readLocalStorage(page, DRAFT_KEY)).toBeNull()
})
