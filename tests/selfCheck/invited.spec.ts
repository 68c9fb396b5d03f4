import { CHECK_SOURCE } from '../../src/apis/records/selfCheck.ts'
import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { findReferral } from '../../server/database/referral/referrals.ts'
import { getChecks } from '../../server/database/selfCheck/checks.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { expectText, tap } from '../support/pageActions.ts'
import { completeStep, confirmPickers } from './checkActions.ts'

/** A guest opens a friend's link, logs in, and goes on with the check. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** The position of the user in the seed data. */
const USER_WITHOUT_CHECKS = 6

for (const { title, os, isRegistered } of [
  { title: 'a registered user on Android', os: 'android', isRegistered: true },
  { title: 'a new user on iOS', os: 'ios', isRegistered: false },
] as const) {
  test.describe(title, () => {
    test.use({ os })

    test('submits a check by invitation, and becomes a fan of the inviter', async ({ startApp, server }) => {
      const { userId: inviterId } = getSeedUser(server.db, 'main')
      const phone = isRegistered ? getSeedUser(server.db, USER_WITHOUT_CHECKS).telephone : '13877776666'
      const page = await startApp({ path: `/pages/grow/friendBack/friendBack?promoteId=${inviterId}&isShare=1` })
      await tap(page, '开始检测')
      await logIn(page, server, phone)
      const asksForWechat = !isRegistered
      if (asksForWechat) await tap(page, '跳过')

      await tap(page, '自己检测')
      await tap(page, '我已阅读，开始检测')
      await tap(page, '女性')
      await completeStep(page)
      await completeStep(page)
      await completeStep(page, '入睡困难')
      await completeStep(page)
      await page.getByLabel('姓名').fill('小米')
      await confirmPickers(page, '出生日期', '身高', '体重')
      await tap(page, '确认无误提交')
      await expectText(page, '小米/女')

      const { userId } = getUsers(server.db).all.find(({ telephone }) => telephone === phone)!
      expect(getChecks(server.db).at(-1)).toMatchObject({
        userId,
        source: CHECK_SOURCE.INVITATION,
        shareId: inviterId,
      })
      expect(findReferral(server.db, userId)?.referrerId).toBe(inviterId)
    })
  })
}
