import { expect, test } from '../support/app.ts'
import { expectText, getButton, tap } from '../support/pageActions.ts'
import { fillAllInputs } from './forms.ts'
import { CURRENT_PERIOD_ID, getPath, REFRAME_FORM_PATH, REFRAME_SCENE_PATH } from './seedData.ts'

/** What people see who open a link to the class programme, but aren't students of the period. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

for (const { title, path } of [
  { title: 'a shared reframe scene', path: `${REFRAME_SCENE_PATH}&isShare=1` },
  { title: 'the points', path: getPath('points/Index', { activityId: CURRENT_PERIOD_ID }) },
]) {
  test(`${title}: guests can log in, and other users learn that they belong to another period`, async ({
    startApp,
  }) => {
    const page = await startApp({ path })
    await tap(page, '登录')
    await expect(page).toHaveURL(/AppLogin/)

    await startApp({ path, user: 'newcomer' })
    await expectText(page, '期次')
    await expect(getButton(page, '返回').last()).toBeVisible()
    await expect(getButton(page, '重新加载')).toBeHidden()
  })
}

test('the older reframe form tells users from outside the period why it was rejected', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: REFRAME_FORM_PATH, user: 'newcomer' })
  await getButton(page, '提交训练结果').waitFor()
  await fillAllInputs(page, '一句')
  await tap(page, '提交训练结果')
  await expect.poll(getToasts).toEqual(['您暂时无法访问此期次'])
})
