/**
 * A user whose login has expired opens an invitation, and another user logs in. The inviter gets the credit for the
 * user who has logged in.
 */

import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { findReferral } from '../../server/database/referral/referrals.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expireLogins, logIn } from '../support/logIn.ts'
import {
  tapExternalLink,
  getSentFields,
  leaveAndReturn,
  readLocalStorage,
  tapContaining,
} from '../support/pageActions.ts'
import { delayResponses } from './delayResponses.ts'

const UNREGISTERED_PHONE_NUMBER = '13877776666'

const SITUATIONS = [
  // On iOS, guests can read the invitation. They need a login for the next page.
  { situation: 'on ios', os: 'ios', appKnowsLoginExpired: true, guestSeesInvitation: true },
  { situation: 'on android', os: 'android', appKnowsLoginExpired: true, guestSeesInvitation: false },
  // The app opens the invitation for the previous user, until a response says that the login has expired. Then it opens
  // the login page.
  { situation: 'on ios with a slow network', os: 'ios', appKnowsLoginExpired: false, guestSeesInvitation: false },
] as const

test.use(WITHOUT_ANIMATIONS)

for (const { situation, os, appKnowsLoginExpired, guestSeesInvitation } of SITUATIONS) {
  test.describe(situation, () => {
    test.use({ os })

    test('an invitation counts for the new user, and not for the previous user, whose login has expired', async ({
      startApp,
      server,
    }) => {
      const inviterId = getSeedUser(server.db, 'learner').userId
      const previousUserId = getSeedUser(server.db, 'main').userId
      const page = await startApp({ user: 'main' })
      // The app only follows links after it has sent this request.
      await expect.poll(() => getSentFields(server, 'userFiring')).toHaveLength(1)
      expireLogins(server)
      let endDelay: (() => void) | undefined
      if (appKnowsLoginExpired) {
        // When the user returns, the app sends requests, and learns that the login has expired.
        await leaveAndReturn(page)
        await expect.poll(() => readLocalStorage(page, 'token')).toBeNull()
      } else {
        endDelay = delayResponses(server, 1500)
      }

      await tapExternalLink(page, `/pages/grow/friendBack/friendBack?promoteId=${inviterId}&isShare=1`)
      if (guestSeesInvitation) await tapContaining(page, '开始检测')
      await expect(page).toHaveURL(/AppLogin/)
      endDelay?.()
      await logIn(page, server, UNREGISTERED_PHONE_NUMBER)
      await tapContaining(page, '跳过') // Skips the page on which new users can connect a WeChat account.
      await expect(page).toHaveURL(guestSeesInvitation ? /checkIntro/ : /friendBack/)

      const newUser = getUsers(server.db).at(-1)!
      await expect.poll(() => findReferral(server.db, newUser.userId)?.referrerId).toBe(inviterId)
      expect(findReferral(server.db, previousUserId)?.referrerId).not.toBe(inviterId)
      // The app stores the inviter as `promoteId`.
      expect(await readLocalStorage(page, 'promoteId')).toBe(String(inviterId))
    })
  })
}
