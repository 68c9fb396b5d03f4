/*
 * Drives the home tab in a browser while the test server supplies its content. The tests change
 * what the server sends, either in its database through `homePage` or with `overrideResponse` for
 * a single endpoint, and then check the page, the recorded requests or the values in localStorage.
 * A change has to be made before the load that should receive it, which is why some stand before
 * `startApp` and others before a `goBack` or a reload. Tests that start through `member` carry
 * `noPopup`, so the pop-up picture doesn't cover the page; those that need the picture start
 * without it.
 */
import type { Page } from '@playwright/test'
import app from '../../package.json' with { type: 'json' }
import { homePage } from '../../server/database/home/homePage.ts'
import { popupEvents } from '../../server/home/home.endpoints.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import { getSection, readLocalStorage } from '../support/pageActions.ts'

const HOME = '/pages/index/Index'
const FEED = 'getStudentMainList'
/** As late in the day, when every picture has been seen. */
const noPopup = { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 }
/**
 * `localStorage` is merged after `...more`, because `more.localStorage` would otherwise replace
 * `noPopup` as a whole. For example, `{ localStorage: { isBindTel: 0 } }` gives the two values of
 * `noPopup` and `isBindTel`. If `more` repeats a key, its value wins.
 */
const member = (more: StartOptions = {}): StartOptions => ({
  path: HOME,
  user: 'main',
  ...more,
  localStorage: { ...noPopup, ...more.localStorage },
})

const scrolled = (page: Page) => page.evaluate(() => document.querySelector('.scroller')!.scrollTop)

test('a course opens, and the way back leads to the same place, with new answers', async ({ startApp, server }) => {
  const page = await startApp(member({ localStorage: { activityId: 7, pay: 1 } }))
  const course = getSection(page, '今晚就能用的课').getByRole('button').nth(2)
  // A click scrolls its target into view if necessary. Scrolling before the position is read keeps
  // the click from changing it afterwards.
  await course.scrollIntoViewIfNeeded()
  const place = await scrolled(page)
  // The first load is over, so this name can only appear if the tab loads again after the way
  // back. The section goes to the end of the list, where it moves nothing above it.
  homePage(server.db).sections.push({
    type: 9,
    name: '刚刚加上',
    cateId: 1,
    card: { teacherLogo: '', teacherIntroduction: '新的' },
  })
  await course.click()
  await expect(page).toHaveURL(/courseDetail\/CourseDetail\?courseId=2003$/)
  await page.goBack()
  await expect(page.getByText('刚刚加上')).toBeAttached()
  expect(await scrolled(page)).toBe(place)
  expect([await readLocalStorage(page, 'activityId'), await readLocalStorage(page, 'pay')]).toEqual([null, null])
})

test('every section leads to its list and its items', async ({ startApp, server }) => {
  const page = await startApp(member())
  // A string is matched against the name of a button, a number is its index from 0, so 1 means the
  // second button of the section. The last value is only a part of the address that has to open.
  const targets: Array<[name: string, button: string | number, url: string]> = [
    ['每天一分钟', '全部', 'dayClassList/dayClassList?cateId=103'],
    ['本周上新', '全部', `weeklyNews/WeeklyNews?title=${encodeURIComponent('本周上新')}`],
    ['今晚就能用的课', '全部', 'curriculum/Curriculum?columnId=11&cateId=101'],
    ['名师专栏', 1, 'teachersList/TeachersList?columnId=21&teacherId='],
    ['几十秒的小视频', 1, 'videodDetail/videodDetail?videoId=6002'],
    ['这个月，大家都在学', '热门视频，全部', 'MonthlyFocusDetail/MonthlyFocusDetail?type=video&cateId=106'],
    ['三分钟读完', '全部', 'imageAndTextList/imageAndTextList?cateId=105&entry=index'],
    ['公益讲座', 1, 'publicLectureDetail/PublicLectureDetail?publicLectureId=5004'],
  ]
  for (const [name, button, url] of targets) {
    const buttons = getSection(page, name).getByRole('button')
    await (
      typeof button === 'number' ? buttons.nth(button) : getSection(page, name).getByRole('button', { name: button })
    ).click()
    await expect.poll(() => page.url()).toContain(url)
    await page.goBack()
    await expect(page).toHaveURL(/index\/Index$/)
  }
  await getSection(page, '热门音频').getByRole('button').nth(1).click()
  await expect(page).toHaveURL(/audioDetail\/audioDetail\?audioId=\d+&order=desc/)
  // The list covers the requests of the whole test, so `['audio']` also says that none of the
  // sections opened before has sent a count.
  expect(server.requests.filter(({ path }) => path.endsWith('addPlayCounts')).map(({ fields }) => fields.type)).toEqual(
    ['audio'],
  )
})

