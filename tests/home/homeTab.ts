/** What the browser tests of the home tab share. */

import type { Page } from '@playwright/test'

export const HOME_PATH = '/pages/index/Index'

/** The endpoint that returns everything on the home tab except the menu. */
export const FEED_ENDPOINT = 'getStudentMainList'

/** Once this section is there, the whole page has been rendered. */
export const LAST_SECTION = '公益讲座'

/** Opens another page and returns. The home tab then loads its content again. */
export async function returnToHomeTab(page: Page) {
  await page.getByRole('button', { name: '搜索你想要的课程' }).click()
  await page.goBack()
}
