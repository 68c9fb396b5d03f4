/**
 * What the class monitor (班长) can do. The monitor is one of the class officers (班干部), who help to manage the class.
 */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getTopPage, tap } from '../support/pageActions.ts'
import { fillOfficerForm, NEW_OFFICER } from './forms.ts'
import { getProgrammePath } from './pagePaths.ts'
import { CURRENT_PERIOD_ID } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/** The user `main` is the monitor of this class. */
const CLASS_PAGE = { path: getProgrammePath('class/Index', { activityId: CURRENT_PERIOD_ID }), user: 'main' } as const

test('the class monitor sees who has completed an assignment', async ({ startApp, server, getToasts }) => {
  // The steps below share this page, so each one starts from what the step before it has left on
  // screen. That is why the first step has to go back to the list: the next one taps a button
  // there.
  const page = await startApp(CLASS_PAGE)
  await tap(page, '完成情况')

  await test.step('The list can be limited to a group, and leads to the records of a student', async () => {
    await tap(page, '筛选负责小组')
    await tap(page, '1组')
    await tap(page, '确定')
    // A locator is resolved again at each use. The assertion therefore retries until the first row
    // comes from group 1, and only then is that row clicked.
    const firstStudent = getTopPage(page).locator('.student').first()
    await expect(firstStudent).toContainText('1组')
    await firstStudent.click()
    await expectText(page, '本期学习记录')
    await page.goBack()
    await expectText(page, '学员名单')
  })

  await test.step('A toast says so if the list cannot be refreshed', async () => {
    // The override must be in place before the tap, because the tap sends the request.
    server.overrideNextResponse('class/completion', { status: 500 })
    await tap(page, '刷新完成情况')
    // The toast appears only after the failed response has arrived, so a single look at the toasts
    // could come too early.
    await expect.poll(getToasts).toContain('暂时无法加载完成情况')
  })

  await test.step('If the server rejects the selected group, the user can load the list with all groups', async () => {
    // This time the failure is in the `code` of the body, not in the HTTP status as in the step
    // above.
    server.overrideNextResponse('class/completion', { code: 1, msg: 'ZV_COMPLETION_FILTER_INVALID' })
    await tap(page, '刷新完成情况')
    await tap(page, '重新加载') // The page shows this button in place of the list.
    await expectText(page, '全部小组')
  })
})

test('the class monitor appoints a class officer, but not without a name and a role', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp(CLASS_PAGE)
  await tap(page, '班干部管理')
  await tap(page, '添加成员')
  // The form is still empty here. It has to stay open after the refusal, since the same form is
  // then filled in and saved again.
  await tap(page, '保存')
  await expect.poll(getToasts).toContain('请填写完整信息')
  await fillOfficerForm(page)
  await tap(page, '保存')
  const officerRow = getTopPage(page).getByRole('listitem').filter({ hasText: NEW_OFFICER.name })
  await expect(officerRow).toContainText(NEW_OFFICER.role)
})
