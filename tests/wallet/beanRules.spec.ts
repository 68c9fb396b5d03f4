/*
 * Checks that going back in the browser's history closes the dialog with the rules for beans,
 * which is opened from the profile page.
 */
import { expect, test } from '../support/app.ts'
import { tapOnScreen, tapContaining } from '../support/pageActions.ts'

test('the back key closes the rules for beans', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/mine/mine', user: 'teacher' })
  await tapContaining(page, '健康豆')
  await tapOnScreen(page, '健康豆规则')
  await expect(page.getByRole('dialog')).toContainText('1个健康豆抵扣1元')
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
