import { afterEach, expect, test, vi } from 'vitest'
import { launchApp, type Launch } from './launchApp'

const LOGIN = 'pages/appLogin/AppLogin'
const HOME = 'pages/index/Index'
const MESSAGES = 'pages/cycle/messageCenter/MessageCenter'
const COURSE = 'pages/home/courseDetail/CourseDetail'

afterEach(() => vi.useRealTimers())

test.each<[string, Launch, Array<[string, unknown?]>, string[]]>([
  ['Android, a guest', { member: false }, [], [LOGIN]],
  ['Android, a member', {}, [], [HOME]],
  ['Android, two messages came', {}, [['pushReceive'], ['pushReceive']], [HOME]],
  ['Android, started by a message for a closed app', {}, [['pushClick', 'offline']], [HOME, MESSAGES]],
  ['Android, started by a message for an open app', {}, [['pushClick', 'online']], [HOME, MESSAGES]],
  ['Android, started by a message that opens nothing', {}, [['pushClick', 'news']], [HOME]],
  ['Android, a guest taps a message', { member: false }, [['pushClick', 'offline']], [LOGIN]],
  [
    'Android, after consent was withdrawn, whatever wants to open',
    { records: { agreePrivacy: 0 }, link: `korvexvlmr://appParam/${COURSE}` },
    [['pushClick', 'offline']],
    [LOGIN],
  ],
  ['Android, after consent was withdrawn', { records: { agreePrivacy: 0 } }, [], [LOGIN]],
  ['iOS, a guest', { os: 'ios', member: false }, [], [HOME]],
  ['iOS, started by a message', { os: 'ios' }, [['pushClick', 'offline']], [HOME, MESSAGES]],
  [
    'iOS, only the engine still knows the login',
    { os: 'ios', member: false, keptToken: 'A', link: `korvexvlmr://appParam/${COURSE}` },
    [],
    [HOME, COURSE],
  ],
])('the first page: %s', async (_, launch, events, stack) => {
  const app = await launchApp({ ...launch, records: { pushTips: 0, ...launch.records } })
  events.forEach(([name, detail]) => app.tell(name, detail))
  expect(await app.after(1490)).toEqual([LOGIN])
  await app.after(1000)
  expect(app.splashScreen.isShown).toBe(true)
  await app.after(20)
  expect(app.splashScreen.isShown).toBe(false)
  expect(await app.after(5000)).toEqual(stack)
})

test('on Android the start leaves home to the tap on a message that started the app, so that it opens once', async () => {
  const app = await launchApp()
  await app.after(200)
  app.tell('pushClick', 'offline')
  expect(await app.after(1400)).toEqual([LOGIN])
  expect(await app.after(200)).toEqual([HOME])
  expect(await app.after(1000)).toEqual([HOME, MESSAGES])
})

test('a link opens its page above the first one, with a web address in its query', async () => {
  const app = await launchApp({ link: `korvexvlmr://appParam/${COURSE}?courseId=7&from=https://a.cn/b` })
  expect(await app.after(3000)).toEqual([HOME, COURSE])
  expect(app.navigation.topPage.value?.query).toEqual({ courseId: '7', from: 'https://a.cn/b' })
  app.tell('appHide')
  app.tell('appShow')
  expect(await app.after(1000)).toEqual([HOME, COURSE])
})

test("a link to a tab switches to it; a guest's link and the outcome of a payment stay", async () => {
  expect(await (await launchApp({ link: 'korvexvlmr://appParam/pages/circle/Circle' })).after(3000)).toEqual([
    'pages/circle/Circle',
  ])
  for (const launch of [{ member: false, link: `korvexvlmr://appParam/${COURSE}` }, { link: 'success' }]) {
    const app = await launchApp(launch)
    expect(await app.after(3000)).toEqual([launch.member === false ? LOGIN : HOME])
    expect(app.done).not.toContain('clearLaunchArguments undefined')
  }
})

test('a login that is asked for just before a link opens comes first', async () => {
  const codes: Record<string, number> = {}
  const app = await launchApp({ link: `korvexvlmr://appParam/${COURSE}`, codes })
  expect(await app.after(1550)).toEqual([HOME])
  codes.userFiring = 403
  const [{ userFiring }, { leaveLoginPages, completeLogin }] = await Promise.all([
    import('@/apis/start'),
    import('@/services/login'),
  ])
  await expect(userFiring()).rejects.toThrow()
  expect(await app.after(1000)).toEqual([HOME, LOGIN])
  completeLogin({ token: 'B', userinfo: { userId: 1 } })
  void leaveLoginPages()
  expect(await app.after(1000)).toEqual([HOME, COURSE])
})

