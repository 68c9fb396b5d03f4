import { expect, test } from 'vitest'
import { COLUMN_PAGE } from '@/features/team/columns'
import { topPage } from '@/navigation'
import { useOwnedColumn } from '@/pages/team/teamServiceDetails/useOwnedColumn'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond } = holdRequests()

test('the videos do not scroll to the top when a late response for the courses arrives', async () => {
  const { tab, reloadSelectedTab } = await runInPage(() => useOwnedColumn('31'), { path: COLUMN_PAGE })
  await respond('getTeamCourseList', {})
  const scroller = topPage.value!.scroller!

  void reloadSelectedTab() // The user taps the tab with the courses, which is already selected.
  tab.value = 'videos'
  void reloadSelectedTab()
  await respond('getTeamVideoList', {})
  scroller.scrollTop = 300
  await respond('getTeamCourseList', {})
  expect(scroller.scrollTop).toBe(300)
})
