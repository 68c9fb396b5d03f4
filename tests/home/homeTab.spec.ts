/*
 * Checks the home tab from the user's side: its sections and their links, failed loads, the menu,
 * the player, messages, the scanner and what guests see on iOS. A test prepares the server through
 * `getHomePage` or `overrideResponse` before the load that should receive the change, then opens
 * the tab at `HOME_PATH`. Where something must be missing or unchanged, it first waits for a
 * visible sign that the content has arrived. Several tests leave the tab and return, because that
 * makes it load `FEED` again.
 */
import type { Locator } from '@playwright/test'
import app from '../../package.json' with { type: 'json' }
import { SECTION_TYPE } from '../../src/apis/records/home.ts'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { expect, test } from '../support/app.ts'
import { getSection, getSentFields, readLocalStorage } from '../support/pageActions.ts'

const HOME_PATH = '/pages/index/Index'
/** The endpoint that returns everything except the menu. */
const FEED = 'getStudentMainList'
const LAST_SECTION = '公益讲座'

// Otherwise a pop-up picture would cover the page.
test.beforeEach(({ server }) => {
  getHomePage(server.db).popups = []
})

test('after a return from a course, the page is at the same position and shows new sections', async ({
  startApp,
  server,
}) => {
  // Both keys are there from the start, so that the last step can tell that the tab has removed
  // them. Without them, null would prove nothing.
  const valuesOfOtherPages = { activityId: 7, pay: 1 }
  const page = await startApp({ path: HOME_PATH, user: 'main', localStorage: valuesOfOtherPages })
  const getScrollTop = () => page.evaluate(() => document.querySelector('.scroller')!.scrollTop)
  // Index 2 is the third button. The first one opens the list, so this is the second course, whose
  // address ends in 2003.
  const course = getSection(page, '今晚就能用的课').getByRole('button').nth(2)
  await course.scrollIntoViewIfNeeded()
  const scrollTop = await getScrollTop()
  // Added while the tab is open, so the name can only come from a second load. At the end of the
  // list it doesn't move the course.
  getHomePage(server.db).sections.push({
    type: SECTION_TYPE.TEACHERS_CARD,
    name: '刚刚加上',
    cateId: 1,
    card: { teacherLogo: '', teacherIntroduction: '新的' },
  })
  await course.click()
  await expect(page).toHaveURL(/courseDetail\/CourseDetail\?courseId=2003$/)

  await page.goBack()
  await expect(page.getByText('刚刚加上')).toBeAttached()
  expect(await getScrollTop()).toBe(scrollTop)

  await test.step('the home tab has removed what other pages had left for each other', async () => {
    expect(await readLocalStorage(page, 'activityId')).toBeNull()
    expect(await readLocalStorage(page, 'pay')).toBeNull()
  })
})

test('every section opens its list or an item', async ({ startApp, server }) => {
  const getListButton = (section: Locator) => section.getByRole('button', { name: '全部' })
  const getFirstItem = (section: Locator) => section.getByRole('button').nth(1) // The first button opens the list.
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  for (const { section, getButton, url } of [
    { section: '每天一分钟', getButton: getListButton, url: 'dayClassList/dayClassList?cateId=103' },
    {
      section: '本周上新',
      getButton: getListButton,
      url: `weeklyNews/WeeklyNews?title=${encodeURIComponent('本周上新')}`,
    },
    { section: '今晚就能用的课', getButton: getListButton, url: 'curriculum/Curriculum?columnId=11&cateId=101' },
    { section: '名师专栏', getButton: getFirstItem, url: 'teachersList/TeachersList?columnId=21&teacherId=' },
    { section: '几十秒的小视频', getButton: getFirstItem, url: 'videodDetail/videodDetail?videoId=6002' },
    {
      section: '热门视频',
      getButton: getListButton,
      url: 'MonthlyFocusDetail/MonthlyFocusDetail?type=video&cateId=106',
    },
    {
      section: '三分钟读完',
      getButton: getListButton,
      url: 'imageAndTextList/imageAndTextList?cateId=105&entry=index',
    },
    {
      section: '公益讲座',
      getButton: getFirstItem,
      url: 'publicLectureDetail/PublicLectureDetail?publicLectureId=5004',
    },
  ]) {
    await getButton(getSection(page, section)).click()
    await expect.poll(() => page.url()).toContain(url)
    await page.goBack()
    await expect(page).toHaveURL(/index\/Index$/)
  }

  await test.step('opening a recording of the ranking counts as a play', async () => {
    await getFirstItem(getSection(page, '热门音频')).click()
    await expect(page).toHaveURL(/audioDetail\/audioDetail\?audioId=\d+&order=desc/)
    // Opening the sections above in the same test must not have sent a count, because the list
    // would then have more than one entry.
    expect(getSentFields(server, 'addPlayCounts').map(({ type }) => type)).toEqual(['audio'])
  })
})

test('if the content can not be loaded, the user can try again', async ({ startApp, server }) => {
  // The tab loads while the app starts, so the failure has to be in place before. The retry has to
  // reach the normal answer, so the test relies on one override serving one request.
  server.overrideResponse(FEED, { status: 500 })
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(getSection(page, LAST_SECTION)).toBeAttached()

  await test.step('if the content can not be refreshed later, the earlier content stays', async () => {
    server.overrideResponse(FEED, { code: 1, msg: '休息一下' })
    // Opening the search and coming back makes the tab load again, this time with the error in the
    // body.
    await page.getByRole('button', { name: '搜索你想要的课程' }).click()
    await page.goBack()
    await expect(page.getByText('休息一下')).toBeVisible()
    await expect(getSection(page, LAST_SECTION)).toBeAttached()
  })
})

