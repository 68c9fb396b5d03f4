import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { getOpenPages, push, topPage } from '@/navigation'
import { syncBrowserHistory } from '@/navigation/browserHistory'
import { runInPage } from '../support/runInPage'

const COURSE = 'pages/home/courseDetail/CourseDetail'
const OPENED_COURSES = 60
/** The app adds no more entries than this to the browser's history. */
const MAX_ADDED_ENTRIES = 40

/** Simulates the browser's history, because the test environment can't go back in its own history. */
function mockBrowserHistory() {
  let entries: object[] = [{}]
  let currentIndex = 0
  vi.spyOn(history, 'replaceState').mockImplementation((state) => {
    entries[currentIndex] = state
  })
  vi.spyOn(history, 'pushState').mockImplementation((state) => {
    currentIndex++
    entries = [...entries.slice(0, currentIndex), state]
  })
  return {
    getEntryCount: () => entries.length,
    async pressBack() {
      currentIndex--
      dispatchEvent(new PopStateEvent('popstate', { state: entries[currentIndex] }))
      await nextTick()
    },
  }
}

test('the browser’s back button closes one page after the other, even if there are more pages than entries', async () => {
  const browserHistory = mockBrowserHistory()
  await runInPage(() => undefined)
  syncBrowserHistory()
  for (let courseId = 0; courseId < OPENED_COURSES; courseId++) {
    await push(COURSE, { courseId })
    await nextTick()
  }
  expect(getOpenPages()).toHaveLength(1 + OPENED_COURSES)
  expect(browserHistory.getEntryCount()).toBe(1 + MAX_ADDED_ENTRIES)

  for (let i = 0; i < OPENED_COURSES - 1; i++) await browserHistory.pressBack()
  expect(getOpenPages()).toHaveLength(2)
  expect(topPage.value?.query.courseId).toBe('0')
})
