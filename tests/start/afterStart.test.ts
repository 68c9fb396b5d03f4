import { expect, test } from 'vitest'
import { PUSH_CLIENT_ID, START_DAY, startPackagedApp } from './startPackagedApp'

test.each(['android', 'ios'] as const)('asks the server for the published version once on %s', async (os) => {
  const app = await startPackagedApp({ os })
  await app.finishStart()
  expect(app.getSentFields('getUpgradeInfo')).toHaveLength(1)
})

test('tells the server how to reach the phone with push messages', async () => {
  const app = await startPackagedApp()
  await app.finishStart()
  expect(app.getSentFields('saveMemberCid')[0].get('userCid')).toBe(PUSH_CLIENT_ID)
})

test('keeps the screen upright', async () => {
  const app = await startPackagedApp()
  await app.finishStart()
  expect(app.native.getArguments('lockOrientation')).toContain('portrait-primary')
})

test.each([
  {
    case: 'the server has opened the circle',
    options: { responseData: { getNavigationBar: { learningCircle: true } } },
    isVisible: true,
  },
  {
    case: 'the server has closed the circle',
    options: { responseData: { getNavigationBar: { learningCircle: false } } },
    isVisible: false,
  },
  {
    case: 'the request fails, and the circle was open before',
    options: { storedValues: { learningCircleOpen: true }, responseCodes: { getNavigationBar: 1 } },
    isVisible: true,
  },
])('the tab of the learning circle is visible: $isVisible, if $case', async ({ options, isVisible }) => {
  const app = await startPackagedApp(options)
  await app.finishStart()
  expect(app.isCircleTabVisible()).toBe(isVisible)
})

test('counts the starts of the app on the same day', async () => {
  await startPackagedApp({ storedValues: { homePopupDate: START_DAY, appPopupOpenTimes: 7 } })
  expect(localStorage.getItem('appPopupOpenTimes')).toBe('8')
})

test('restarts the count on the next day, and forgets which pop-up pictures were shown', async () => {
  const PREVIOUS_DAY = '2025-05-05'
  await startPackagedApp({
    storedValues: { homePopupDate: PREVIOUS_DAY, appPopupOpenTimes: 7, newPopupPicturesList: [1] },
  })
  expect(localStorage.getItem('appPopupOpenTimes')).toBe('1')
  expect(localStorage.getItem('newPopupPicturesList')).toBeNull()
})