test('the whole menu can be used before the rest has loaded', async ({ page, startApp }) => {
  await page.route(`**/${FEED}`, () => {}) // The request never gets a response.
  await startApp({ path: HOME_PATH, user: 'main' })
  const links = getSection(page, '快捷入口').locator('.group button')
  await expect(links).toHaveCount(10)
  await page.getByRole('button', { name: '下一组入口' }).click()
  // `nth(10)` is the eleventh link, as the index starts at 0. Only 10 were there before the click,
  // so it belongs to the next group.
  await expect(links.nth(10)).toBeInViewport()
})

test('the cards with recordings and the mini player control the same player', async ({ startApp, server }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const dailyAudio = getSection(page, '每天一分钟')
  const weeklyNews = getSection(page, '本周上新')
  const miniPlayer = page.getByLabel('正在收听')
  const getPlayButton = (parent: Locator) => parent.getByRole('button', { name: '播放' })
  const getPauseButton = (parent: Locator) => parent.getByRole('button', { name: '暂停' })

  await getPlayButton(dailyAudio).click()
  await expect(getPauseButton(dailyAudio)).toBeVisible()

  await test.step('a recording that was paused in the mini player continues without a request', async () => {
    const miniPauseButton = miniPlayer.getByRole('button', { name: '暂停', exact: true })
    await miniPauseButton.click()
    await getPlayButton(dailyAudio).click()
    // Waits until the recording plays again, so that the requests are counted after the second
    // start.
    await expect(miniPauseButton).toBeVisible()
    expect(getSentFields(server, 'audioPlayNext')).toHaveLength(1)
  })

  await test.step('another recording replaces the first one', async () => {
    await getPlayButton(weeklyNews).click()
    await expect(getPauseButton(weeklyNews)).toBeVisible()
    await expect(getPlayButton(dailyAudio)).toBeVisible()
  })
})

/**
 * The badge shows 120 as `99+`. The empty list leaves the tab without sections.
 */
const MANY_MESSAGES = { classifyPojoList: [], unreadMessageNumber: 120 }

test('messages can only be opened with a phone number', async ({ startApp, server }) => {
  server.overrideResponse(FEED, { data: MANY_MESSAGES })
  // With `isBindTel` at 0, the click leads to the request for a phone number. The count has to
  // stay, since the messages haven't been opened.
  const page = await startApp({ path: HOME_PATH, user: 'main', localStorage: { isBindTel: 0 } })
  const messages = page.getByRole('button', { name: /^消息/ })
  await messages.click()
  await expect(page.getByText('请您绑定手机号')).toBeVisible()
  await expect(messages).toContainText('99+')
})

test('the number of unread messages disappears when the user opens them', async ({ startApp, server }) => {
  server.overrideResponse(FEED, { data: MANY_MESSAGES })
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const messages = page.getByRole('button', { name: /^消息/ })
  await expect(messages).toContainText('99+')
  await expect(page.getByText('回到顶部')).toHaveCount(0) // There are no sections.
  await messages.click()
  await expect(page).toHaveURL(/MessageCenter/)

  // If this load succeeded, its answer could change the number. It fails, so the missing number is
  // the tab's own doing.
  server.overrideResponse(FEED, { status: 500 })
  await page.goBack()
  await expect(messages).toHaveAccessibleName('消息')
})

test('the scanner opens if the app can use the camera, and otherwise says how to allow that', async ({ startApp }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const scanButton = page.getByRole('button', { name: '扫一扫' })
  // The replacement lives in the page, so it has to be made after `startApp` and would be gone
  // after a reload. Each call installs a function with the new state, which the next click on the
  // scanner gets to see.
  const setCameraPermission = (state: PermissionState) =>
    page.evaluate((value) => {
      // This runs in the browser, where `state` from the test is unknown. It is therefore passed
      // in as the argument `value`.
      navigator.permissions.query = async () => ({ state: value }) as PermissionStatus
    }, state)

  await setCameraPermission('denied')
  await scanButton.click()
  await page.getByRole('button', { name: '允许' }).click()
  await expect(page.getByText('无法访问相机')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()

  await setCameraPermission('granted')
  await scanButton.click()
  await expect(page).toHaveURL(/scanQRcode\/ScanQRcode/)
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  /** While the store has an older version than the app, the new version is under review. */
  const OLDER_VERSION = '4.4.477'

  for (const { title, storeVersion, isHeaderVisible } of [
    { title: 'guests see the menu and the banners', storeVersion: app.version, isHeaderVisible: true },
    {
      title: 'guests see neither menu nor banners while the app is under review',
      storeVersion: OLDER_VERSION,
      isHeaderVisible: false,
    },
  ]) {
    test(title, async ({ startApp, server }) => {
      server.overrideResponse('getUpgradeInfo', {
        data: { iosUpgradeInfo: JSON.stringify({ version: storeVersion }) },
        delayMs: 300,
      })
      const page = await startApp({ path: HOME_PATH })
      await expect(getSection(page, LAST_SECTION)).toBeAttached()
      // While the version is on its way, the menu could be missing just because it is late. The
      // counts mean something only after the loading sign has gone.
      await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0)
      const visibleCount = isHeaderVisible ? 1 : 0
      await expect(getSection(page, '快捷入口')).toHaveCount(visibleCount)
      await expect(page.getByRole('button', { name: '横幅 1' })).toHaveCount(visibleCount)
    })
  }
})
