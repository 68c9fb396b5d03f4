/** The app requests the feed of the home tab while it starts, before the tab is open. */

import { expect, test } from 'vitest'
import { COOLING_OFF, HOME, LOGIN } from './pagePaths'
import { startPackagedApp } from './startPackagedApp'

test.each([
  { case: 'the login had expired', code: 403, pages: [LOGIN], newToken: 'B' },
  // A user who undoes the deletion stays logged in, with the same token.
  { case: 'the user had deleted the account', code: 203, pages: [COOLING_OFF], newToken: 'A' },
  { case: 'the feed was loaded, but for another login', code: 0, pages: [HOME], newToken: 'B' },
])('the app requests the feed again after a login if $case at the start', async ({ code, pages, newToken }) => {
  const responseCodes = { getStudentMainList: code }
  const responseData = { getStudentMainList: 'old feed' }
  const app = await startPackagedApp({ responseCodes, responseData })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual(pages)

  responseCodes.getStudentMainList = 0
  responseData.getStudentMainList = 'new feed'
  const { startSession } = await import('@/store/session')
  const { loadHomeTabPart } = await import('@/services/homeFeed')
  startSession({ token: newToken, userinfo: { userId: 1 } })
  expect(await loadHomeTabPart('feed')).toBe('new feed')
})
