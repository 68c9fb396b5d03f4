/**
 * Somebody who isn't logged in opens a shared link to a page that needs a login. After the login, the app has to show
 * that page, with the link's parameters still in the address.
 */

import type { Page } from '@playwright/test'
import type { MockServer } from '../../server/core/mockServer.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { REFRESHER_ID } from '../../server/training/refresherCourses.ts'
import { expect, test } from '../support/app.ts'
import { expireLogins, logIn } from '../support/logIn.ts'
import { getButtonOnScreen, tapOnScreen } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { classIntroPage, signInPage } from '../tickets/routes.ts'
import { electronicTicketPage, trainingPage } from '../training/routes.ts'

/** The user who has sent the links. */
const PROMOTER_ID = 1008
const PROMOTER_QUERY = `promoteId=${PROMOTER_ID}`

interface SharedLink {
  target: string
  path: string
  /** The part of the query that must still be there after the login. Default: `PROMOTER_QUERY`. */
  expectedQuery?: string
  /** A button that the page only shows once it has loaded. */
  buttonText: string
  /** Whether guests can read the page. Its button then opens the login. All other pages open the login immediately. */
  isOpenToGuests?: true
}

const LINKS: SharedLink[] = [
  {
    target: 'an exam',
    path: profilePage(`examRegistration/practicalClass/index?id=1&${PROMOTER_QUERY}&isShare=1`),
    buttonText: '立即报名',
  },
  {
    target: 'a training',
    path: `${trainingPage(TRAINING_ID.ON_SALE)}&${PROMOTER_QUERY}`,
    buttonText: '立即购买',
  },
  {
    target: 'an electronic ticket',
    path: `${electronicTicketPage(REFRESHER_ID.ON_SALE)}&${PROMOTER_QUERY}`,
    buttonText: '立即报名',
    isOpenToGuests: true,
  },
  {
    target: 'a class',
    path: classIntroPage(OFFLINE_ACTIVITY_ID.NEXT, PROMOTER_ID),
    buttonText: '立即报名',
    isOpenToGuests: true,
  },
  {
    target: 'the sign-in at a venue',
    path: signInPage(OFFLINE_ACTIVITY_ID.TODAY),
    expectedQuery: `activityId=${OFFLINE_ACTIVITY_ID.TODAY}`,
    buttonText: '返回首页',
  },
]

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })
    for (const { target, path, expectedQuery = PROMOTER_QUERY, buttonText, isOpenToGuests } of LINKS) {
      const [route] = path.split('?')
      const expectedUrl = new RegExp(`#${route}\\?.*${expectedQuery}(&|$)`)

      async function logInAndExpectTarget(page: Page, server: MockServer) {
        await expect(page).toHaveURL(/AppLogin/)
        await logIn(page, server, getSeedUser(server.db, 'newcomer').telephone)
        await expect(page).toHaveURL(expectedUrl)
        await expect(getButtonOnScreen(page, buttonText)).toBeVisible()
      }

      test(`a guest returns to the link to ${target} after the login`, async ({ page, startApp, server }) => {
        await startApp({ path })
        if (isOpenToGuests) await tapOnScreen(page, buttonText)
        await logInAndExpectTarget(page, server)
      })

      test(`a user whose login has expired returns to the link to ${target} after a new login`, async ({
        page,
        startApp,
        server,
      }) => {
        await startApp({ path, user: 'newcomer' })
        await expect(getButtonOnScreen(page, buttonText)).toBeVisible()
        expireLogins(server)
        // An expired login opens the login page even on pages that are open to guests.
        await page.reload()
        await logInAndExpectTarget(page, server)
      })
    }
  })
}
