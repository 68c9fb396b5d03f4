/** On iOS, users can look around in the app without a login. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getTopPage, leaveAndReturn, tap } from '../support/pageActions.ts'

const PHONE_NUMBER = '13912345678'

// Applies to every test in the file. `os` comes after the spread, so it would win over a value in
// `WITHOUT_ANIMATIONS`.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

const PERSONAL_PAGES = [
  { content: 'credits', path: '/pages/profile/credit/credit' },
  { content: 'credits of one kind', path: '/pages/profile/studyTime/StudyTime?integral=36&type=1&typeCode=1' },
  { content: 'plans', path: '/pages/home/smallTarget/SmallTarget' },
  { content: 'team columns', path: '/pages/team/teamService/TeamService' },
]
// Creates one test per page. `content` only goes into the title, and has to be unique because
// Playwright rejects duplicate titles.
for (const { content, path } of PERSONAL_PAGES) {
  test(`a guest sees a login button instead of an empty list of ${content}`, async ({ startApp }) => {
    const page = await startApp({ path })
    await expect(page).toHaveURL(/AppLogin/)
    // The login page opens first. Closing it uncovers the personal page, which must then offer the
    // login itself.
    await tap(page, '关闭')
    await expectText(page, '请先登录')
    await expect(getButton(page, '登录')).toBeVisible()
  })
}

test('a guest finds the login page unchanged after looking up the SMS code in another app', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/profile/login/Login' })
  const phoneInput = getTopPage(page).getByPlaceholder('请输入手机号')
  await phoneInput.fill(PHONE_NUMBER)
  await leaveAndReturn(page)
  // The checks below already hold before anything happens, so without this pause they would pass
  // too early to notice a reload.
  await page.waitForTimeout(800) // The page would reload or close within this time.
  await expectText(page, '用手机号登录，继续你的学习')
  await expect(phoneInput).toHaveValue(PHONE_NUMBER)
})
