/**
 * While Apple reviews a new version of the app, the home tab hides its menu and its banners. This applies to all users on
 * iOS.
 */

import app from '../../package.json' with { type: 'json' }
import type { MockServer } from '../../server/core/mockServer.ts'
import { expect, test } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { getSection } from '../support/pageActions.ts'
import { HOME_PATH, LAST_SECTION } from './homeTab.ts'

test.use({ os: 'ios' })
test.beforeEach(({ server }) => removePopupPictures(server))

/** Sets the version in the App Store. If it is older than the app, the app is under review. */
function setStoreVersion(server: MockServer, version: string) {
  server.overrideNextResponse('getUpgradeInfo', {
    data: { iosUpgradeInfo: JSON.stringify({ version }) },
    delayMs: 300, // Until then, the page doesn't know whether it can show the menu.
  })
}

test('normally, the home tab has a menu and banners', async ({ startApp, server }) => {
  setStoreVersion(server, app.version)
  const page = await startApp({ path: HOME_PATH })
  await expect(getSection(page, '快捷入口')).toBeAttached()
  await expect(page.getByRole('button', { name: '横幅 1' })).toBeAttached()
})

test('during a review, the home tab has neither menu nor banners', async ({ startApp, server }) => {
  setStoreVersion(server, '1.0.0')
  const page = await startApp({ path: HOME_PATH })
  await expect(getSection(page, LAST_SECTION)).toBeAttached()
  // The placeholders are gone, so the page has decided what to show.
  await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0)
  await expect(getSection(page, '快捷入口')).toHaveCount(0)
  await expect(page.getByRole('button', { name: '横幅 1' })).toHaveCount(0)
})
