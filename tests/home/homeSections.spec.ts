/** The sections and the menu of the home tab. */

import type { Locator } from '@playwright/test'
import { SECTION_TYPE } from '../../src/apis/records/home.ts'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { expect, test } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { getSection, getSentFields, readLocalStorage } from '../support/pageActions.ts'
import { FEED_ENDPOINT, HOME_PATH, LAST_SECTION, returnToHomeTab } from './homeTab.ts'

// Runs before `startApp`, so the first load already comes without pop-up pictures. One of them
// would lie over the buttons that the tests click.
test.beforeEach(({ server }) => removePopupPictures(server))

test('after a return from a course, the page is at the same position and shows new sections', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const getScrollTop = () => page.evaluate(() => document.querySelector('.scroller')!.scrollTop)
  // The first button is "全部", so this is the second course. Its id is 2003 in `homePage.ts`.
  const course = getSection(page, '今晚就能用的课').getByRole('button').nth(2)
  // Without this, `click` would scroll to the course itself if it was out of view, and the
  // position read below would be outdated.
  await course.scrollIntoViewIfNeeded()
  const scrollTop = await getScrollTop()
  // Meanwhile, the platform adds a section. The home tab can only show it after it has loaded again.
  getHomePage(server.db).sections.push({
    type: SECTION_TYPE.TEACHERS_CARD,
    name: '刚刚加上',
    cateId: 1,
    card: { teacherLogo: '', teacherIntroduction: '新的' },
  })
  await course.click()
  await expect(page).toHaveURL(/courseDetail\/CourseDetail\?courseId=2003$/)

  await page.goBack()
  // The position is only compared once the new section is there, so it also has to survive the
  // update of the list.
  await expect(page.getByText('刚刚加上')).toBeAttached()
  expect(await getScrollTop()).toBe(scrollTop)
})

test('the home tab removes the values that other pages have stored for each other', async ({ startApp }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main', localStorage: { activityId: 7, pay: 1 } })
  // The values are in localStorage when the app starts. Waiting for the last section gives the tab
  // time to remove them.
  await expect(getSection(page, LAST_SECTION)).toBeAttached()
  expect(await readLocalStorage(page, 'activityId')).toBeNull()
  expect(await readLocalStorage(page, 'pay')).toBeNull()
})

const getListButton = (section: Locator) => section.getByRole('button', { name: '全部' })

/** Returns the second button of a section, because the first one is "全部", which opens the whole list. */
const getFirstItem = (section: Locator) => section.getByRole('button').nth(1)

/** For each section, the button to tap and a part of the address that it opens. The ids are those in `homePage.ts`. */
const SECTION_LINKS = [
  { section: '每天一分钟', getButton: getListButton, url: 'dayClassList/dayClassList?cateId=103' },
  {
    section: '本周上新',
    getButton: getListButton,
    url: `weeklyNews/WeeklyNews?title=${encodeURIComponent('本周上新')}`,
  },
  { section: '今晚就能用的课', getButton: getListButton, url: 'curriculum/Curriculum?columnId=11&cateId=101' },
  { section: '名师专栏', getButton: getFirstItem, url: 'teachersList/TeachersList?columnId=21&teacherId=' },
  { section: '几十秒的小视频', getButton: getFirstItem, url: 'videodDetail/videodDetail?videoId=6002' },
  { section: '热门视频', getButton: getListButton, url: 'MonthlyFocusDetail/MonthlyFocusDetail?type=video&cateId=106' },
  { section: '三分钟读完', getButton: getListButton, url: 'imageAndTextList/imageAndTextList?cateId=105&entry=index' },
  { section: '公益讲座', getButton: getFirstItem, url: 'publicLectureDetail/PublicLectureDetail?publicLectureId=5004' },
]

test('every section opens its list or an item', async ({ startApp }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  // One page goes through the whole list, so a step that doesn't end on the home tab would make
  // the next one fail. Each step therefore waits for the address of the tab after `goBack`.
  for (const { section, getButton, url } of SECTION_LINKS) {
    await test.step(section, async () => {
      await getButton(getSection(page, section)).click()
      // The entries are plain text with `?` and `&`. `toContain` compares them as they are, while
      // a regular expression would need escapes.
      await expect.poll(() => page.url()).toContain(url)
      await page.goBack()
      await expect(page).toHaveURL(/index\/Index$/)
    })
  }
})

test('opening a recording from the audio ranking counts as a play', async ({ startApp, server }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  await getFirstItem(getSection(page, '热门音频')).click()
  await expect(page).toHaveURL(/audioDetail\/audioDetail\?audioId=\d+&order=desc/)
  // The address can change before the request has been recorded, so the list is polled. It must
  // hold exactly one entry: an empty list or a second count fails.
  await expect.poll(() => getSentFields(server, 'addPlayCounts').map(({ type }) => type)).toEqual(['audio'])
})

test('without sections, there is no button back to the top', async ({ startApp, server }) => {
  server.overrideNextResponse(FEED_ENDPOINT, { data: { classifyPojoList: [], unreadMessageNumber: 7 } })
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  // This number comes with the content, so the content has loaded.
  await expect(page.getByRole('button', { name: '消息，7条未读' })).toBeVisible()
  await expect(page.getByText('回到顶部')).toHaveCount(0)
})

test('if the content cannot be loaded, the user can try again', async ({ startApp, server }) => {
  // Replaces only the next answer, so the click on 重新加载 gets the real content.
  server.overrideNextResponse(FEED_ENDPOINT, { status: 500 })
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(getSection(page, LAST_SECTION)).toBeAttached()

  await test.step('if the content cannot be refreshed later, the earlier content stays', async () => {
    // This time the server answers with an error code and a message instead of the status 500. The
    // message on the page proves that the tab has tried to load again before the section is
    // checked.
    server.overrideNextResponse(FEED_ENDPOINT, { code: 1, msg: '休息一下' })
    await returnToHomeTab(page)
    await expect(page.getByText('休息一下')).toBeVisible()
    await expect(getSection(page, LAST_SECTION)).toBeAttached()
  })
})

test('the whole menu can be used before the rest has loaded', async ({ page, startApp }) => {
  await page.route(`**/${FEED_ENDPOINT}`, () => {}) // The request never gets a response.
  // Starts after the route is set, as the tab sends the request while it opens. `startApp` uses
  // the same `page`, so its return value isn't needed.
  await startApp({ path: HOME_PATH, user: 'main' })
  const links = getSection(page, '快捷入口').locator('.group button')
  const GROUP_SIZE = 10
  await expect(links).toHaveCount(GROUP_SIZE)
  await page.getByRole('button', { name: '下一组入口' }).click()
  // Indexes start at 0, so with 10 links in the first group `nth(10)` is the eleventh link, the
  // first of the next group.
  const firstLinkOfNextGroup = links.nth(GROUP_SIZE)
  await expect(firstLinkOfNextGroup).toBeInViewport()
})
