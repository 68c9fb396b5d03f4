/** Tests the "mine" tab, and pages that it opens. */

import { getExercises } from '../../server/account/exercises.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getPreferences, SEX } from '../../server/database/account/preferences.ts'
import { EXERCISE_TYPE } from '../../src/apis/records/coachExercises.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getTopPage, readLocalStorage, tap, tapContaining } from '../support/pageActions.ts'
import { readQrCode } from '../support/pictures.ts'
import { LOGIN_URL } from './loginActions.ts'

const MINE_PATH = '/pages/mine/mine'

test.use(WITHOUT_ANIMATIONS)

test('a user changes the sex in their profile', async ({ startApp, server }) => {
  const { userId, nickName } = getSeedUser(server.db, 'main')
  const page = await startApp({ path: MINE_PATH, user: 'main' })
  await tapContaining(page, nickName)
  await page.getByRole('radio', { name: '男' }).check()
  await tap(page, '保存')
  // The database is read once below, without retries, so the test has to wait until the app is
  // back on the tab before it looks for the new value.
  await expect(page).toHaveURL(/mine\/mine/)
  expect(getPreferences(server.db, userId).sex).toBe(SEX.MALE)
})

test('a parent coach opens the website with their sales orders, which logs them in', async ({ startApp, server }) => {
  const page = await startApp({ path: MINE_PATH, user: 'main' })
  await tapContaining(page, '订单线索')
  const { nickName } = getSeedUser(server.db, 'main')
  // The status in the frame greets the user by name although the test enters nothing there, so the
  // website must have received the login from the app.
  await expect(page.frameLocator('iframe').getByRole('status')).toContainText(`${nickName}，你有`)
})

test("a coach finds the stories among a trainee's exercises", async ({ startApp, server }) => {
  const trainee = getSeedUser(server.db, 'teamLeader')
  // The expected numbers come from the server's own records, so other seed exercises don't break
  // the test. The search must still match one trainee, because the number of people is fixed at 1.
  const exercises = getExercises(server.db).filter(({ userId }) => userId === trainee.userId)
  const stories = exercises.filter(({ type }) => type === EXERCISE_TYPE.STORY)
  const page = await startApp({ path: MINE_PATH, user: 'main' })
  await tapContaining(page, '训练数据')
  await page.getByRole('searchbox').fill(trainee.nickName)
  await expectText(page, `总人数：1人 ｜ 总次数：${exercises.length}次`)
  await page.getByRole('tab', { name: '故事' }).click()
  await expectText(page, `总次数：${stories.length}次`)
  await tapContaining(page, trainee.nickName)
  // The trainee's page has to keep the type that was chosen in the list before: it shows the
  // stories, not all exercises.
  await expect(getTopPage(page).getByRole('listitem')).toHaveCount(stories.length)
})

test('a user applies to share the video channel with their WeChat id', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: MINE_PATH, user: 'main' })
  // Without `exact`, the label would also match longer texts that contain it. A locator is looked
  // up at each use, so it can be defined before the page with the field is open.
  const wechatId = page.getByLabel('微信号', { exact: true })
  await tapContaining(page, '视频分享')
  await expect(wechatId).toBeFocused()
  await tap(page, '确定')
  // The toast may come some time after the tap, so the check is repeated until it is there.
  await expect.poll(getToasts).toContain('请输入您的微信号')
  // The spaces around the id must be removed before it is used: the QR code below ends with
  // `/xiaolu_88`.
  await wechatId.fill(' xiaolu_88 ')
  await tap(page, '确定')
  await expect(page).toHaveURL(/videoShare\/VideoShare$/)
  const qrCode = Buffer.from(await readLocalStorage(page, 'videoShareQrcode'), 'base64')
  expect(await readQrCode(qrCode)).toMatch(/\/xiaolu_88$/)
})

// Only on iOS, guests can open the tab.
test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('after an outage in which nothing could be loaded, the user can log out, and then sees the tab as a guest', async ({
    startApp,
    server,
  }) => {
    // Every path ends with an empty string, so this applies to all requests.
    const endOutage = server.overrideResponses('', { status: 500 })
    // The override is set before the app starts, so that even its first requests fail.
    const page = await startApp({ path: MINE_PATH, user: 'main' })
    await expect(page.getByRole('button', { name: '点击重试' })).toBeVisible()
    await tapContaining(page, '设置')
    await expect(getTopPage(page).getByRole('button', { name: '点击重试' })).toBeVisible()
    endOutage()
    // No retry is tapped, so logging out has to work from a settings page that failed to load.
    await tapContaining(page, '退出登录')
    await tap(page, '关闭') // Closes the login page.
    await tapContaining(page, '登录/注册')
    await expect(page).toHaveURL(LOGIN_URL)
  })

  test('the tab offers guests the login', async ({ startApp }) => {
    const page = await startApp({ path: MINE_PATH })
    await tap(page, '登录')
    await expect(page).toHaveURL(LOGIN_URL)
  })
})
