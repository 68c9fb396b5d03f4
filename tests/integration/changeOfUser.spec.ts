import type { Page } from '@playwright/test'
import { getUsers, getSeedUser } from '../../server/core/users.ts'
import { findReferral } from '../../server/database/referral/referrals.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import {
  tapExternalLink,
  getSentFields,
  getTopPage,
  leaveAndReturn,
  readLocalStorage,
  tapContaining,
} from '../support/pageActions.ts'

/** The login of one user ends, and another user logs in on the same phone. */

const NEW_PHONE_NUMBER = '13877776666'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

async function tapAll(page: Page, names: Array<string | RegExp>) {
  for (const name of names) await tapContaining(page, name)
}

const SITUATIONS = [
  { os: 'ios', knowsExpiry: true },
  { os: 'android', knowsExpiry: true },
  // The network is slow. So the linked page opens before the app knows that the login has expired.
  { os: 'ios', knowsExpiry: false },
] as const

for (const { os, knowsExpiry } of SITUATIONS) {
  test.describe(`on ${os}${knowsExpiry ? '' : ' with a slow network'}`, () => {
    test.use({ os })

    test('an invitation counts for the new user, and not for the previous user, whose login has expired', async ({
      startApp,
      server,
    }) => {
      const inviterId = getSeedUser(server.db, 'learner').userId
      const page = await startApp({ user: 'main' })
      // The app only follows links after it has sent this request.
      await expect.poll(() => getSentFields(server, 'userFiring')).toHaveLength(1)
      getUsers(server.db).tokens.clear()
      let removeDelay = () => {}
      if (knowsExpiry) {
        await leaveAndReturn(page)
        await expect.poll(() => readLocalStorage(page, 'token')).toBeNull()
      } else {
        removeDelay = server.overrideResponse('', { delayMs: 1500 }, Infinity)
      }

      await tapExternalLink(page, `/pages/grow/friendBack/friendBack?promoteId=${inviterId}&isShare=1`)
      // On iOS, guests can read the invitation. They need a login for the next page.
      const isGuest = os === 'ios' && knowsExpiry
      if (isGuest) await tapContaining(page, '开始检测')
      await expect(page).toHaveURL(/AppLogin/)
      removeDelay()
      await logIn(page, server, NEW_PHONE_NUMBER)
      await tapContaining(page, '跳过')
      await expect(page).toHaveURL(isGuest ? /checkIntro/ : /friendBack/)

      const newUser = getUsers(server.db).all.at(-1)!
      await expect.poll(() => findReferral(server.db, newUser.userId)?.referrerId).toBe(inviterId)
      expect(await readLocalStorage(page, 'promoteId')).toBe(String(inviterId))
    })
  })
}

const PATH_TO_SELF_CHECK = [/^我的$/, /^首页$/, /^健康自检$/, /^健康自检表/]
const SYMPTOM = '饭后散步'

for (const os of ['ios', 'android'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })

    test('the new user sees no data of the previous one, who finds an unfinished self-check later', async ({
      startApp,
      server,
    }) => {
      test.slow()
      const firstUser = getSeedUser(server.db, 'main')
      const secondUser = getSeedUser(server.db, 'newUser')
      const page = await startApp({ user: 'main' })
      const allPages = page.locator('#app')
      const unreadMessages = page.getByRole('button', { name: /条未读/, includeHidden: true })
      const miniPlayer = page.getByLabel('正在收听')
      const popup = page.getByRole('dialog', { name: '今日推荐' })
      await page.addLocatorHandler(popup, () => popup.getByRole('button', { name: '关闭' }).click())

      await test.step('the first user has unread messages, plays audio and begins a self-check', async () => {
        await expect(unreadMessages).toHaveCount(1)
        const playAudio = page.getByRole('button', { name: /^播放(?!视频)/ }).first()
        await playAudio.click()
        await expect(miniPlayer.first()).toBeVisible()
        await tapAll(page, [...PATH_TO_SELF_CHECK, '自己检测', '我已阅读，开始检测', '女性'])
        await getTopPage(page).getByRole('checkbox', { name: SYMPTOM }).check()
      })

      await test.step('the login of the first user expires', async () => {
        getUsers(server.db).tokens.clear()
        await tapContaining(page, '下一步')
        await expect(page).toHaveURL(/AppLogin/)
        await expect(unreadMessages).toHaveCount(0)
      })

      await test.step('the second user logs in, and sees only their own data', async () => {
        await logIn(page, server, secondUser.telephone)
        await expect(page).toHaveURL(/index\/Index/)
        await expect(miniPlayer).toHaveCount(0)
        await expect(allPages).not.toContainText(SYMPTOM)
        await expect(allPages).not.toContainText(firstUser.nickName)
        await tapContaining(page, /^我的$/)
        await expect(getTopPage(page)).toContainText(secondUser.nickName)
      })

      await test.step('the first user logs in again, and continues the self-check', async () => {
        await tapAll(page, ['设置', '退出登录'])
        await expect(allPages).not.toContainText(secondUser.nickName)
        await logIn(page, server, firstUser.telephone)
        await tapAll(page, [...PATH_TO_SELF_CHECK, '自己检测', '我已阅读，开始检测', '继续填写', '女性'])
        await expect(getTopPage(page).getByRole('checkbox', { name: SYMPTOM })).toBeChecked()
      })
    })
  })
}
