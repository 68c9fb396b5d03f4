import { getSeedUser } from '../../server/core/users.ts'
import { findBinding } from '../../server/database/referral/fans.ts'
import { checks } from '../../server/database/selfCheck/checks.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

for (const [os, known] of [
  ['android', true],
  ['ios', false],
] as const)
  test.describe(os, () => {
    test.use({ os })
    test(`a guest with a ${known ? 'known' : 'new'} number goes on with the check that a friend’s link began`, async ({
      startApp,
      server,
      page,
    }) => {
      const { userId: inviter } = getSeedUser(server.db, 'main')
      const phone = known ? getSeedUser(server.db, 6).telephone : '13877776666'
      await startApp({ path: `/pages/grow/friendBack/friendBack?promoteId=${inviter}&isShare=1` })
      await tap(page, '开始检测')
      await logIn(page, server, phone)
      if (!known) await tap(page, '跳过')

      for (const name of ['自己检测', '我已阅读，开始检测', '女性', '下一步', '下一步']) await tap(page, name)
      await getTopPage(page).getByRole('checkbox', { name: '入睡困难' }).check()
      for (const name of ['下一步', '下一步']) await tap(page, name)
      await page.getByLabel('姓名').fill('小米')
      for (const label of [/^出生日期/, /^身高/, /^体重/]) {
        await tapContaining(page, label)
        await tap(page, '确定')
        await expect(getTopPage(page).getByRole('button', { name: '确定', exact: true })).toBeHidden()
      }
      await tap(page, '确认无误提交')
      await expect(getTopPage(page)).toContainText('小米/女')
      const { userId, source, shareId } = checks(server.db).at(-1)!
      expect([source, shareId, findBinding(server.db, userId)?.promoterId]).toEqual([2, inviter, inviter])
    })
  })
