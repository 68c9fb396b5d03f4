/** Two users log in on the same phone, one after the other. Neither may see the other's data. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expireLogins, logIn } from '../support/logIn.ts'
import { getTopPage, tapContaining } from '../support/pageActions.ts'

/** The names of the buttons that lead to the questionnaire of the self-check, from any tab. */
const TAPS_TO_SELF_CHECK = [/^我的$/, /^首页$/, /^健康自检$/, /^健康自检表/, '自己检测', '我已阅读，开始检测']

/** An item of the questionnaire. */
const CHECKED_HABIT = '饭后散步'

test.use(WITHOUT_ANIMATIONS)

async function tapInOrder(page: Page, names: Array<string | RegExp>) {
  for (const name of names) await tapContaining(page, name)
}

for (const os of ['ios', 'android'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })

    test('each user sees only their own data, and the first user can continue a self-check', async ({
      startApp,
      server,
    }) => {
      test.slow()
      const firstUser = getSeedUser(server.db, 'main')
      const secondUser = getSeedUser(server.db, 'newUser')
      const page = await startApp({ user: 'main' })
      const allPages = page.locator('#app')
      // The home tab shows the unread messages, and may lie below other pages.
      const unreadMessages = page.getByRole('button', { name: /条未读/, includeHidden: true })
      const miniPlayer = page.getByLabel('正在收听')
      // The home tab may open this popup at any time.
      const popup = page.getByRole('dialog', { name: '今日推荐' })
      await page.addLocatorHandler(popup, () => popup.getByRole('button', { name: '关闭' }).click())

      await test.step('the first user has unread messages, plays audio and begins a self-check', async () => {
        await expect(unreadMessages).toHaveCount(1)
        const playAudioButton = page.getByRole('button', { name: /^播放(?!视频)/ }).first() // not "播放视频", for a video
        await playAudioButton.click()
        await expect(miniPlayer.first()).toBeVisible()
        await tapInOrder(page, [...TAPS_TO_SELF_CHECK, '女性'])
        await getTopPage(page).getByRole('checkbox', { name: CHECKED_HABIT }).check()
      })

      await test.step('the login of the first user expires', async () => {
        expireLogins(server)
        await tapContaining(page, '下一步')
        await expect(page).toHaveURL(/AppLogin/)
        await expect(unreadMessages).toHaveCount(0)
      })

      await test.step('the second user logs in, and sees only their own data', async () => {
        await logIn(page, server, secondUser.telephone)
        await expect(page).toHaveURL(/index\/Index/)
        await tapContaining(page, /^我的$/)
        await expect(getTopPage(page)).toContainText(secondUser.nickName)
        await expect(miniPlayer).toHaveCount(0)
        await expect(allPages).not.toContainText(CHECKED_HABIT)
        await expect(allPages).not.toContainText(firstUser.nickName)
      })

      await test.step('the second user logs out, and the first user continues the self-check', async () => {
        await tapInOrder(page, ['设置', '退出登录'])
        await expect(allPages).not.toContainText(secondUser.nickName)
        await logIn(page, server, firstUser.telephone)
        await tapInOrder(page, [...TAPS_TO_SELF_CHECK, '继续填写', '女性'])
        await expect(getTopPage(page).getByRole('checkbox', { name: CHECKED_HABIT })).toBeChecked()
      })
    })
  })
}
