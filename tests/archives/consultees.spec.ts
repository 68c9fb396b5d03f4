import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getTopPage, tap, tapBack } from '../support/pageActions.ts'

/** The list of a volunteer's consultees. */

const LIST_PATH = '/pages/profile/fileManage/FileManage'
/** The first page of the list doesn't end before this consultee. */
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

test('a search continues after a login, and ends when the user adds an archive', async ({ startApp, server }) => {
  const page = await startApp({ path: LIST_PATH, user: 'main' })
  const searchBox = getTopPage(page).getByRole('searchbox')
  await getTopPage(page).getByRole('tab', { name: '人员' }).click()
  await expect(getTopPage(page)).toContainText(/\d+\s*人员总数量/)

  await test.step('the login expires during the search', async () => {
    await searchBox.fill('李')
    // The login expires only now, because any earlier request would open the login page before the search.
    getUsers(server.db).tokens.clear()
    await searchBox.press('Enter')
    await logIn(page, server, getSeedUser(server.db, 'main').telephone)
    await expect(getTopPage(page)).toContainText(/3\s*人员总数量/)
    await expect(searchBox).toHaveValue('李')
  })

  await test.step('the user opens the form for a new archive', async () => {
    // While the form is loading, the user can leave it without a question.
    server.overrideResponse('/fillInArchives', { delayMs: 60_000 })
    await tap(page, '新建档案')
    await tapBack(page)
    await expect(getTopPage(page)).toContainText(/67\s*档案总个数/)
    await expect(searchBox).toHaveValue('')
  })
})
