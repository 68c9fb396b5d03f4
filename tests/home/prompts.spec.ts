/**
 * The dialogs that cover the home tab after the start of the app: a pop-up picture, an update, or a question about
 * notifications.
 */

import type { Locator, Page } from '@playwright/test'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { getPopupEvents } from '../../server/home/home.endpoints.ts'
import { expect, test } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { getSection, getSentFields, readLocalStorage } from '../support/pageActions.ts'
import { FEED_ENDPOINT, HOME_PATH, LAST_SECTION, returnToHomeTab } from './homeTab.ts'

const AVAILABLE_UPDATE = { update: true, address: 'https://download.velmora.example/app.apk' }
const NOTIFICATIONS_DENIED = { 'runtime:notificationsAllowed': false }

/**
 * A locator searches the page anew at each use, so the one stored in a test still works after a
 * reload.
 */
const getPopup = (page: Page) => page.getByRole('dialog', { name: '今日推荐' })
const getNotificationPrompt = (page: Page) => page.getByText('想要获取通知栏权限')

/** Whether the element is shown without colors, because a filter applies to it or to one of its ancestors. */
const isGray = (locator: Locator) =>
  locator.evaluate((element) => {
    // CSS doesn't inherit `filter`, although its effect covers the descendants. Looking at the
    // element alone would miss a filter that is set on the whole page, so the loop climbs to the
    // root.
    for (let ancestor: Element | null = element; ancestor; ancestor = ancestor.parentElement) {
      if (getComputedStyle(ancestor).filter.includes('grayscale')) return true
    }
    return false
  })

test.describe('the pop-up picture', () => {
  test('a pop-up picture opens its link, and is not shown again before the next start', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: HOME_PATH, user: 'main' })
    const popup = getPopup(page)
    await popup.getByRole('button', { name: '查看详情' }).click()
    await expect(page).toHaveURL(/CourseDetail\?courseId=2062/)

    await test.step('no picture appears after the return to the home tab', async () => {
      const countLoads = () => getSentFields(server, FEED_ENDPOINT).length
      // The count is taken before going back. Waiting for exactly one more request proves that the
      // home tab has loaded again; without that, the check for zero pictures could pass too early.
      const loadCount = countLoads()
      await page.goBack()
      await expect.poll(countLoads).toBe(loadCount + 1)
      await expect(popup).toHaveCount(0)
    })

    await test.step('the next picture appears after the next start, and can be closed', async () => {
      await page.reload() // Starts the app again.
      await popup.getByRole('button', { name: '关闭' }).click()
      await expect(popup).toHaveCount(0)
    })
  })

  test('the user does not learn that the server has rejected a report about a picture', async ({
    startApp,
    server,
    getToasts,
  }) => {
    // This rejects the first report, which says that the picture is shown. The app doesn't repeat rejected reports.
    server.overrideNextResponse('reportPopupEvent', { code: 1, msg: '上报失败' })
    const page = await startApp({ path: HOME_PATH, user: 'main' })
    await getPopup(page).getByRole('button', { name: '查看详情' }).click()
    const getReportedTypes = () => [...getPopupEvents(server.db).values()].map(({ eventType }) => eventType)
    // The events arrive some time after the tap, hence the poll. 'CLICK' stands alone because the
    // rejected 'SHOW' was not stored; a second attempt would add it here.
    await expect.poll(getReportedTypes).toEqual(['CLICK'])
    // This comes after the poll, when the server has already handled both reports, so a message
    // about the rejection would have had time to appear.
    expect(await getToasts()).not.toContain('上报失败')
  })

  test('a pop-up picture waits until the user has answered the question about notifications', async ({ startApp }) => {
    const page = await startApp({ path: HOME_PATH, user: 'main', localStorage: NOTIFICATIONS_DENIED })
    await expect(getNotificationPrompt(page)).toBeVisible()
    await page.waitForTimeout(500) // Long enough for the picture to load if it didn't wait.
    // A check for zero elements passes at once on a page that is still loading. It means something
    // only after the wait above.
    await expect(getPopup(page)).toHaveCount(0)
    await page.getByRole('button', { name: '禁止' }).click()
    await expect(getPopup(page)).toBeVisible()
  })

  test('no pop-up picture is shown if there is an update', async ({ startApp, server }) => {
    // The response is late, so the picture would appear first if it didn't wait for it.
    server.overrideNextResponse('getAppUpdateAddress', { data: AVAILABLE_UPDATE, delayMs: 1000 })
    const page = await startApp({ path: HOME_PATH, user: 'main' })
    await expect(page.getByRole('alertdialog', { name: '发现新版本' })).toBeVisible()
    // The order matters: once the update dialog is visible, the late response has arrived, and the
    // absence of a picture is a result and not just a delay.
    await expect(getPopup(page)).toHaveCount(0)
    // No event at the server confirms that the picture was not counted as shown behind the dialog
    // either.
    expect(getPopupEvents(server.db).size).toBe(0)
  })

  test('a pop-up picture is gray on days of mourning, like the page but unlike the tab bar', async ({
    startApp,
    server,
  }) => {
    // The flag has to change before the app starts, so that the first load of the home tab already
    // carries it.
    getHomePage(server.db).isGray = true
    const page = await startApp({ path: HOME_PATH, user: 'main' })
    const scanButton = page.getByRole('button', { name: '扫一扫' })
    await expect(getPopup(page)).toBeVisible()
    expect(await isGray(scanButton)).toBe(true)
    expect(await isGray(getPopup(page))).toBe(true)
    // The tab bar must lie outside the filtered element, since a filter on a common ancestor would
    // turn it gray too.
    expect(await isGray(page.getByRole('navigation', { name: '主导航' }))).toBe(false)

    await test.step('the colors are back when the page has loaded again on a normal day', async () => {
      // The server changes first, and then the return makes the page load again. The picture is
      // closed in between because it covers the button that `returnToHomeTab` clicks.
      getHomePage(server.db).isGray = false
      await page.getByRole('button', { name: '关闭' }).click()
      await returnToHomeTab(page)
      await expect.poll(() => isGray(scanButton)).toBe(false)
    })
  })
})

