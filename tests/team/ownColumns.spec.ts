/** The pages with the team columns that a user has bought. */

import type { SeedUserKey } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { getButtonOnScreen, tapOnScreen } from '../support/pageActions.ts'

/** The button that reverses the list below it. It has this label only while the newest entries come first. */
const REVERSE_BUTTON = '倒序'
const HOME_PAGE = /index\/Index/

test('reversing the videos of a column does not reverse its courses', async ({ startApp }) => {
  const page = await startApp({
    path: '/pages/team/teamServiceDetails/TeamServiceDetails?columnId=31',
    user: 'teamLeader',
  })
  await page.getByRole('tab', { name: '精彩视频' }).click()
  await expect(page.getByText('共2条')).toBeVisible()
  await tapOnScreen(page, REVERSE_BUTTON)
  const videoRows = page.getByRole('button', { name: /\d{4}-\d\d-\d\d/ }) // Only the rows of videos show a date.
  await expect(videoRows.first()).toContainText('彩虹晚餐') // The oldest video.

  await page.getByRole('tab', { name: '课程目录' }).click()
  await expect(getButtonOnScreen(page, REVERSE_BUTTON)).toBeVisible() // The courses still begin with the newest.
})

interface RedirectCase {
  title: string
  user: SeedUserKey
  path: string
  expectedUrl: RegExp
}

// `server/database/team/access.ts` lists which team columns the users have bought, and when their access expires.
const redirectCases: RedirectCase[] = [
  {
    title: "the list of a user's columns opens the column if there is only one",
    user: 'teamLeader',
    path: 'teamService/TeamService',
    expectedUrl: /TeamServiceDetails\?columnId=31/,
  },
  {
    title: 'a column whose access has expired leads to the purchase page',
    user: 'customer',
    path: 'teamServiceDetails/TeamServiceDetails?columnId=31',
    expectedUrl: /TeamPurchase\?columnId=31/,
  },
  {
    title: 'a course of a column that the user has not bought leads to the purchase page',
    user: 'main',
    path: 'teamDetail/TeamDetail?courseId=7202', // Belongs to column 32.
    expectedUrl: /TeamPurchase\?columnId=32/,
  },
  {
    title: 'a withdrawn column leads to the home tab, even if the user has bought it',
    user: 4, // The only user who has bought column 33.
    path: 'teamServiceDetails/TeamServiceDetails?columnId=33',
    expectedUrl: HOME_PAGE,
  },
  {
    title: 'an empty list of columns leads to the home tab',
    user: 'learner', // Has bought no team column.
    path: 'teamService/TeamService',
    expectedUrl: HOME_PAGE,
  },
]

for (const { title, user, path, expectedUrl } of redirectCases) {
  test(title, async ({ startApp }) => {
    const page = await startApp({ path: `/pages/team/${path}`, user })
    await expect(page).toHaveURL(expectedUrl)
  })
}
