/*
 * Checks that a late response for one tab leaves the scroll position of another tab alone. The
 * test holds back all responses, switches from the courses to the videos while the courses reload,
 * and answers the videos first.
 */
import { expect, test } from 'vitest'
import { COLUMN_PAGE } from '@/features/team/columns'
import { topPage } from '@/navigation'
import { useOwnedColumn } from '@/pages/team/teamServiceDetails/useOwnedColumn'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond } = holdRequests()

test('the videos do not scroll to the top when a late response for the courses arrives', async () => {
  const { selectTab } = await runInPage(() => useOwnedColumn('31'), { path: COLUMN_PAGE })
  await respond('getTeamCourseList', {})
  const scroller = topPage.value!.scroller!

  void selectTab('courses') // Already selected. This reloads the courses.
  void selectTab('videos')
  await respond('getTeamVideoList', {})
  // Set after the videos have arrived, so only the response for the courses could still move it.
  scroller.scrollTop = 300
  await respond('getTeamCourseList', {})
  expect(scroller.scrollTop).toBe(300)
})
