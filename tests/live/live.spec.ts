/*
 * Runs the whole app in a browser against a test server that lives in the same process. The tests
 * therefore prepare users and domains directly in `server.db`, act through taps in the page, and
 * check both what the page shows and what the server has stored or received. They cover live
 * rooms, which run in an iframe, as well as replays, broadcasts and the lesson audio that competes
 * with them. Changes in the page arrive with a delay, so most states are polled, and a plain
 * `expect` stands where the state must already hold.
 */
import type { Page } from '@playwright/test'
import { users, getSeedUser } from '../../server/core/users.ts'
import { broadcasts } from '../../server/live/broadcasts.ts'
import { orderBindings } from '../../server/live/orderBindings.ts'
import { replayStudies } from '../../server/live/replays.ts'
import { liveService } from '../../server/live/service.ts'
import { expect, test } from '../support/app.ts'
import {
  getArticle,
  getButton,
  getTopPage,
  payInSheet,
  tapAnywhere,
  getSentFields,
  tap,
  tapInDialog,
} from '../support/pageActions.ts'
import { openLink, isLessonPlaying, captureLessonAudio, resumeLesson } from '../support/backgroundAudio.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/**
 * The callback runs in the browser and can't see `name`, so the name is passed in as `key`. The
 * result is sent back as data, which suits numbers, strings and booleans, but not methods. It is a
 * single reading, so callers poll it if they wait for a change.
 */
const film = <K extends keyof HTMLVideoElement>(page: Page, name: K) =>
  getTopPage(page)
    .locator('video')
    .evaluate((video: HTMLVideoElement, key) => video[key as K], name)

test('a room of another origin: token, payment, share, goods, and back in the room', async ({ startApp, server }) => {
  test.slow()
  getSeedUser(server.db, 'main').beans = 0
  // Both names reach the same server, but the browser treats them as different origins, so the
  // room's iframe is cut off from the app's page. The domain has to be set before the app starts,
  // because the entry asks for it.
  const elsewhere = server.url.replace('127.0.0.1', 'localhost')
  liveService(server.db).domain = `${elsewhere}/live-web`
  const page = await startApp({ path: '/pages/live/entry?entryTarget=list', user: 'main' })
  // A locator is resolved at every use. `room` therefore still works after other pages have
  // covered the room and closed again.
  const room = getTopPage(page).frameLocator('iframe')
  const inRoom = (name: string) => room.getByRole('button', { name }).first().click()
  await inRoom('进入')
  await expect(room.getByText('小鹿妈妈，欢迎来到直播间')).toBeVisible()
  expect(await getTopPage(page).locator('iframe').getAttribute('src')).toContain(elsewhere)
  await expect(room.locator('video')).not.toHaveJSProperty('currentTime', 0)
  expect(page.url()).not.toContain('test-1001')

  // The first payment is cancelled and the second confirmed, so a cancelled payment must leave the
  // room able to ask again.
  await inRoom('解锁讲义')
  await tapAnywhere(page, '取消支付')
  await expect(room.getByRole('status')).toHaveText('微信支付未完成')
  await inRoom('解锁讲义')
  await tapAnywhere(page, '确认支付')
  await expect(room.getByText('已解锁')).toBeVisible()

  await tap(page, '分享')
  await tapAnywhere(page, '确认分享')
  await expect(room.getByRole('status')).toHaveText('已分享')

  await inRoom('去购买')
  await expect(getButton(page, /回到直播间/)).toBeVisible()
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  await payInSheet(page, '立即支付')

  // Nothing has tapped the way back here: the payment itself must have returned the user to the
  // room. The order page that this click opens does need the tap.
  await inRoom('最近一单')
  expect(orderBindings(server.db)).toHaveLength(1)
  await expect(getTopPage(page)).toContainText('儿童软毛牙刷')
  await tap(page, /回到直播间/)
  await expect(room.getByText('已解锁')).toBeVisible()
  expect(server.errors).toEqual([])
})

