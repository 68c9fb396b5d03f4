/** Web pages that the app shows in a frame. They send messages to the app, which docs/web-pages.md describes. */

import { CAMPAIGN_ID } from '../../server/campaigns/drawCampaignSeeds.ts'
import { readers } from '../../server/database/circle/people.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButtonOnScreen, getTopPage, readLocalStorage, tapBack } from '../support/pageActions.ts'
import { confirmShare, getWebPage, QUIZ_SHARE, STORAGE_KEY } from './campaignActions.ts'

/**
 * The app's page for campaigns. `linkUrl` is the path of the web page, and `id` a campaign of `webCampaigns.ts`.
 * Despite its name, `isAudio=false` means that the web page is on the main site.
 */
const CAMPAIGN_PAGE_PATH = '/pages/grow/webView/WebView'
const getWebsitePath = (url: string) => `/pages/home/wrappedPage/WrappedPage?url=${encodeURIComponent(url)}`
const HOME_PAGE_URL = /pages\/index\/Index/

test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

test('the web page of a campaign can set what is shared, and close itself', async ({ startApp }) => {
  const page = await startApp({
    path: `${CAMPAIGN_PAGE_PATH}?id=22&type=2&isAudio=false&linkUrl=/pages/outdoors/Outdoors`,
    user: 'main',
  })
  const webPage = getWebPage(page)
  await webPage.getByText('用我的名字邀请').click()
  await webPage.getByText('分享给朋友').click()
  await expect(page.getByText('小鹿妈妈邀请你参加周末去户外')).toBeVisible()
  await confirmShare(page)

  await webPage.getByText('退出活动').click()
  await expect(page).toHaveURL(HOME_PAGE_URL)
  // Only the lottery and the lantern quiz become the current campaign.
  expect(await readLocalStorage(page, STORAGE_KEY.CURRENT_CAMPAIGN)).toBeNull()
})

test('the app returns to the home tab if a campaign has closed', async ({ startApp }) => {
  const page = await startApp({ path: `${CAMPAIGN_PAGE_PATH}?id=23&linkUrl=/pages/closed/Closed`, user: 'main' })
  await expect(page).toHaveURL(HOME_PAGE_URL)
})

test('the web page of the lantern quiz can open the share sheet', async ({ startApp }) => {
  const page = await startApp({
    path: `${CAMPAIGN_PAGE_PATH}?id=${CAMPAIGN_ID.OPEN_QUIZ}&linkUrl=/pages/grow/lanternFestival/LanternFestival`,
    user: 'main',
  })
  await getWebPage(page).getByText('分享活动，再答一次').click()
  await expect(getButtonOnScreen(page, '确认分享')).toBeVisible()

  await test.step('the quiz is the current campaign, and has no daily tasks', async () => {
    expect(await readLocalStorage(page, STORAGE_KEY.CURRENT_CAMPAIGN)).toBe(String(CAMPAIGN_ID.OPEN_QUIZ))
    expect(await readLocalStorage(page, STORAGE_KEY.TASK_CODES)).toBeNull()
  })

  await test.step('opening the share sheet does not yet count as a share', async () => {
    expect(await readLocalStorage(page, STORAGE_KEY.QUIZ_SHARE)).toBe(QUIZ_SHARE.NOT_SHARED)
  })
})

// A link must not lead to another site, which would get a token of the user. The app appends the path of the link to
// the address of its own site. But in `https://own.example@other.example/x`, the own site is only the name of a user,
// and the page comes from other.example.
for (const { title, path } of [
  { title: 'campaigns', path: `${CAMPAIGN_PAGE_PATH}?id=21&isAudio=false&linkUrl=@other.example/x` },
  { title: 'the website', path: getWebsitePath('@other.example/x?a=1') },
]) {
  test(`the page for ${title} gives no token to another site`, async ({ startApp, server }) => {
    const page = await startApp({ path, user: 'main' })
    await expect(getTopPage(page)).toContainText('链接无效，无法打开')
    const tokenRequests = server.requests.filter((request) => request.path.includes('exchange'))
    expect(tokenRequests).toEqual([])
  })
}

test('a page of the website can set the title, and open other pages of the app', async ({ startApp }) => {
  const page = await startApp({ path: getWebsitePath('/site/readers?week=1'), user: 'main' })
  const webPage = getWebPage(page)
  await webPage.getByText('显示榜单标题').click()
  await expect(getTopPage(page).getByRole('heading', { name: '本周共读之星' })).toBeVisible()

  await webPage.getByText('看主页').first().click()
  await expect(page).toHaveURL(new RegExp(`PersonalInfo\\?id=${readers[0].userId}(&|$)`))
  await tapBack(page)
  await webPage.getByText('回到首页').click()
  await expect(page).toHaveURL(HOME_PAGE_URL)
})
