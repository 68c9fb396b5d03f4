import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { closePagesBelowTop, getOpenPages, push, topPage } from '@/navigation'
import { MAX_ENTRIES, syncBrowserHistory } from '@/navigation/browserHistory'
import { runInPage } from '../support/runInPage'

const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'

/** Simulates the browser's history, because the test environment can't go back in its own history. */
function mockBrowserHistory() {
  let entries: object[] = [{}]
  let currentIndex = 0
  function go(delta: number) {
    currentIndex += delta
    dispatchEvent(new PopStateEvent('popstate', { state: entries[currentIndex] }))
  }
  Object.assign(history, {
    go,
    replaceState(state: object) {
      entries[currentIndex] = state
    },
    pushState(state: object) {
      currentIndex++
      entries = [...entries.slice(0, currentIndex), state]
    },
  })
  return {
    /** The number of entries up to the current one, without the one that was there before the app. */
    getAddedEntryCount: () => currentIndex,
    async pressBack() {
      go(-1)
      await nextTick()
    },
  }
}

async function openCourse(courseId: number) {
  await push(COURSE_PAGE, { courseId })
  await nextTick()
}

const browserHistory = mockBrowserHistory()
const openFirstPage = () => runInPage(() => undefined)
await openFirstPage()
syncBrowserHistory()

test('the browser’s back button closes one page at a time, even with more pages than history entries', async () => {
  const courseCount = MAX_ENTRIES + 20
  for (let courseId = 0; courseId < courseCount; courseId++) await openCourse(courseId)
  expect(getOpenPages()).toHaveLength(1 + courseCount)
  expect(browserHistory.getAddedEntryCount()).toBe(MAX_ENTRIES)

  for (let i = 0; i < courseCount - 1; i++) await browserHistory.pressBack()
  expect(getOpenPages()).toHaveLength(2)
  expect(topPage.value?.query.courseId).toBe('0')
})

test('a page that closes below the top page loses its history entry', async () => {
  await openFirstPage()
  await openCourse(1)
  expect(browserHistory.getAddedEntryCount()).toBe(2)
  closePagesBelowTop()
  await nextTick()
  expect(browserHistory.getAddedEntryCount()).toBe(1)
})
