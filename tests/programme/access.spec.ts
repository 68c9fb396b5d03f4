/** What people see if they open a link to the class programme, but aren't students of the period. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, tap } from '../support/pageActions.ts'
import { fillAllInputs } from './forms.ts'
import { getProgrammePath, REFRAME_FORM_PATH, REFRAME_SCENE_PATH } from './pagePaths.ts'
import { CURRENT_PERIOD_ID } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/**
 * The loop below makes one test of each entry. The scene path already has a query, so `isShare` is
 * appended with `&`.
 */
const PAGES = [
  { title: 'a shared reframe scene', path: `${REFRAME_SCENE_PATH}&isShare=1` },
  { title: 'the points', path: getProgrammePath('points/Index', { activityId: CURRENT_PERIOD_ID }) },
]
for (const { title, path } of PAGES) {
  test(`${title}: guests can log in, and other users learn that they have no access to the period`, async ({
    startApp,
  }) => {
    const page = await startApp({ path })
    await tap(page, '登录')
    await expect(page).toHaveURL(/AppLogin/)

    // The result of this call isn't used: the checks below go on with `page`, so they rely on the
    // app being reopened there, now with a user who is logged in.
    await startApp({ path, user: 'newcomer' })
    await expectText(page, '期次')
    await expect(getButton(page, '返回').last()).toBeVisible()
    // A reload button would suggest a passing error, but a missing right to the period isn't one.
    await expect(getButton(page, '重新加载')).toBeHidden()
  })
}

test('users without access can fill in the older reframe form, and learn the reason when it is rejected', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: REFRAME_FORM_PATH, user: 'newcomer' })
  // The form has to be on screen before its inputs are filled, as inputs that appear later would
  // be missed.
  await getButton(page, '提交训练结果').waitFor()
  await fillAllInputs(page, '一句')
  await tap(page, '提交训练结果')
  await expect.poll(getToasts).toEqual(['您暂时无法访问此期次'])
})
