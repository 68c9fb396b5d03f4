import type { SeedUserKey } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, tapAnywhere } from '../support/pageActions.ts'

const HOME_PAGE = /index\/Index/

test("a user's only column opens at once, and the order of its videos can be reversed separately", async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/team/teamService/TeamService', user: 'teamLeader' })
  await page.getByRole('tab', { name: '精彩视频' }).click()
  await expect(page.getByText('共2条')).toBeVisible()
  await tapAnywhere(page, '倒序')
  const videoRows = page.getByRole('button', { name: /\d{4}-\d\d-\d\d/ })
  await expect(videoRows.first()).toContainText('彩虹晚餐')

  await page.getByRole('tab', { name: '课程目录' }).click()
  await expect(getButtonAnywhere(page, '倒序')).toBeVisible()
})

interface RedirectCase {
  title: string
  user: SeedUserKey
  path: string
  expectedUrl: RegExp
}

for (const { title, user, path, expectedUrl } of [
  {
    title: 'a column whose access has expired leads to the purchase page',
    user: 'customer',
    path: 'teamServiceDetails/TeamServiceDetails?columnId=31',
    expectedUrl: /TeamPurchase\?columnId=31/,
  },
  {
    title: 'a course of a column that the user has not bought leads to the purchase page',
    user: 'main',
    path: 'teamDetail/TeamDetail?courseId=7202',
    expectedUrl: /TeamPurchase\?columnId=32/,
  },
  {
    title: 'a withdrawn column leads to the home tab',
    user: 4,
    path: 'teamServiceDetails/TeamServiceDetails?columnId=33',
    expectedUrl: HOME_PAGE,
  },
  {
    title: 'an empty list of columns leads to the home tab',
    user: 'learner',
    path: 'teamService/TeamService',
    expectedUrl: HOME_PAGE,
  },
] as RedirectCase[]) {
  test(title, async ({ startApp }) => {
    const page = await startApp({ path: `/pages/team/${path}`, user })
    await expect(page).toHaveURL(expectedUrl)
  })
}
