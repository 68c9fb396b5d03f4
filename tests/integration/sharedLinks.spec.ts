import type { Page } from '@playwright/test'
import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { RETRAINING_ID } from '../../server/training/electronicTickets.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getButtonAnywhere, tapAnywhere } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { classIntroPage, signInPage } from '../tickets/routes.ts'
import { electronicTicketPage, trainingPage } from '../training/routes.ts'

/**
 * People who aren't logged in open a link to a page that needs a login. After the login, they have to be on that page, and its
 * address must still contain the `query` of the link.
 */

/** The user who has sent the links. */
const PROMOTER_ID = 1008
const PROMOTER = `promoteId=${PROMOTER_ID}`

const LINKS = [
  {
    content: 'an exam',
    path: profilePage(`examRegistration/practicalClass/index?id=1&${PROMOTER}&isShare=1`),
    button: '立即报名',
    query: PROMOTER,
  },
  {
    content: 'a training',
    path: `${trainingPage(TRAINING_ID.ON_SALE)}&${PROMOTER}`,
    button: '立即购买',
    query: PROMOTER,
  },
  {
    content: 'an electronic ticket',
    path: `${electronicTicketPage(RETRAINING_ID.ON_SALE)}&${PROMOTER}`,
    button: '立即报名',
    query: PROMOTER,
  },
  {
    content: 'a class',
    path: classIntroPage(OFFLINE_ACTIVITY_ID.NEXT, PROMOTER_ID),
    button: '立即报名',
    query: PROMOTER,
  },
  {
    content: 'the sign-in at a venue',
    path: signInPage(OFFLINE_ACTIVITY_ID.TODAY),
    button: '返回首页',
    query: `activityId=${OFFLINE_ACTIVITY_ID.TODAY}`,
  },
]

/** Some of the pages open the login at once. Others first show their content, and open the login when their button is tapped. */
async function openLogin(page: Page, button: string) {
  const isLoginOpen = () => page.url().includes('AppLogin')
  await expect.poll(async () => isLoginOpen() || getButtonAnywhere(page, button).isVisible()).toBe(true)
  if (!isLoginOpen()) await tapAnywhere(page, button)
  await expect(page).toHaveURL(/AppLogin/)
}

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })
    for (const { content, path, button, query } of LINKS) {
      for (const user of ['guest', 'newcomer'] as const) {
        const person = user === 'guest' ? 'a guest' : 'a user whose login has expired'
        test(`${person} returns to the link to ${content} after the login`, async ({ startApp, server }) => {
          const page = await startApp({ path, user })
          if (user !== 'guest') {
            getUsers(server.db).tokens.clear()
            await page.reload()
          }
          await openLogin(page, button)
          await logIn(page, server, getSeedUser(server.db, 'newcomer').telephone)
          await expect(page).toHaveURL(new RegExp(query))
          await expect(getButtonAnywhere(page, button)).toBeVisible()
        })
      }
    }
  })
}
