/**
 * Somebody who isn't logged in opens a shared link to a page that needs a login. After the login, the app has to show
 * that page, with the link's parameters still in the address.
 */

import { getSeedUser } from '../../server/core/users.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { REFRESHER_ID } from '../../server/training/refresherCourses.ts'
import { expect, test } from '../support/app.ts'
import { expireLogins, logIn } from '../support/logIn.ts'
import { getButtonAnywhere, tapButtonAnywhere } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { classIntroPage, signInPage } from '../tickets/routes.ts'
import { electronicTicketPage, trainingPage } from '../training/routes.ts'

/** The user who has sent the links. */
const PROMOTER_ID = 1008
const PROMOTER_QUERY = `promoteId=${PROMOTER_ID}`

interface SharedLink {
  content: string
  path: string
  expectedQuery: string
  /** A button that the page only shows once it has loaded. */
  buttonText: string
  /** Guests can read the page. The button opens the login. All other pages open the login at once. */
  isOpenToGuests?: true
}

const LINKS: SharedLink[] = [
  {
    content: 'an exam',
    path: profilePage(`examRegistration/practicalClass/index?id=1&${PROMOTER_QUERY}&isShare=1`),
    expectedQuery: PROMOTER_QUERY,
    buttonText: '立即报名',
  },
  {
    content: 'a training',
    path: `${trainingPage(TRAINING_ID.ON_SALE)}&${PROMOTER_QUERY}`,
    expectedQuery: PROMOTER_QUERY,
    buttonText: '立即购买',
  },
  {
    content: 'an electronic ticket',
    path: `${electronicTicketPage(REFRESHER_ID.ON_SALE)}&${PROMOTER_QUERY}`,
    expectedQuery: PROMOTER_QUERY,
    buttonText: '立即报名',
    isOpenToGuests: true,
  },
  {
    content: 'a class',
    path: classIntroPage(OFFLINE_ACTIVITY_ID.NEXT, PROMOTER_ID),
    expectedQuery: PROMOTER_QUERY,
    buttonText: '立即报名',
    isOpenToGuests: true,
  },
  {
    content: 'the sign-in at a venue',
    path: signInPage(OFFLINE_ACTIVITY_ID.TODAY),
    expectedQuery: `activityId=${OFFLINE_ACTIVITY_ID.TODAY}`,
    buttonText: '返回首页',
  },
]

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })
    for (const { content, path, expectedQuery, buttonText, isOpenToGuests } of LINKS) {
      const [route] = path.split('?')
      const expectedUrl = new RegExp(`#${route}\\?.*${expectedQuery}`)

      test(`a guest returns to the link to ${content} after the login`, async ({ page, startApp, server }) => {
        await startApp({ path })
        if (isOpenToGuests) await tapButtonAnywhere(page, buttonText)
        await expect(page).toHaveURL(/AppLogin/)
        await logIn(page, server, getSeedUser(server.db, 'newcomer').telephone)
        await expect(page).toHaveURL(expectedUrl)
        await expect(getButtonAnywhere(page, buttonText)).toBeVisible()
      })

      test(`a user whose login has expired returns to the link to ${content} after a new login`, async ({
        page,
        startApp,
        server,
      }) => {
        await startApp({ path, user: 'newcomer' })
        expireLogins(server)
        await page.reload()
        await expect(page).toHaveURL(/AppLogin/)
        await logIn(page, server, getSeedUser(server.db, 'newcomer').telephone)
        await expect(page).toHaveURL(expectedUrl)
        await expect(getButtonAnywhere(page, buttonText)).toBeVisible()
      })
    }
  })
}
