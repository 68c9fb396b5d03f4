import { afterEach, expect, test, vi } from 'vitest'
import { startPackagedApp } from './startPackagedApp'

const HOME = 'pages/index/Index'
const MESSAGES = 'pages/cycle/messageCenter/MessageCenter'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const CIRCLE_TAB_INDEX = 2
/** The simulated phone starts the app on this day. */
const START_DAY = '2025-05-06'
const PREVIOUS_DAY = '2025-05-05'

afterEach(() => vi.useRealTimers())

test.each(['android', 'ios'] as const)('requests the published version once on %s', async (os) => {
  const app = await startPackagedApp({ os })
  await app.getPagesAfter(3000)
  expect(app.getRequests('getUpgradeInfo')).toHaveLength(1)
})

test('sends the id for push messages, and keeps the screen upright', async () => {
  const app = await startPackagedApp()
  await app.getPagesAfter(10)
  expect(app.getRequests('saveMemberCid')[0].get('userCid')).toBe('cid')
  expect(app.getPhoneCalls('lockOrientation')).toContain('portrait-primary')
})

test.each([
  {
    case: 'the server has opened the circle',
    options: { responseData: { getNavigationBar: { learningCircle: true } } },
  },
  {
    case: 'the request fails, and the circle was open before',
    options: { localStorage: { learningCircleOpen: true }, responseCodes: { getNavigationBar: 1 } },
  },
])('shows the tab of the learning circle if $case', async ({ options }) => {
  const app = await startPackagedApp(options)
  await app.getPagesAfter(10)
  expect(app.navigation.tabBar.items[CIRCLE_TAB_INDEX].hidden).toBe(false)
})

test('hides the tab of the learning circle if the server has closed the circle', async () => {
  const app = await startPackagedApp()
  await app.getPagesAfter(10)
  expect(app.navigation.tabBar.items[CIRCLE_TAB_INDEX].hidden).toBe(true)
})

test('counts the starts of the app on the same day', async () => {
  await startPackagedApp({ localStorage: { homePopupDate: START_DAY, appPopupOpenTimes: 7 } })
  expect(localStorage.getItem('appPopupOpenTimes')).toBe('8')
})

test('counts the starts anew on the next day, and forgets the pop-up pictures that were shown', async () => {
  await startPackagedApp({
    localStorage: { homePopupDate: PREVIOUS_DAY, appPopupOpenTimes: 7, newPopupPicturesList: [1] },
  })
  expect(localStorage.getItem('appPopupOpenTimes')).toBe('1')
  expect(localStorage.getItem('newPopupPicturesList')).toBeNull()
})

test('releases a local file when the page on which it was created closes', async () => {
  const app = await startPackagedApp()
  const { createLocalFile } = await import('@/platform/files')
  const revokeObjectURL = vi.spyOn(URL, 'revokeObjectURL')
  await app.getPagesAfter(3000)
  await app.navigation.push(COURSE)
  const { path } = createLocalFile(new File(['x'], 'x.png'))
  await app.navigation.push(MESSAGES)
  await app.navigation.back()
  expect(revokeObjectURL).not.toHaveBeenCalled()
  await app.navigation.back()
  expect(revokeObjectURL).toHaveBeenCalledExactlyOnceWith(path)
})

test("closes a dialog, then a page, when the user presses the phone's back key", async () => {
  const app = await startPackagedApp()
  const { showDialog } = await import('@/platform/feedback')
  await app.getPagesAfter(3000)
  void app.navigation.push(COURSE)
  const dialogResult = showDialog({ text: '删除？', showCancel: true })
  app.sendPhoneEvent('back')
  expect(await dialogResult).toMatchObject({ confirmed: false })
  expect(await app.getPagesAfter(0)).toEqual([HOME, COURSE])
  app.sendPhoneEvent('back')
  expect(await app.getPagesAfter(0)).toEqual([HOME])
})

test('quits if the back key is pressed twice within two seconds on the home tab', async () => {
  const app = await startPackagedApp()
  await app.getPagesAfter(3000)
  app.sendPhoneEvent('back')
  await app.getPagesAfter(2500)
  app.sendPhoneEvent('back')
  expect(app.getPhoneCalls('quit')).toHaveLength(0)
  app.sendPhoneEvent('back')
  expect(app.getPhoneCalls('quit')).toHaveLength(1)
})
