/** What the packaged app does right after its start, whichever page opens first. */

import { expect, test } from 'vitest'
import { PUSH_CLIENT_ID, START_DAY, startPackagedApp } from './startPackagedApp'

/** The server uses 0 for success, and other codes for rejections. */
const REJECTION_CODE = 1

test.each(['android', 'ios'] as const)('asks the server for the published version once on %s', async (os) => {
  const app = await startPackagedApp({ os })
  await app.waitUntilStarted()
  expect(app.getSentFields('getUpgradeInfo')).toHaveLength(1)
})

test('tells the server how to reach the phone with push messages', async () => {
  const app = await startPackagedApp()
  await app.waitUntilStarted()
  expect(app.getSentFields('saveMemberCid')[0].get('userCid')).toBe(PUSH_CLIENT_ID)
})

test('keeps the screen upright', async () => {
  const app = await startPackagedApp()
  await app.waitUntilStarted()
  expect(app.native.getArguments('lockOrientation')).toContain('portrait-primary')
})

test.each([
  {
    case: 'the server has opened the circle',
    options: { responseData: { getNavigationBar: { learningCircle: true } } },
    expected: 'visible',
  },
  {
    case: 'the server has closed the circle',
    options: { responseData: { getNavigationBar: { learningCircle: false } } },
    expected: 'hidden',
  },
  {
    case: 'the server rejects the request, and the circle was open before',
    options: { storedValues: { learningCircleOpen: true }, responseCodes: { getNavigationBar: REJECTION_CODE } },
    expected: 'visible',
  },
])('the tab of the learning circle is $expected if $case', async ({ options, expected }) => {
  const app = await startPackagedApp(options)
  await app.waitUntilStarted()
  expect(app.isCircleTabVisible() ? 'visible' : 'hidden').toBe(expected)
})

test('counts the starts of the app on the same day', async () => {
  // The app counts a start at once, so the test doesn't wait until the start is complete.
  await startPackagedApp({ storedValues: { homePopupDate: START_DAY, appPopupOpenTimes: 7 } })
  expect(localStorage.getItem('appPopupOpenTimes')).toBe('8')
})

test('restarts the count on the next day, and forgets which pop-up pictures were shown', async () => {
  const PREVIOUS_DAY = '2025-05-05' // The day before `START_DAY`.
  await startPackagedApp({
    storedValues: { homePopupDate: PREVIOUS_DAY, appPopupOpenTimes: 7, newPopupPicturesList: [1] },
  })
  expect(localStorage.getItem('appPopupOpenTimes')).toBe('1')
  expect(localStorage.getItem('newPopupPicturesList')).toBeNull()
})