test('the daily sign-in of a campaign is reported until it is taken, once a day, and not without its code', async () => {
  const running = { newDaysActivityId: 5, newDaysActivityType: JSON.stringify({ sign: 1 }) }
  const codes = { fulfilTask: 1 }
  const app = await launchApp({ records: running, codes, answers: { fulfilTask: true } })
  const comeBack = async () => {
    app.tell('appHide')
    app.tell('appShow')
    await app.after(10)
  }
  await app.after(10)
  expect([app.reports(), localStorage.getItem('signStatus')]).toEqual([1, null])
  codes.fulfilTask = 0
  await comeBack()
  await comeBack()
  expect(app.reports()).toBe(2)
  vi.setSystemTime(new Date(2025, 4, 7, 8))
  await comeBack()
  expect(app.reports()).toBe(3)
  expect((await launchApp({ records: { ...running, newDaysActivityType: '{broken' } })).reports()).toBe(0)
  await launchApp({ records: { signStatus: 1, ActivityTime: '2025-05-06' } })
  expect(localStorage.getItem('signStatus')).toBeNull()
})

test.each(['android', 'ios'] as const)('%s asks once which version is online', async (os) => {
  const app = await launchApp({ os })
  await app.after(3000)
  expect(app.sent.filter((one) => one.startsWith('getUpgradeInfo'))).toHaveLength(1)
})

test('a file in memory outlives the pages above its own, and goes with that', async () => {
  const app = await launchApp()
  const { createLocalFile } = await import('@/platform/files')
  const released = vi.spyOn(URL, 'revokeObjectURL')
  await app.after(3000)
  await app.navigation.push(COURSE)
  const { path } = createLocalFile(new File(['x'], 'x.png'))
  await app.navigation.push(MESSAGES)
  await app.navigation.back()
  expect(released).not.toHaveBeenCalled()
  await app.navigation.back()
  expect(released).toHaveBeenCalledExactlyOnceWith(path)
})

test("the circle's tab follows the server, and the launch is counted for the day", async () => {
  const app = await launchApp({
    answers: { getNavigationBar: { learningCircle: true } },
    records: { homePopupDate: '2025-05-05', appPopupOpenTimes: 7, newPopupPicturesList: [1] },
  })
  await app.after(10)
  expect(app.navigation.tabBar.items[2].hidden).toBe(false)
  expect([localStorage.getItem('appPopupOpenTimes'), localStorage.getItem('newPopupPicturesList')]).toEqual(['1', null])
  expect(app.done).toContain('lockOrientation "portrait-primary"')
  expect(app.sent.find((one) => one.startsWith('saveMemberCid'))).toContain('userCid=cid')
  const closed = await launchApp({ records: { homePopupDate: '2025-05-06', appPopupOpenTimes: 7 } })
  await closed.after(10)
  expect([closed.navigation.tabBar.items[2].hidden, localStorage.getItem('appPopupOpenTimes')]).toEqual([true, '8'])
  const unknown = await launchApp({ records: { learningCircleOpen: true }, codes: { getNavigationBar: 1 } })
  await unknown.after(10)
  expect(unknown.navigation.tabBar.items[2].hidden).toBe(false)
})

test("the phone's back key closes a dialog, then the page, and leaves the app when it is pressed twice", async () => {
  const app = await launchApp()
  const { showDialog } = await import('@/platform/feedback')
  await app.after(3000)
  void app.navigation.push(COURSE)
  const answer = showDialog({ text: '删除？', showCancel: true })
  app.tell('back')
  expect(await answer).toMatchObject({ confirmed: false })
  expect(await app.after(0)).toEqual([HOME, COURSE])
  app.tell('back')
  expect(await app.after(0)).toEqual([HOME])
  app.tell('back')
  await app.after(2500)
  app.tell('back')
  expect(app.done).not.toContain('quit undefined')
  app.tell('back')
  expect(app.done).toContain('quit undefined')
})
