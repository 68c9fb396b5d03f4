/** What the packaged app does right after its start, whichever page opens first. */

import { expect, test } from 'vitest'
import { PREVIOUS_DAY, PUSH_CLIENT_ID, START_DAY, startPackagedApp } from './startPackagedApp'

/** The server uses 0 for success, and other codes for rejections. */
const REJECTION_CODE = 1

/** Storage key: how often the app was started on the day that is stored as `homePopupDate`. */
const START_COUNT_KEY = 'appPopupOpenTimes'

/** Storage key: the pop-up pictures of that day, and which of them the user has seen. */
const SHOWN_PICTURES_KEY = 'newPopupPicturesList'

test.each(['android', 'ios'] as const)('on %s, the app asks the server once for the published version', async (os) => {
  const app = await startPackagedApp({ os })
  await app.waitUntilStarted()
  expect(app.getSentFields('getUpgradeInfo')).toHaveLength(1)
})

test('the app tells the server how to reach the phone with push messages', async () => {
  const app = await startPackagedApp()
  await app.waitUntilStarted()
  expect(app.getSentFields('saveMemberCid')[0].get('userCid')).toBe(PUSH_CLIENT_ID)
})

test('the app keeps the screen upright', async () => {
  const app = await startPackagedApp()
  await app.waitUntilStarted()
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
    case: 'the server rejects the request, and the tab was visible after the last start',
    options: { storedValues: { learningCircleOpen: true }, responseCodes: { getNavigationBar: REJECTION_CODE } },
    isVisible: true,
  },
])('the tab of the learning circle is visible ($isVisible) if $case', async ({ options, isVisible }) => {
  const app = await startPackagedApp(options)
  await app.waitUntilStarted()
  expect(app.isCircleTabVisible()).toBe(isVisible)
})

test('the app counts its starts on the same day', async () => {
  // The app counts a start immediately, so the test doesn't wait until the start is complete.
  await startPackagedApp({ storedValues: { homePopupDate: START_DAY, [START_COUNT_KEY]: 7 } })
  expect(localStorage.getItem(START_COUNT_KEY)).toBe('8')
})

test('on the next day, the count starts again, and the app forgets which pop-up pictures were shown', async () => {
  await startPackagedApp({
    storedValues: { homePopupDate: PREVIOUS_DAY, [START_COUNT_KEY]: 7, [SHOWN_PICTURES_KEY]: [1] },
  })
  expect(localStorage.getItem(START_COUNT_KEY)).toBe('1')
  expect(localStorage.getItem(SHOWN_PICTURES_KEY)).toBeNull()
})
