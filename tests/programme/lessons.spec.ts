import { DAY, startOfDay } from '../../server/core/time.ts'
import { findPeriod } from '../../server/database/programme/periods.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, expectText, getSentFields, tap, setAppVisibility } from '../support/pageActions.ts'

const ME = 'activityId=401&studentId=401001'
const HOME = '/pages/zarvic/home/Index?activityId=401'
const started = { 'zarvic:onboarding:v1:401:401001': '1' }
const lesson = (contentId: number, type: string, resourceId: number, day: number) =>
  `/pages/zarvic/course/Detail?${ME}&contentId=${contentId}&resourceType=${type}&resourceId=${resourceId}&scheduleId=${40150 + day}`
const TO_HEAR = lesson(40115, 'COURSE', 2023, 8)

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a lesson made of pictures is read once they have come and were scrolled by', async ({
  startApp,
  server,
  page,
}) => {
  const content = ['talk', 'family', 'nature'].map((topic) => `<img src="/static/cover/${topic}-2.png?late">`).join('')
  server.overrideResponse('practiceCourseDetail', { data: { title: '三张图', content } })
  let show = () => {}
  const late = new Promise<void>((resolve) => (show = resolve))
  await page.route('**/*?late', async (route) => {
    await late
    await route.continue()
  })
  await startApp({ path: TO_HEAR, user: 'main' })
  await expect(page.getByText('本节内容到这里')).toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
  show()
  await expect(page.getByText('本节内容到这里')).not.toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
  await page.getByText('本节内容到这里').evaluate((end) => end.scrollIntoView({ block: 'center' }))
  await expect(getButton(page, '完成本节学习')).toBeEnabled()
})

for (const [what, path, files, retry] of [
  ['sound', TO_HEAR, /\.(webm|mp3)/, '重新加载'],
  ['film', lesson(40116, 'VIDEO', 6006, 8), /\.(webm|mp4|m3u8)/, '重新播放'],
] as const)
  test(`a broken ${what} leaves the text, and can be tried again`, async ({ startApp, page }) => {
    await page.route(files, (route) => route.abort())
    await startApp({ path, user: 'main' })
    await expect(getButton(page, retry)).toBeVisible()
    await expect(getTopPage(page).locator('.rich')).toContainText(/\S{10}/)
    await page.unroute(files)
    await tap(page, retry)
    await expect(getButton(page, retry)).toBeHidden()
  })

test('the sound of an illustrated lesson stops with its page, and goes on where it was', async ({ startApp, page }) => {
  await startApp({ path: `${HOME}&tab=course`, user: 'main', localStorage: started })
  await tap(page, /^第7学习日/)
  await tap(page, /^去学习：考砸了/)
  await tap(page, '播放音频')
  const place = getTopPage(page).getByRole('slider')
  await expect(place).toHaveAttribute('aria-valuetext', /^00:0[2-9]/)
  await tap(page, /^继续填写：/)
  await page.goBack()
  await expect(getButton(page, '播放音频')).toBeVisible()
  await tap(page, '播放音频')
  await page.goBack()
  await tap(page, /^去学习：考砸了/)
  await expect(place).toHaveAttribute('aria-valuetext', /^00:00/)
  await tap(page, '播放音频')
  await expect(place).toHaveAttribute('aria-valuetext', /^00:0[2-9]/, { timeout: 1500 })
})

