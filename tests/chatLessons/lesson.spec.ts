/*
 * Plays chat lessons in a browser against the mock server: one from the list of lessons to a paid
 * tip, and others that are locked or unknown. Taps drive the app, while the `server` fixture makes
 * a request fail, shows which fields the app has sent and gives access to the stored orders.
 * Within a test, the taps build on the screen that the previous ones have left, so their order
 * matters.
 */
import { orders } from '../../server/database/payment/orders.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { tapAnywhere, getSentFields } from '../support/pageActions.ts'

const LESSON = '/pages/home/mutualDetail/MutualDetail'

test('a lesson is followed over a failed step to its end, and thanked with a paid tip', async ({
  startApp,
  server,
}) => {
  // Triples the time limit, because this test walks through a whole lesson and a payment.
  test.slow()
  const page = await startApp({ path: '/pages/home/mutualLearningList/MutualLearningList', user: 'customer' })
  // With `disabled: false` the locator matches the button once it is enabled, so the click waits
  // until the lesson is ready to go on.
  const next = () => page.getByRole('button', { name: '下一步', disabled: false }).click()
  await page.getByRole('tab', { name: '护理' }).click()
  await expect(page.getByText('暂无数据哦~')).toBeInViewport()
  await page.getByRole('tab', { name: '睡眠' }).click()
  await page.getByRole('button', { name: /孩子为什么不肯睡/ }).click()
  await tapAnywhere(page, '开始互动，有惊喜')
  await next()
  await expect(page.getByText('2/4')).toBeVisible()

  // Has to be set before the answer is tapped, since that tap loads the next step. The retry below
  // expects a normal response again.
  server.overrideResponse('particulars', { code: 1, msg: '服务繁忙' })
  await tapAnywhere(page, '看动画片或玩手机')
  await tapAnywhere(page, '点击重试')
  await expect(page.getByText('3/4')).toBeVisible()
  // Exactly one match shows that the failed attempt and the retry have not put the same line into
  // the chat twice.
  await expect(page.getByText('屏幕的光')).toHaveCount(1)

  await next()
  await tapAnywhere(page, '批量收藏')
  await expect(page.getByRole('button', { name: '批量收藏' })).toBeDisabled()
  await tapAnywhere(page, '播放关灯前，说三件小小的好事')
  await tapAnywhere(page, '暂停关灯前，说三件小小的好事')
  // The ids travel as one string, not as an array. As `toMatchObject` also compares the length of
  // the outer array, a second request would fail here.
  expect(getSentFields(server, 'batchFavourite')).toMatchObject([{ resourceIdList: '[3006,3011]', resourceType: '1' }])
  await next()
  await expect(page.getByText('4/4')).toBeVisible()
  await next()
  await expect(page.getByText('立即检测')).toBeVisible()
  await next()

  await tapAnywhere(page, '感恩')
  await page.getByRole('radio', { name: '¥6.60' }).click()
  await page.getByRole('dialog', { name: '感恩' }).getByRole('button', { name: '感恩', exact: true }).click()
  await page.getByRole('button', { name: /立即支付|确认支付|去支付/ }).click()
  await page
    .getByRole('dialog', { name: /微信/ })
    .getByRole('button', { name: /确认|支付成功/ })
    .click()
  await expect(page.locator('.burst')).toBeAttached()
  // The amount shown as ¥6.60 is sent as `6.6`, without the trailing zero.
  expect(getSentFields(server, 'createGratitudeOrder')).toMatchObject([
    { reward: '6.6', byUserId: '0', byUserStatus: '2' },
  ])
  // The order is read from the server's database, which the page does not wait for, so this polls.
  // Without an order, `?.` gives `undefined`, and the polling goes on.
  await expect.poll(() => orders(server.db).at(-1)?.state).toBe('paid')
  await tapAnywhere(page, '感恩')
  await expect(page.getByText('1人已感恩')).toBeVisible()
  expect(getSentFields(server, 'addCompleteInteractLearning')).toHaveLength(1)
})

test('a locked lesson shares its link, and an unknown one says why and leads on', async ({ startApp, server }) => {
  const page = await startApp({ path: `${LESSON}?id=804`, user: 'main' })
  await tapAnywhere(page, '查看更多')
  // Six placeholders match the six friends that the button below still asks for.
  await expect(page.getByRole('img', { name: '待帮助' })).toHaveCount(6)
  await tapAnywhere(page, '再帮助6个好友即可解锁')
  await expect(page.getByText('id=804&caller=1&promoteId=1001&isShare=1')).toBeVisible()

  // A new address that differs only after the `#` would not reload the document. The blank page in
  // between makes the app start afresh.
  await page.goto('about:blank')
  await page.goto(`${server.url}/#${LESSON}?id=9&promoteId=1002`)
  await expect(page.getByRole('main').getByText('该互动课程不存在或已下架')).toBeVisible()
  await tapAnywhere(page, '学习更多')
  await expect(page).toHaveURL(/index\/Index/)
})

test.describe(() => {
  test.use({ os: 'ios' })
  test('a guest logs in before they share a locked lesson, and sees whom they have helped', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: `${LESSON}?id=804` })
    // A guest has no helpers yet, so all 8 friends are missing. After the login two have already
    // helped, which leaves 6.
    await tapAnywhere(page, '帮助8个好友即可解锁')
    await logIn(page, server, '13800001000')
    await tapAnywhere(page, '再帮助6个好友即可解锁')
    await expect(page.getByText('id=804&caller=1&promoteId=1001&isShare=1')).toBeVisible()
  })
})
