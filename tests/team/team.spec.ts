/*
 * Runs the app in a browser to check how users get to team columns and what they can do there. The
 * first test runs once for each operating system and follows one user from the purchase to the
 * homework, so each step needs the state that the previous one left behind. The other tests open a
 * page directly, and check the order of the lists or the page to which the app redirects.
 */
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, tapAnywhere, getSentFields } from '../support/pageActions.ts'

/**
 * One sentence has 33 characters. Three would give 99, just below the minimum of 100 that the form
 * demands, so it is repeated four times, which gives 132.
 */
const MESSAGE = '今晚全家在客厅跟着拍手的节奏跳了二十下，孩子第一次连着跳过了三个。'.repeat(4)

for (const os of ['android', 'ios'] as const) {
  test.describe(os, () => {
    test.use({ os })

    test('a team column is bought, heard and written under', async ({ startApp, server }) => {
      test.slow()
      const page = await startApp({ path: '/pages/team/teamNoPay/TeamNoPay', user: 'learner' })
      await tapAnywhere(page, /亲子运动队/)
      await tapAnywhere(page, /立即购买/)
      await expect(page.getByText('90天', { exact: true })).toBeVisible()
      await tapAnywhere(page, '立即支付')
      // Only Android has a separate payment step. The first attempt is canceled there, to show
      // that the column can still be bought afterwards.
      if (os === 'android') {
        await tapAnywhere(page, '取消支付')
        await tapAnywhere(page, '返回详情')
        await expect(page).toHaveURL(/TeamPurchase\?columnId=32/)
        await tapAnywhere(page, /立即购买/)
        await tapAnywhere(page, '立即支付')
        await tapAnywhere(page, '确认支付')
      }
      await tapAnywhere(page, '去学习')
      // `at(-1)` takes the latest request, which on Android belongs to the attempt after the
      // cancellation. The two endpoints name the column and the kind of purchase differently.
      expect(getSentFields(server, os === 'ios' ? 'buyRightnow' : 'generateOrderNO').at(-1)).toMatchObject(
        os === 'ios'
          ? { teacId: '32', buyType: '2', integral: '33.90' }
          : { columnId: '32', buyType: 'TEAM', integral: '33.90' },
      )

      await expect(page.getByText('90天后过期')).toBeVisible()
      await tapAnywhere(page, '播放跳绳，从一个到一百个')
      await expect(getButtonAnywhere(page, '暂停跳绳，从一个到一百个')).toBeVisible()
      await tapAnywhere(page, '倒序')
      await expect(page.getByRole('heading', { level: 2 }).first()).toHaveText(/第一阶段/)
      // The reversed headings don't prove that the player has sent its request yet, so this polls.
      await expect
        .poll(() => getSentFields(server, 'audioPlayNext').at(-1))
        .toMatchObject({ type: '16', id: '7202', order: 'asc' })

      // The `^` excludes the button that plays or pauses the course, since its label has 播放 or 暂停
      // before the title.
      await tapAnywhere(page, /^跳绳.*人学习$/)
      await expect(page).toHaveURL(/TeamDetail\?courseId=7202&order=asc/)
      await tapAnywhere(page, '写作业')
      await page.getByPlaceholder('不能低于100字').fill(MESSAGE)
      await tapAnywhere(page, '提交')
      await expect(page).toHaveURL(/TeamDetail/)
      await page.getByRole('heading', { name: '热门评论' }).scrollIntoViewIfNeeded()
      await tapAnywhere(page, '查看更多')
      await expect(page.getByText(MESSAGE)).toBeVisible()
    })
  })
}

test('a single column opens by itself, and its videos have an order of their own', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/team/teamService/TeamService', user: 'teamLeader' })
  await page.getByRole('tab', { name: '精彩视频' }).click()
  await expect(page.getByText('共2条')).toBeVisible()
  await tapAnywhere(page, '倒序')
  await expect(page.getByRole('button', { name: /\d{4}-\d\d-\d\d/ }).first()).toContainText('彩虹晚餐')
  await page.getByRole('tab', { name: '课程目录' }).click()
  // The button has this label only while the newest entries come first, so reversing the videos
  // has not reversed the courses.
  await expect(getButtonAnywhere(page, '倒序')).toBeVisible()
})

// The number is the position of the user in the seed data. The unbought course 7202 belongs to
// column 32, so that column's purchase page is expected.
for (const [what, member, address, leadsTo] of [
  ['a column that has run out', 2, 'teamServiceDetails/TeamServiceDetails?columnId=31', /TeamPurchase\?columnId=31/],
  ['an unbought course', 0, 'teamDetail/TeamDetail?courseId=7202', /TeamPurchase\?columnId=32/],
  ['a withdrawn column', 4, 'teamServiceDetails/TeamServiceDetails?columnId=33', /index\/Index/],
  ['an empty list', 3, 'teamService/TeamService', /index\/Index/],
] as const) {
  test(`${what} leads on`, async ({ startApp }) => {
    await expect(await startApp({ path: `/pages/team/${address}`, user: member })).toHaveURL(leadsTo)
  })
}