test("a lesson's own sound goes on and counts while the phone is locked, and ends under another page", async ({
  startApp,
  server,
  page,
}) => {
  await page.addInitScript(() => {
    const buttons: Record<string, MediaSessionActionHandler | null> = {}
    navigator.mediaSession.setActionHandler = (name, run) => (buttons[name] = run)
    Object.assign(window, { pressOnLockScreen: (action: MediaSessionAction) => buttons[action]!({ action }) })
  })
  findPeriod(server.db, 401)!.contents.find(({ id }) => id === 40115)!.hasHomework = true
  const press = (name: string) => page.evaluate(`pressOnLockScreen('${name}')`)
  await startApp({ path: `${HOME}&tab=course`, user: 'main', localStorage: started })
  // The app's player has had the lock screen before.
  await tap(page, /^第7学习日/)
  await tap(page, /^去学习：考砸了/)
  await tap(page, '播放音频')
  await expect(getButton(page, '暂停音频')).toBeVisible()
  await page.goBack()

  await tap(page, /^去学习：放学后/)
  const sound = page.locator('audio')
  const sounds = () => sound.evaluate((one: HTMLAudioElement) => !one.paused)
  await sound.evaluate((one: HTMLAudioElement) => one.play())
  await setAppVisibility(page, 'hidden')
  const heard = () =>
    getSentFields(server, '40115/media-progress').some(({ playbackState }) => playbackState === 'PLAYING')
  await expect.poll(heard, { timeout: 10_000 }).toBe(true)
  await press('pause')
  expect(await sounds()).toBe(false)
  await press('play')
  await setAppVisibility(page, 'visible')
  expect(await sounds()).toBe(true)
  await tap(page, /作业$/)
  await expect.poll(sounds).toBe(false)
  await press('play')
  expect(await sounds()).toBe(false)
  await page.goBack()
  await page.goBack()
  await expect.poll(() => page.evaluate(() => navigator.mediaSession.metadata)).toBeNull()
})

for (const days of [-1, 1])
  test(`on a phone that is off by ${days} day, today's lesson opens and tonight's meeting is to come`, async ({
    startApp,
    server,
    page,
  }) => {
    const noon = startOfDay(server.db.now()) + DAY / 2
    server.db.now = () => noon
    await page.clock.setFixedTime(noon + days * DAY)
    await startApp({ path: HOME, user: 'main', localStorage: started })
    await expectText(page, '距开始 7小时30分')
    await tap(page, /^去学习：孩子撒谎了/)
    await expectText(page, '阅读到内容末尾后完成本节')
  })

test('a sign-in that fails leaves the day’s lessons', async ({ startApp, server, getToasts }) => {
  server.overrideResponse('onlinePracticeSignIn', { status: 500 })
  const page = await startApp({ path: HOME, user: 'main', localStorage: started })
  await expectText(page, '0/7 完成')
  await expect.poll(getToasts).toEqual(['今日签到未完成，再次进入时会重试'])
})

for (const [name, path] of [
  ['the reframe training', `/pages/zarvic/training/Detail?activityId=401&contentId=40118&isShare=1`],
  ['the points', '/pages/zarvic/points/Index?activityId=401'],
])
  test(`${name}: a guest is offered the login, somebody from outside is told why`, async ({ startApp }) => {
    const page = await startApp({ path })
    await tap(page, '登录')
    await expect(page).toHaveURL(/AppLogin/)
    await startApp({ path, user: 'newcomer' })
    await expectText(page, '期次')
    await expect(getButton(page, '返回').last()).toBeVisible()
    await expect(getButton(page, '重新加载')).toBeHidden()
  })

test('the older training tells somebody from outside why it refuses them', async ({ startApp, getToasts }) => {
  const path = '/pages/zarvic/training/Legacy?activityId=401&contentId=40113&resourceId=9252&scheduleId=40157'
  const page = await startApp({ path, user: 'newcomer' })
  await getButton(page, '提交训练结果').waitFor()
  for (const box of await getTopPage(page).getByRole('textbox').all()) await box.fill('一句')
  await tap(page, '提交训练结果')
  await expect.poll(getToasts).toEqual(['您暂时无法访问此期次'])
})

test('records keep their place after one was opened', async ({ startApp, page }) => {
  await startApp({ path: `/pages/zarvic/student/Index?${ME}`, user: 'main' })
  await tap(page, '查看作业 ›')
  await expectText(page, '全部评论')
  await page.goBack()
  await expect(getButton(page, '查看作业 ›').last()).toBeInViewport()
})