test('an order belongs to the room whose goods it is of, also when it is paid later', async ({ startApp, server }) => {
  test.slow()
  getSeedUser(server.db, 'main').beans = 0
  const page = await startApp({ path: '/pages/live/entry?liveId=9', user: 'main' })
  const room = getTopPage(page).frameLocator('iframe')
  const payFromOrders = async (goods: string) => {
    await openLink(page, '/pages/shoping/order/Order', goods)
    await getArticle(page, goods).getByRole('button', { name: '立即支付' }).first().click()
    await tapInDialog(page, '立即支付')
    await tapAnywhere(page, '确认支付')
  }
  // A function, because the test pays twice and needs the latest request each time.
  const lastPaid = () => getSentFields(server, 'shopOrderPay').at(-1)

  await room.getByRole('button', { name: '去购买' }).first().click()
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  await expect(getButton(page, '立即支付')).toBeVisible()
  // The room's product is left unpaid at the checkout, and an order for other goods is paid
  // instead. That payment must not carry the `traceId` of the room, and the way back must survive
  // it.
  await payFromOrders('彩虹分格餐盘')
  await expect(getTopPage(page)).toContainText('支付成功')
  expect(lastPaid()).not.toHaveProperty('traceId')

  await tap(page, /回到直播间/)
  await room.getByRole('button', { name: '去购买' }).first().click()
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  // Cancelling leaves an unpaid order for the room's product. Paying it later from the list of
  // orders must still send `liveId` 9 and lead back into the room.
  await payInSheet(page, '立即支付', '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  await payFromOrders('儿童软毛牙刷')
  await expect(room.getByText('欢迎来到直播间')).toBeVisible()
  expect(lastPaid()).toMatchObject({ liveId: '9' })
})

test('a lesson that is playing stops for a room', async ({ page, startApp }) => {
  await captureLessonAudio(page)
  await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  // The link reaches the app while it is running. A fresh start would end the lesson anyway and
  // prove nothing.
  await page.evaluate(() => window.phone!.launch!('korvexvlmr://appParam/pages/live/entry?liveId=9'))
  await expect(getTopPage(page).frameLocator('iframe').getByText('欢迎来到直播间')).toBeVisible()
  expect(await isLessonPlaying(page)).toBe(false)
})

// `goesOn` tells whether the film keeps playing when the headset starts the lesson. `shows` is a
// text of the opened page.
for (const [what, path, shows, goesOn] of [
  ['a replay gives way to', '/pages/live/replay?recordFileId=801', '00:20', false],
  ['a broadcast silences', '/pages/home/wxLive/WxLive?id=1', '327人观看', true],
] as const)
  test(`${what} a lesson that the headset starts`, async ({ page, startApp }) => {
    await captureLessonAudio(page)
    await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
    await tap(page, '播放音频')
    await expect.poll(() => isLessonPlaying(page)).toBe(true)
    await openLink(page, path, shows)
    await expect.poll(() => film(page, 'currentTime')).toBeGreaterThan(0)
    expect(await isLessonPlaying(page)).toBe(false)
    await resumeLesson(page)
    // Lesson and film are compared as a pair, since exactly one of them may play. For the replay,
    // `goesOn` is false, so the lesson plays and the film is paused: `[true, true]`. For the
    // broadcast it is `[false, false]`.
    await expect.poll(async () => [await isLessonPlaying(page), await film(page, 'paused')]).toEqual([!goesOn, !goesOn])
  })

test('an entry goes on after the login, with a one-time code', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: '/pages/live/entry?shareCode=S1' })
  await getTopPage(page).getByRole('textbox').first().fill('13800001002')
  await tap(page, /获取验证码/)
  // Undefined until the server has created a code, which is what the poll waits for.
  const sent = () => [...users(server.db).smsCodes.values()][0]?.code
  await expect.poll(sent).toBeDefined()
  await getTopPage(page).getByRole('textbox').last().fill(sent())
  await tap(page, /^(登录|确定|确认)$/)
  await expect(getTopPage(page).frameLocator('iframe').getByText('暖暖，欢迎来到直播间')).toBeVisible({
    timeout: 15_000,
  })
  // The link contains a share code but no room, so the entry needs a ticket, which appears in the
  // address as `velmoraAuthCode`. The share code must have outlasted the login.
  expect(page.url()).toContain('velmoraAuthCode')
  expect(await page.evaluate(() => localStorage.getItem('liveEntryState'))).toContain('"shareCode":"S1"')
})

