/** The list of consultees, the people whom a volunteer advises. */

import type { Page } from '@playwright/test'
import { getArchives } from '../../server/archives/archives.ts'
import { getSeedUser, getLoginTokens } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getTopPage, tap, tapBack } from '../support/pageActions.ts'

const LIST_PATH = '/pages/profile/fileManage/FileManage'

/** The phone number of a consultee whom the user only sees after scrolling. */
const OFFSCREEN_PHONE = /13700002020/

/** Opens the second tab, 人员 (people), with the consultees. The first tab is 档案 (archives). */
const openPeopleTab = (page: Page) => getTopPage(page).getByRole('tab', { name: '人员' }).click()

test('the list keeps its scroll position while the user looks at a consultee', async ({ startApp }) => {
  const page = await startApp({ path: LIST_PATH, user: 'main' })
  await openPeopleTab(page)
  const consultee = getTopPage(page).getByRole('button', { name: OFFSCREEN_PHONE })
  await consultee.scrollIntoViewIfNeeded()
  await consultee.click()

  const listResponse = page.waitForResponse(/getConsultPersonnelList/)
  await tapBack(page)
  await listResponse
  await expect(consultee).toBeInViewport()
})

test('a search continues after a login, and ends when the user opens the form for a new entry', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: LIST_PATH, user: 'main' })
  const searchBox = getTopPage(page).getByRole('searchbox')
  await openPeopleTab(page)
  await expect(getTopPage(page)).toContainText(/\d+\s*人员总数量/)

  await test.step('the login expires during the search', async () => {
    await searchBox.fill('李') // The family name of three consultees in the seed data.
    // The login expires right before the search. Any request in between would open the login page too early.
    getLoginTokens(server.db).clear()
    await searchBox.press('Enter')
    await logIn(page, server, getSeedUser(server.db, 'main').telephone)
    await expect(getTopPage(page)).toContainText(/\b3\s*人员总数量/)
    await expect(searchBox).toHaveValue('李')
  })

  await test.step('the user opens the form, and leaves it', async () => {
    // Keeps the form from loading. When the user leaves a loaded form, the app might ask whether to save a draft.
    server.overrideNextResponse('fillInArchives', { delayMs: 60_000 })
    await tap(page, '新建档案')
    await tapBack(page)
    // The list is back on its first tab, which shows the number of entries. Without the search, these are all entries.
    const entryCount = getArchives(server.db).entries.length
    await expect(getTopPage(page)).toContainText(new RegExp(`\\b${entryCount}\\s*档案总个数`))
    await expect(searchBox).toHaveValue('')
  })
})
