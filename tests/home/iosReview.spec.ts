/** On iOS, the home tab hides its menu and its banners while Apple reviews a new version of the app. */

import app from '../../package.json' with { type: 'json' }
import { getHomePage } from '../../server/database/home/homePage.ts'
import { expect, test } from '../support/app.ts'
import { getSection } from '../support/pageActions.ts'

test.use({ os: 'ios' })

// Otherwise a pop-up picture would cover the page.
test.beforeEach(({ server }) => {
  getHomePage(server.db).popups = []
})

/** Once this section is there, the whole page has been rendered. */
const LAST_SECTION = '公益讲座'
/** While the store has an older version than the app, the new version is under review. */
const OLDER_VERSION = '4.4.477'

for (const { title, storeVersion, hasMenuAndBanners } of [
  { title: 'guests see the menu and the banners', storeVersion: app.version, hasMenuAndBanners: true },
  {
    title: 'guests see neither menu nor banners while the app is under review',
    storeVersion: OLDER_VERSION,
    hasMenuAndBanners: false,
  },
]) {
  test(title, async ({ startApp, server }) => {
    server.overrideNextResponse('getUpgradeInfo', {
      data: { iosUpgradeInfo: JSON.stringify({ version: storeVersion }) },
      delayMs: 300, // Until then, the page doesn't know whether it can show the menu.
    })
    const page = await startApp({ path: '/pages/index/Index' })
    await expect(getSection(page, LAST_SECTION)).toBeAttached()
    await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0)
    const expectedCount = hasMenuAndBanners ? 1 : 0
    await expect(getSection(page, '快捷入口')).toHaveCount(expectedCount)
    await expect(page.getByRole('button', { name: '横幅 1' })).toHaveCount(expectedCount)
  })
}