for (const os of ['android', 'ios'] as const) {
  test.describe(os, () => {
    test.use({ os })

    test('a replay with a broken address: speed, swipes, a jump by transcript, study time', async ({
      startApp,
      server,
      getToasts,
    }) => {
      test.slow()
      const page = await startApp({
        path: '/pages/live/replay?recordFileId=802&subject=班会&activiteId=301',
        user: 'main',
      })
      await expect.poll(() => film(page, 'currentSrc')).toContain('recording.webm')
      await tap(page, '1x')
      await page.getByRole('menuitem', { name: '1.5x' }).click()
      await expect.poll(() => film(page, 'playbackRate')).toBe(1.5)

      // A swipe down in the right half, from a quarter to three quarters of the height. That is
      // half the height, so the volume falls from 1 to about 0.5.
      const box = (await getTopPage(page).locator('video').boundingBox())!
      await page.mouse.move(box.x + box.width * 0.75, box.y + box.height * 0.25)
      await page.mouse.down()
      await page.mouse.move(box.x + box.width * 0.75, box.y + box.height * 0.75, { steps: 3 })
      await page.mouse.up()
      expect(await film(page, 'volume')).toBeCloseTo(0.5, 1)

      await tap(page, /01:10/)
      // On a mobile network, the replay asks before it continues. 01:10 is second 70, so a
      // position beyond 71 shows that the film plays on after the jump.
      await page.evaluate(() => window.phone!.networkType!('4g'))
      await tapInDialog(page, '继续播放')
      await expect.poll(() => film(page, 'currentTime')).toBeGreaterThan(71)
      expect(await getToasts()).toContain('已跳转到01:10')

      // Scrolling to the last entry loads more entries, after which another one is the last. The
      // step is repeated until the list says that it has ended.
      await expect(async () => {
        await getTopPage(page).getByRole('listitem').last().scrollIntoViewIfNeeded()
        await expect(getTopPage(page)).toContainText('没有更多了', { timeout: 500 })
      }).toPass()
      const pages = server.requests.filter(({ path }) => path.includes('transcripts'))
      expect(pages.map(({ fields }) => fields.pid)).toEqual(['0', '20', '40'])

      await tap(page, '回到首页')
      await expect.poll(() => replayStudies(server.db)).toMatchObject([{ runId: 301, subject: '班会', playType: 2 }])
      // The jump led to second 70, so the stored value must be at least that.
      expect(replayStudies(server.db)[0].seconds).toBeGreaterThanOrEqual(70)
    })
  })
}

test('a fault in the middle of a replay is mended at its place', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/live/replay?recordFileId=801', user: 'main' })
  await tap(page, /00:20/)
  await expect.poll(() => film(page, 'currentTime')).toBeGreaterThan(20.5)
  // The file itself is intact; only the event is faked. The film was beyond 20.5 seconds, so a
  // position above 20 on the copy rules out a restart from the beginning.
  await getTopPage(page).locator('video').dispatchEvent('error')
  await expect.poll(() => film(page, 'currentSrc')).toContain('?copy')
  await expect(getButton(page, '1x')).toBeVisible()
  await expect.poll(() => film(page, 'paused')).toBe(false)
  expect(await film(page, 'currentTime')).toBeGreaterThan(20)
  expect(await film(page, 'muted')).toBe(false)
})

