/*
 * Checks what passes from one member to the next when a login ends and someone else logs in on the
 * same phone. Both tests end the login by clearing the tokens on the server, so the app only
 * learns of it afterwards. The first test follows an invitation to the account that logs in next.
 * The second looks for traces of the previous member on all pages, then brings that member back to
 * their unfinished check.
 */
import type { Page } from '@playwright/test'
import { users, getSeedUser } from '../../server/core/users.ts'
import { findBinding } from '../../server/database/referral/fans.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { leaveAndReturn, getTopPage, getSentFields, readLocalStorage, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

async function tap(page: Page, ...names: Array<string | RegExp>) {
  for (const name of names) await tapContaining(page, name)
}

for (const [os, hurry] of [
  ['ios', false],
  ['android', false],
  ['ios', true],
] as const)
  test.describe(`${os}${hurry ? ', on a slow network' : ''}`, () => {
    test.use({ os })

    test('a friend’s invitation is for whoever logs in next, not for the member whose login had ended', async ({
      startApp,
      server,
    }) => {
      const page = await startApp({ user: 'main' })
      // The tokens may only go after this start-up request, so that the login ends while the app
      // is already running.
      await expect.poll(() => getSentFields(server, 'userFiring').length).toBe(1)
      users(server.db).tokens.clear()
      // Either the app has heard of the end already, or the link's page is there before it does.
      const undo = hurry ? server.overrideResponse('', { delayMs: 1500 }, Infinity) : () => {}
      if (!hurry) {
        await leaveAndReturn(page)
        await expect.poll(() => readLocalStorage(page, 'token')).toBeNull()
      }
      const inviter = getSeedUser(server.db, 'learner').userId
      await page.evaluate(
        (link) => window.phone!.launch!(link),
        `vlmr://appParam/pages/grow/friendBack/friendBack?promoteId=${inviter}&isShare=1`,
      )
      // Where the app has heard of the end, a guest reads the invitation, and only its next step asks for a login.
      const asGuest = os === 'ios' && !hurry
      if (asGuest) await tapContaining(page, '开始检测')
      await expect(page).toHaveURL(/AppLogin/)
      // Ends the delay before the login, whose own requests would otherwise be slowed down by 1.5
      // seconds too.
      undo()
      await logIn(page, server, '13877776666')
      await tap(page, '跳过')
      await expect(page).toHaveURL(asGuest ? /checkIntro/ : /friendBack/)
      // The login has added a new account at the end of the list. Each poll looks up the last user
      // again, and a binding that doesn't exist yet just makes it try once more.
      await expect.poll(() => findBinding(server.db, users(server.db).all.at(-1)!.userId)?.promoterId).toBe(inviter)
      expect(await readLocalStorage(page, 'promoteId')).toBe(String(inviter))
    })
  })

// The login page lies over the last member's pages, and the tabs live on.
for (const os of ['ios', 'android'] as const)
  test.describe(os, () => {
    test.use({ os })

    test('a phone that changes hands shows nothing of the last member, and keeps their unsent check', async ({
      startApp,
      server,
    }) => {
      test.slow()
      const [first, next] = [getSeedUser(server.db, 'main'), getSeedUser(server.db, 'newUser')]
      const page = await startApp({ user: 'main' })
      const everyPage = page.locator('#app')
      // Hidden buttons count too, because the login page covers the tabs. Otherwise, the later
      // count of 0 would prove nothing.
      const unread = page.getByRole('button', { name: /条未读/, includeHidden: true })
      const miniPlayer = page.getByLabel('正在收听')
      const toCheck = () => tap(page, /^我的$/, /^首页$/, /^健康自检$/, /^健康自检表/)
      const popup = page.getByRole('dialog', { name: '今日推荐' })
      // The popup may appear between any two steps, so Playwright closes it whenever it gets in
      // the way of an action.
      await page.addLocatorHandler(popup, () => popup.getByRole('button', { name: '关闭' }).click())

      await expect(unread).toHaveCount(1)
      await page
        .getByRole('button', { name: /^播放(?!视频)/ })
        .first()
        .click()
      await expect(miniPlayer.first()).toBeVisible()
      await toCheck()
      await tap(page, '自己检测', '我已阅读，开始检测', '女性')
      await getTopPage(page).getByRole('checkbox', { name: '饭后散步' }).check()

      users(server.db).tokens.clear()
      // The login has ended by now, so this tap opens the login page and the answers stay unsent.
      await tap(page, '下一步')
      await expect(page).toHaveURL(/AppLogin/)
      await expect(unread).toHaveCount(0)
      await logIn(page, server, next.telephone)

      await expect(page).toHaveURL(/index\/Index/)
      await expect(miniPlayer).toHaveCount(0)
      // `#app` also contains the pages below the top one, so leftovers there are found too.
      await expect(everyPage).not.toContainText('饭后散步')
      await expect(everyPage).not.toContainText(first.nickName)
      await tap(page, /^我的$/)
      await expect(getTopPage(page)).toContainText(next.nickName)

      await tap(page, '设置', '退出登录')
      await expect(everyPage).not.toContainText(next.nickName)
      await logIn(page, server, first.telephone)
      await toCheck()
      await tap(page, '自己检测', '我已阅读，开始检测', '继续填写', '女性')
      // Nobody has ticked this box since the first login, so the tick must come from the kept
      // answers.
      await expect(getTopPage(page).getByRole('checkbox', { name: '饭后散步' })).toBeChecked()
    })
  })
