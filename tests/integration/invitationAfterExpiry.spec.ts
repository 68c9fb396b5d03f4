/**
 * A user whose login has expired opens an invitation, and another user logs in. The inviter gets the credit for the
 * user who has logged in.
 */

import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { findReferral } from '../../server/database/referral/referrals.ts'
import { expect, test } from '../support/app.ts'
import { expireLogins, logIn } from '../support/logIn.ts'
import {
  tapExternalLink,
  getSentFields,
  leaveAndReturn,
  readLocalStorage,
  tapContaining,
} from '../support/pageActions.ts'

const NEW_PHONE_NUMBER = '13877776666'

const SITUATIONS = [
  // On iOS, guests can read the invitation. They need a login for the next page.
  { situation: 'on ios', os: 'ios', knowsExpiry: true, showsInvitation: true, pageAfterLogin: /checkIntro/ },
  { situation: 'on android', os: 'android', knowsExpiry: true, showsInvitation: false, pageAfterLogin: /friendBack/ },
  // The invitation opens before the app knows that the login has expired.
  {
    situation: 'on ios with a slow network',
    os: 'ios',
    knowsExpiry: false,
    showsInvitation: false,
    pageAfterLogin: /friendBack/,
  },
] as const

// Pages don't slide, so a closed page leaves the document at once.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

for (const { situation, os, knowsExpiry, showsInvitation, pageAfterLogin } of SITUATIONS) {
  test.describe(situation, () => {
    test.use({ os })

    test('an invitation counts for the new user, and not for the previous user, whose login has expired', async ({
      startApp,
      server,
    }) => {
      const inviterId = getSeedUser(server.db, 'learner').userId
      const page = await startApp({ user: 'main' })
      // The app only follows links after it has sent this request.
      await expect.poll(() => getSentFields(server, 'userFiring')).toHaveLength(1)
      expireLogins(server)
      let removeDelay = () => {}
      if (knowsExpiry) {
        // When the user returns, the app sends requests, and learns that the login has expired.
        await leaveAndReturn(page)
        await expect.poll(() => readLocalStorage(page, 'token')).toBeNull()
      } else {
        const allEndpoints = ''
        removeDelay = server.overrideNextResponse(allEndpoints, { delayMs: 1500 }, Infinity)
      }

      await tapExternalLink(page, `/pages/grow/friendBack/friendBack?promoteId=${inviterId}&isShare=1`)
      if (showsInvitation) await tapContaining(page, '开始检测')
      await expect(page).toHaveURL(/AppLogin/)
      removeDelay()
      await logIn(page, server, NEW_PHONE_NUMBER)
      await tapContaining(page, '跳过') // A new user may connect a WeChat account first.
      await expect(page).toHaveURL(pageAfterLogin)

      const newUser = getUsers(server.db).all.at(-1)!
      await expect.poll(() => findReferral(server.db, newUser.userId)?.referrerId).toBe(inviterId)
      expect(await readLocalStorage(page, 'promoteId')).toBe(String(inviterId))
    })
  })
}
