/*
 * Claims a gift package, then checks the lock on its second course, playback of the first one, and
 * sharing.
 */
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, getSentFields, tap, tapOnScreen } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

test('after the claim of a gift package, its first course can be played and the next one is locked', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/home/healthPackage/HealthPackage', user: 'learner' })
  // A double tap must claim the package only once.
  await getButton(page, '免费领取').dblclick()
  await tap(page, /^解锁平衡的饮食/)
  await expect(page.getByText('请按照顺序学习课程')).toBeVisible()
  await tapOnScreen(page, '知道了')
  await tap(page, /^播放健康的四块基石/)
  await expect(getButton(page, /^暂停健康的四块基石/)).toBeVisible()
  // Counted only after a course plays, so that a second request caused by the double tap would
  // already have been recorded.
  expect(getSentFields(server, 'collectGiftPackage')).toHaveLength(1)

  await test.step('the package can be shared', async () => {
    await tap(page, '分享')
    await expect(page.getByRole('dialog', { name: '分享到' })).toBeVisible()
  })
})
