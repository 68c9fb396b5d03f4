/*
 * Follows a monitor through two tools of the class page: the completion list, with its group
 * filter and its errors, and the form that appoints a cadre. The steps share one page and run in
 * order, each starting where the one before ended. The filter set in the first step is what the
 * second one loses.
 */
import { expect, test } from '../support/app.ts'
import { expectText, getTopPage, tap } from '../support/pageActions.ts'
import { CURRENT_PERIOD_ID, getPath } from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('the monitor sees who has completed an assignment, and appoints a cadre', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: getPath('class/Index', { activityId: CURRENT_PERIOD_ID }), user: 'main' })

  await test.step('The list can be limited to a group', async () => {
    await tap(page, '完成情况')
    await tap(page, '筛选负责小组')
    await tap(page, '1组')
    await tap(page, '确定')
    const firstStudent = getTopPage(page).locator('.student').first()
    await expect(firstStudent).toContainText('1组')
    // Opening a student and going back must lead to the list again, where the next step starts.
    await firstStudent.click()
    await expectText(page, '本期学习记录')
    await page.goBack()
    await expectText(page, '学员名单')
  })

  await test.step('The list can be reloaded after an error, without a filter that has become invalid', async () => {
    server.overrideResponse('class/completion', { status: 500 })
    await tap(page, '刷新完成情况')
    await expect.poll(getToasts).toContain('暂时无法加载完成情况')
    // This time the server answers, but rejects the filter. Reloading then has to drop the group
    // that was chosen, so the list shows 全部小组 instead of failing again with 1组.
    server.overrideResponse('class/completion', { code: 1, msg: 'ZV_COMPLETION_FILTER_INVALID' })
    await tap(page, '刷新完成情况')
    await tap(page, '重新加载')
    await expectText(page, '全部小组')
    await page.goBack()
  })

  await test.step('A new cadre needs a role and a name', async () => {
    await tap(page, '班干部管理')
    await tap(page, '添加成员')
    // Saving the empty form first shows that it is checked before anything is sent on.
    await tap(page, '保存')
    await expect.poll(getToasts).toContain('请填写完整信息')
    await tap(page, /^职位/)
    // The picker is confirmed without a choice, so its preselected role counts, which the list
    // later shows as 班长.
    await tap(page, /^(确定|确认)$/)
    await tap(page, /^姓名/)
    await page.getByPlaceholder('请输入姓名').fill('星星')
    await page.getByRole('checkbox', { name: '星星妈妈' }).click()
    await tap(page, '确定(1)')
    await tap(page, '保存')
    await expect(getTopPage(page).getByRole('listitem').filter({ hasText: '星星妈妈' })).toContainText('班长')
  })
})
