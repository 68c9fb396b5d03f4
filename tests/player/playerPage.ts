import { afterEach, beforeEach, vi } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { relaunch, topPage } from '@/navigation'
import { startListeningReports } from '@/services/audioReports'
import { registerPlayerPage, resetPlayer, type ItemRequest } from '@/store/player'
import { resetServer, simulatedFetch } from './simulatedServer'

/** Creates the request for a course that the user may study as a whole. */
export const createCourseRequest = (id: number, order?: 'asc' | 'desc'): ItemRequest => ({
  type: ITEM_TYPE.COURSE,
  id,
  order,
  courseBeFree: true,
})

export const PAGE_WITHOUT_PLAYER = 'pages/home/dayClassList/dayClassList'

/** Starts each test with an empty storage, on a page with a mini player, which is still empty. */
export function openPlayerPageBeforeEach() {
  let unregisterPage = () => {}
  beforeEach(async () => {
    vi.stubGlobal('fetch', simulatedFetch)
    resetPlayer()
    localStorage.clear()
    await relaunch('pages/home/curriculum/Curriculum')
    unregisterPage = registerPlayerPage(topPage.value!)
    startListeningReports() // only the first call has an effect
    resetServer() // last, because closing the previous page may have sent reports
  })
  afterEach(() => unregisterPage())
}
