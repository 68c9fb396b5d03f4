/** The list of consultees, the people whom a volunteer advises. */

import { getSeedUser, getLoginTokens } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getTopPage, tap, tapBack } from '../support/pageActions.ts'

const LIST_PATH = '/pages/profile/fileManage/FileManage'
/** The phone number of a consultee whom the user only sees after scrolling. */
const PHONE_FAR_DOWN = /13700002020/

test('the list keeps its scroll position while the user looks at a consultee', async ({ startApp }) => {
  const page = await startApp({ path: LIST_PATH, user: 'main' })
  await getTopPage(page).getByRole('tab', { name: '人员' }).click()
  const consultee = getTopPage(page).getByRole('button', { name: PHONE_FAR_DOWN })
  await consultee.scrollIntoViewIfNeeded()
  await consultee.click()

  const reload = page.waitForResponse(/getConsultPersonnelList/)
  await tapBack(page)
  await reload
  await expect(consultee).toBeInViewport()
})

test('a search continues after a login, and ends when the user opens the form for a new entry', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: LIST_PATH, user: 'main' })
  const searchBox = getTopPage(page).getByRole('searchbox')
  await getTopPage(page).getByRole('tab', { name: '人员' }).click()
  await expect(getTopPage(page)).toContainText(/\d+\s*人员总数量/)

  await test.step('the login expires during the search', async () => {
    await searchBox.fill('李')
    // The login expires right before the search. Any request in between would open the login page too early.
    getLoginTokens(server.db).clear()
    await searchBox.press('Enter')
    await logIn(page, server, getSeedUser(server.db, 'main').telephone)
    await expect(getTopPage(page)).toContainText(/\b3\s*人员总数量/)
    await expect(searchBox).toHaveValue('李')
  })

  await test.step('the user opens the form, and leaves it', async () => {
    // Once the form has loaded, the app might ask whether to save a draft.
    server.overrideNextResponse('fillInArchives', { delayMs: 60_000 })
    await tap(page, '新建档案')
    await tapBack(page)
    // The list is back on its first tab, which shows the number of entries about all consultees.
    await expect(getTopPage(page)).toContainText(/\b67\s*档案总个数/)
    await expect(searchBox).toHaveValue('')
  })
})
