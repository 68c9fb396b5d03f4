/*
 * Walks through web pages embedded in the app, and through a promotion opened by a mini program.
 * The tests start the app at a path as the user `main` and act inside the frame through `web`.
 * They then check the app around it: its URL, its stored values, or the requests that the server
 * has recorded.
 */
import { expect, test } from '../support/app.ts'
import { tapBack, getButton, getTopPage, readLocalStorage } from '../support/pageActions.ts'
import { confirmShare, web } from './walking.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

const VIEW = '/pages/grow/webView/WebView'
/**
 * The encoding keeps a `?` or `&` of the inner address inside the `url` parameter, instead of
 * adding to the outer query.
 */
const wrapped = (url: string) => `/pages/home/wrappedPage/WrappedPage?url=${encodeURIComponent(url)}`

test('a campaign’s web page says what is shared, and closes itself', async ({ startApp }) => {
  const page = await startApp({
    path: `${VIEW}?id=22&type=2&isAudio=false&linkUrl=/pages/outdoors/Outdoors`,
    user: 'main',
  })
  await web(page).getByText('用我的名字邀请').click()
  await web(page).getByText('分享给朋友').click()
  await expect(page.getByText('小鹿妈妈邀请你参加周末去户外')).toBeVisible()
  await confirmShare(page)
  await web(page).getByText('退出活动').click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
  expect(await readLocalStorage(page, 'newDaysActivityId')).toBeNull()
})

test('a closed campaign leads home', async ({ startApp }) => {
  const page = await startApp({ path: `${VIEW}?id=23&linkUrl=/pages/closed/Closed`, user: 'main' })
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('a lantern link can be used, and leaves the task codes alone', async ({ startApp }) => {
  const page = await startApp({
    path: `${VIEW}?id=11&linkUrl=/pages/grow/lanternFestival/LanternFestival`,
    user: 'main',
  })
  await web(page).getByText('分享活动，再答一次').click()
  // Waiting for this button ensures that the app has handled the tap before the storage is read.
  await expect(page.getByRole('button', { name: '确认分享' })).toBeVisible()
  const keys = ['newDaysActivityId', 'newDaysActivityType', 'shareLanternFestival']
  expect(await Promise.all(keys.map((key) => readLocalStorage(page, key)))).toEqual(['11', null, 0])
})

test('a link that would lead the token to a stranger loads nothing', async ({ page, startApp, server }) => {
  for (const path of [`${VIEW}?id=21&isAudio=false&linkUrl=@other.example/x`, wrapped('@other.example/x?a=1')]) {
    // Routes stand in the hash of the URL, and a new hash alone doesn't reload the document. The
    // blank page makes the second path start afresh.
    await page.goto('about:blank')
    await startApp({ path, user: 'main' })
    await expect(getTopPage(page)).toContainText('链接无效，无法打开')
  }
  // Besides showing the message, the app must not even have asked for an exchanged token.
  expect(server.requests.filter(({ path }) => path.includes('exchange'))).toEqual([])
})

test('a wrapped page sets the title, opens a member and starts over', async ({ startApp }) => {
  const page = await startApp({ path: wrapped('/site/readers?week=1'), user: 'main' })
  await web(page).getByText('显示榜单标题').click()
  await expect(getTopPage(page).getByRole('heading', { name: '本周共读之星' })).toBeVisible()
  await web(page).getByText('看主页').first().click()
  await expect(page).toHaveURL(/PersonalInfo\?id=70001/)
  await tapBack(page)
  await web(page).getByText('回到首页').click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('a promotion tells a mini program its share data, also when it may not be shared', async ({
  page,
  startApp,
  server,
}) => {
  // The bridge must exist before the app starts, so it is installed by an init script. It keeps
  // the posted message in the local storage, where the test can poll for it.
  await page.addInitScript(() => {
    Object.assign(window, {
      hostBridge: {
        getEnv: (answer: (environment: object) => void) => answer({ miniprogram: true }),
        postMessage: (message: object) => localStorage.setItem('posted', JSON.stringify(message)),
      },
    })
  })
  await startApp({ path: '/pages/meet/promotion/PromotionDetail?id=2', user: 'main' })
  const sharePath = `${server.url}/pages/meet/promotion/PromotionDetail?id=2`
  await expect
    .poll(() => readLocalStorage(page, 'posted'))
    .toMatchObject({ data: { callback: 'setShareData', params: { sharePath } } })
  // An id of 2.5 must not be cut to 2, which would open the promotion from above.
  await page.goto(`${server.url}/#/pages/meet/promotion/PromotionDetail?id=2.5`)
  await expect(getTopPage(page)).toContainText('内容已下架')
  // Playwright rejects an assertion on several matching elements, so one button is picked.
  await expect(getButton(page, '返回').last()).toBeVisible()
})