test('the question about notifications is asked only once', async ({ startApp, server }) => {
  // Without pictures, no other dialog can get in the way of the one tested here.
  removePopupPictures(server)
  const page = await startApp({ path: HOME_PATH, user: 'main', localStorage: NOTIFICATIONS_DENIED })
  await page.getByRole('button', { name: '禁止' }).click()
  // The answer is kept in local storage, which outlives the reload below. That is how the next
  // start knows that it must not ask again.
  expect(await readLocalStorage(page, 'notTipsAgain')).toBe(1)
  await page.reload()
  // The last section shows that the page is complete. Without this step, the count of zero could
  // pass before the app had a chance to ask.
  await expect(getSection(page, LAST_SECTION)).toBeAttached()
  await expect(getNotificationPrompt(page)).toHaveCount(0)
})

test('an update can be tried again after it has failed', async ({ startApp, server }) => {
  removePopupPictures(server)
  // The override covers one response only. The second attempt needs no other, because it starts
  // from the dialog that is still open.
  server.overrideNextResponse('getAppUpdateAddress', { data: AVAILABLE_UPDATE })
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const updateButton = page.getByRole('button', { name: '立即更新' })
  await updateButton.click()
  // The percentage changes while the download runs, so the pattern accepts whatever number is
  // shown.
  await expect(page.getByText(/正在安装\d+%/)).toBeVisible()
  // In the browser, a dialog takes the place of Android's installer. Its button "取消" makes the installation fail.
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('安装包下载失败，请稍后重试')).toBeVisible()

  // This click works only if the dialog has survived the failure and its button is active again.
  await updateButton.click()
  // By default a name also matches as part of a longer one. `exact` limits the match to the button
  // with just this label.
  await page.getByRole('button', { name: '安装', exact: true }).click()
  // No name is given, so this also fails if a dialog other than the one for the update stays open.
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})