for (const by of ['the web view', 'the library']) {
  test(`a broadcast played by ${by} can't be paused, goes on after it was broken off, and counts its viewer`, async ({
    page,
    startApp,
    server,
  }) => {
    // An empty string means that the browser can't play a format, which makes the app use the
    // library. The script has to be added before the app loads.
    if (by === 'the library') await page.addInitScript(() => (HTMLMediaElement.prototype.canPlayType = () => ''))
    await startApp({ path: '/pages/home/live/Live?id=1', user: 'main' })
    await expect(getTopPage(page)).toContainText('327人观看')
    await getTopPage(page).getByRole('tab', { name: '相关课程(3)' }).click()
    if (await getButton(page, '播放直播').isVisible()) await tap(page, '播放直播')
    await expect.poll(() => film(page, 'videoWidth'), { timeout: 15_000 }).toBe(768)
    await getTopPage(page)
      .locator('video')
      .evaluate((video: HTMLVideoElement) => video.pause())
    const stoppedAt = await film(page, 'currentTime')
    await expect.poll(() => film(page, 'currentTime')).toBeGreaterThan(stoppedAt + 0.3)

    await getTopPage(page)
      .locator('video')
      .evaluate((video: HTMLVideoElement) => {
        // `ended` is read-only, so a property on the element itself hides the real one. The event
        // alone would contradict what the app reads there.
        Object.defineProperty(video, 'ended', { value: true })
        video.dispatchEvent(new Event('ended'))
      })
    // The wait is set up before the tap, or a quick request could be missed.
    await Promise.all([page.waitForRequest('**/index.m3u8'), tap(page, '播放直播')])

    await getButton(page, /#课程/).first().click()
    await expect(page).toHaveURL(/courseId=2001/)
    // The page showed 327 viewers including this one, so leaving it for the course brings the
    // number down to 326.
    await expect.poll(() => broadcasts(server.db)[0].currentViewers).toBe(326)
  })
}

for (const path of ['/pages/home/wxLive/WxLive?id=1', '/pages/home/preLive/PreLive?id=1'])
  test(`a broadcast whose stream is down isn't asked for in a circle: ${path}`, async ({ page, startApp }) => {
    let asked = 0
    await page.route('**/getBroadCastInfo*', async (route) => {
      const response = await route.fetch()
      // Every answer contains a new address, so an app that retries whenever the address changes
      // would go on endlessly.
      const body = (await response.text()).replace('index.m3u8', `index.m3u8?sign=${++asked}`)
      await route.fulfill({ response, body })
    })
    await page.route('**/broadcast/*.m3u8*', (route) => route.fulfill({ status: 404 }))
    await startApp({ path, user: 'main' })
    await tap(page, '播放直播')
    // That no more requests come can't be awaited, so the test waits a fixed time. A few retries
    // are allowed.
    await page.waitForTimeout(1500)
    expect(asked).toBeLessThan(8)
    await expect(getButton(page, '播放直播')).toBeVisible()
  })

test('a broadcast whose picture stands still is asked for until it is back', async ({ page, startApp }) => {
  let onAir = true
  await page.route('**/getBroadCastInfo*', async (route) => {
    const response = await route.fetch()
    const answer = await response.json()
    answer.data.status = onAir
    await route.fulfill({ response, json: answer })
  })
  // The clock is replaced before the app starts, so that its timers obey `runFor` and minutes pass
  // quickly.
  await page.clock.install()
  await startApp({ path: '/pages/home/wxLive/WxLive?id=1', user: 'main' })
  const video = getTopPage(page).locator('video')
  // This freezes the position for this element alone. A video element that is created later has a
  // real position again.
  await video.evaluate((film) => Object.defineProperty(film, 'currentTime', { value: 5 }))
  onAir = false
  await page.clock.runFor(120_000)
  await expect(getTopPage(page)).toContainText('正在等待直播画面')
  onAir = true
  await page.clock.runFor(90_000)
  await expect(video).toBeVisible()
})