test('a first load that fails says so and can be repeated; a later failure changes nothing', async ({
  startApp,
  server,
}) => {
  // Set before the start, since the tab loads its content as it opens. The test relies on this
  // answer being used up by the first request, so that the button gets the real sections.
  server.overrideResponse(FEED, { status: 500 })
  const page = await startApp(member())
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(getSection(page, '名师专栏')).toBeAttached()
  server.overrideResponse(FEED, { code: 1, msg: '休息一下' })
  await page.getByRole('button', { name: '搜索你想要的课程' }).click()
  await page.goBack()
  await expect(page.getByText('休息一下')).toBeVisible()
  await expect(getSection(page, '名师专栏')).toBeAttached()
})

test('the whole menu can be used while the feed keeps the member waiting', async ({ page, startApp }) => {
  // The handler neither answers the request nor passes it on, so it stays open. It is registered
  // on the `page` fixture because `startApp` already sends the request.
  await page.route(`**/${FEED}`, () => {})
  await startApp(member())
  const links = getSection(page, '快捷入口').locator('.group button')
  await expect(links).toHaveCount(10)
  await page.getByRole('button', { name: '下一组入口' }).click()
  // The index starts at 0, so this is the eleventh link. It can't exist while the count is 10, so
  // the button must have added the next group.
  await expect(links.nth(10)).toBeInViewport()
})

test('an audio card and the mini player say the same', async ({ startApp, server }) => {
  const page = await startApp(member())
  const minute = getSection(page, '每天一分钟')
  const news = getSection(page, '本周上新')
  const mini = page.getByLabel('正在收听')
  const loads = () => server.requests.filter(({ path }) => path.endsWith('audioPlayNext')).length
  await minute.getByRole('button', { name: '播放' }).click()
  await expect(minute.getByRole('button', { name: '暂停' })).toBeVisible()
  await mini.getByRole('button', { name: '暂停', exact: true }).click()
  await minute.getByRole('button', { name: '播放' }).click()
  await expect(mini.getByRole('button', { name: '暂停', exact: true })).toBeVisible()
  // Two starts of the card but one request: the second start continued the paused recording
  // instead of loading it again.
  expect(loads()).toBe(1)
  await news.getByRole('button', { name: '播放' }).click()
  await expect(news.getByRole('button', { name: '暂停' })).toBeVisible()
  await expect(minute.getByRole('button', { name: '播放' })).toBeVisible()
})

test("the day's picture is shown once, leads on, and its report never disturbs", async ({
  startApp,
  server,
  getToasts,
}) => {
  server.overrideResponse('reportPopupEvent', { code: 1, msg: '上报失败' })
  const page = await startApp({ path: HOME, user: 'main' })
  const picture = page.getByRole('dialog', { name: '今日推荐' })
  await picture.getByRole('button', { name: '查看详情' }).click()
  await expect(page).toHaveURL(/CourseDetail\?courseId=2062/)
  await expect.poll(() => [...popupEvents(server.db).values()].map(({ eventType }) => eventType)).toEqual(['CLICK'])
  expect(await getToasts()).not.toContain('上报失败')
  const answers = () => server.requests.filter(({ path }) => path.endsWith(FEED)).length
  // Read before the way back. A later value could already include the new request, and `before +
  // 1` would never come.
  const before = answers()
  await page.goBack()
  await expect.poll(answers).toBe(before + 1)
  await expect(picture).toHaveCount(0)
  await page.reload()
  await expect(picture.getByRole('button', { name: '查看详情' })).toBeVisible()
  await picture.getByRole('button', { name: '关闭' }).click()
  await expect(picture).toHaveCount(0)
})

test('the picture waits for what is more urgent', async ({ startApp, server }) => {
  const page = await startApp({ path: HOME, user: 'main', localStorage: { 'runtime:notificationsAllowed': false } })
  const picture = page.getByRole('dialog', { name: '今日推荐' })
  await expect(page.getByText('想要获取通知栏权限')).toBeVisible()
  // `toHaveCount(0)` passes at once if the picture is just late, so the test gives it half a
  // second to appear.
  await page.waitForTimeout(500)
  await expect(picture).toHaveCount(0)
  await page.getByRole('button', { name: '禁止' }).click()
  await expect(picture).toBeVisible()

  const address = 'https://download.velmora.example/app.apk'
  // The answer takes a second, which gives the picture time to appear too early. The list below
  // may therefore hold only the report from the first start.
  server.overrideResponse('getAppUpdateAddress', { data: { update: true, address }, delayMs: 1000 })
  await page.reload()
  await expect(page.getByRole('alertdialog', { name: '发现新版本' })).toBeVisible()
  expect([...popupEvents(server.db).values()].map(({ popupId }) => popupId)).toEqual([1])
})

