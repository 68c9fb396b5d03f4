/** Tests that a guest can open a friend's link, log in, and go on with the check. */

import { CHECK_SOURCE } from '../../src/apis/records/selfCheck.ts'
import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { findReferral } from '../../server/database/referral/referrals.ts'
import { getChecks } from '../../server/database/selfCheck/checks.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { expectText, tap } from '../support/pageActions.ts'
import { completeStep, confirmPickers } from './checkActions.ts'
import { USER_WITHOUT_CHECKS } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

// Each kind of user is only tested on one system, which keeps the number of tests small.
for (const { user, os, isRegistered } of [
  { user: 'a registered user', os: 'android', isRegistered: true },
  { user: 'a new user', os: 'ios', isRegistered: false },
] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })

    test(`${user} submits a check by invitation, and becomes a fan of the inviter`, async ({ startApp, server }) => {
      const { userId: inviterId } = getSeedUser(server.db, 'main')
      const phone = isRegistered ? getSeedUser(server.db, USER_WITHOUT_CHECKS).telephone : '13877776666'
      const page = await startApp({ path: `/pages/grow/friendBack/friendBack?promoteId=${inviterId}&isShare=1` })
      await tap(page, '开始检测')
      await logIn(page, server, phone)
      // The app asks new users to link their WeChat account.
      if (!isRegistered) await tap(page, '跳过')

      await tap(page, '自己检测')
      await tap(page, '我已阅读，开始检测')
      await tap(page, '女性')
      await completeStep(page) // Good habits
      await completeStep(page) // Bad habits
      await completeStep(page, '入睡困难') // Symptoms
      await completeStep(page) // Diseases
      await page.getByLabel('姓名').fill('小米')
      await confirmPickers(page, '出生日期', '身高', '体重')
      await tap(page, '确认无误提交')
      await expectText(page, '小米/女')

      const { userId } = getUsers(server.db).find(({ telephone }) => telephone === phone)!
      const newCheck = getChecks(server.db).at(-1)
      expect(newCheck).toMatchObject({ userId, source: CHECK_SOURCE.INVITATION, promoterId: inviterId })
      // The inviter is now the user's referrer. This also works for registered users, if they had none before.
      expect(findReferral(server.db, userId)?.referrerId).toBe(inviterId)
    })
  })
}