test('on a grey day the page loses its colours and the tab bar keeps them', async ({ startApp, server }) => {
  homePage(server.db).isGray = true
  const page = await startApp({ path: HOME, user: 'main' })
  const filter = (role: 'button' | 'dialog' | 'navigation', name: string) =>
    page.getByRole(role, { name }).evaluate((box) => {
      // A computed `filter` isn't inherited: a button in a grey container still has `none` itself.
      // The loop therefore also checks the ancestors, up to the root, where `parentElement` is
      // null.
      for (let at: Element | null = box; at; at = at.parentElement)
        if (getComputedStyle(at).filter !== 'none') return 'grey'
      return 'in colour'
    })
  await expect(page.getByRole('dialog')).toBeVisible()
  expect([
    await filter('button', '扫一扫'),
    await filter('dialog', '今日推荐'),
    await filter('navigation', '主导航'),
  ]).toEqual(['grey', 'grey', 'in colour'])
  // The page learns this with its next load, so it stays grey until the tab has been left and
  // opened again.
  homePage(server.db).isGray = false
  await page.getByRole('button', { name: '关闭' }).click()
  await page.getByRole('button', { name: '搜索你想要的课程' }).click()
  await page.goBack()
  await expect.poll(() => filter('button', '扫一扫')).toBe('in colour')
})

test('messages need a phone number; read, they lose their badge', async ({ startApp, server }) => {
  // The tab loads twice before the messages open, at the start and after the reload, and needs
  // this answer both times.
  server.overrideResponse(FEED, { data: { classifyPojoList: [], unreadMessageNumber: 120 } }, 2)
  const page = await startApp(member({ localStorage: { isBindTel: 0 } }))
  const bell = page.getByRole('button', { name: /^消息/ })
  await expect(bell).toContainText('99+')
  await expect(page.getByText('回到顶部')).toHaveCount(0)
  await bell.click()
  await expect(page.getByText('请您绑定手机号')).toBeVisible()
  await expect(bell).toContainText('99+')
  await page.evaluate(() => localStorage.setItem('isBindTel', '1'))
  await page.reload()
  await bell.click()
  await expect(page).toHaveURL(/MessageCenter/)
  // The load after the way back fails, so the badge can't have gone because of a new number from
  // the server. The tab has removed it itself.
  server.overrideResponse(FEED, { status: 500 })
  await page.goBack()
  await expect(bell).toHaveAccessibleName('消息')
})

test('the scanner opens when the camera may be used, and says how to allow it otherwise', async ({ startApp }) => {
  const page = await startApp(member())
  const scan = page.getByRole('button', { name: '扫一扫' })
  await page.evaluate(() => {
    // `query` returns this one object, and `window` keeps it for the second `evaluate`, which
    // can't reach the local variables of the first. So the later change to `granted` takes effect
    // without another replacement.
    const camera = { state: 'denied' }
    Object.assign(window, { camera })
    navigator.permissions.query = async () => camera as PermissionStatus
  })
  await scan.click()
  await page.getByRole('button', { name: '允许' }).click()
  await expect(page.getByText('无法访问相机')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await page.evaluate(() => Object.assign((window as unknown as { camera: object }).camera, { state: 'granted' }))
  await scan.click()
  await expect(page).toHaveURL(/scanQRcode\/ScanQRcode/)
})

test('an update covers the tab, downloads once, and can be tried again after a failure', async ({
  startApp,
  server,
}) => {
  server.overrideResponse('getAppUpdateAddress', {
    data: { update: true, address: 'https://download.velmora.example/app.apk' },
  })
  const page = await startApp(member())
  const update = page.getByRole('button', { name: '立即更新' })
  await update.click()
  await expect(page.getByText(/正在安装\d+%/)).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('安装包下载失败，请稍后重试')).toBeVisible()
  await update.click()
  // `exact` matters, as the progress text 正在安装 contains 安装 as well.
  await page.getByRole('button', { name: '安装', exact: true }).click()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('notifications are asked for once', async ({ startApp }) => {
  const page = await startApp(member({ localStorage: { 'runtime:notificationsAllowed': false } }))
  await page.getByRole('button', { name: '禁止' }).click()
  expect(await readLocalStorage(page, 'notTipsAgain')).toBe(1)
  await page.reload()
  // Without this wait, the next check would pass on a page that is still empty.
  await expect(getSection(page, '公益讲座')).toBeAttached()
  await expect(page.getByText('想要获取通知栏权限')).toHaveCount(0)
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  for (const [version, shown] of [
    [app.version, true],
    ['4.4.477', false],
  ] as const) {
    test(`with ${version} in the store a guest sees ${shown ? 'menu and banners' : 'the sections alone'}`, async ({
      startApp,
      server,
    }) => {
      server.overrideResponse('getUpgradeInfo', { data: { iosUpgradeInfo: JSON.stringify({ version }) }, delayMs: 300 })
      const page = await startApp({ path: HOME, localStorage: noPopup })
      const menu = page.getByRole('region', { name: '快捷入口' })
      await expect(getSection(page, '名师专栏')).toBeAttached()
      // A missing menu proves nothing while something is still loading, since the version arrives
      // late. The counts are only checked once the loading sign is gone.
      await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0)
      await expect(menu).toHaveCount(shown ? 1 : 0)
      await expect(page.getByRole('button', { name: '横幅 1' })).toHaveCount(shown ? 1 : 0)
    })
  }
})
