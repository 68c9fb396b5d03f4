/*
 * Checks that the browser's history follows the app's stack of open pages. A simulated history
 * takes the place of the real one and is shared by the tests, while `beforeEach` opens a new first
 * page for each. The tests then open or close pages, wait a tick for the history to follow, and
 * compare its entries with the pages.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { closePagesBelowTop, getOpenPages, push, topPage } from '@/navigation'
import { MAX_HISTORY_ENTRIES, syncBrowserHistory } from '@/navigation/browserHistory'
import { runInPage } from '../support/runInPage'

const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'

interface HistoryEntry {
  state?: object
  address?: string
}

/**
 * Simulates the browser's history, because the test environment can't go back in its own history. Unlike in a browser,
 * `popstate` fires immediately.
 */
function mockBrowserHistory() {
  let entries: HistoryEntry[] = [{}]
  let currentIndex = 0
  function go(delta: number) {
    currentIndex += delta
    dispatchEvent(new PopStateEvent('popstate', { state: entries[currentIndex].state }))
  }
  Object.assign(history, {
    go,
    replaceState(state: object, _title: string, address?: string) {
      entries[currentIndex] = { state, address }
    },
    pushState(state: object, _title: string, address?: string) {
      currentIndex++
      // A new entry replaces everything above the current one: with entries 0 to 3 and the current
      // one at 1, the result is 0, 1 and the new one.
      entries = [...entries.slice(0, currentIndex), { state, address }]
    },
  })
  return {
    /** How many of the entries that the app has added lie at or below the current one. */
    getAddedEntryCount: () => currentIndex,
    getAddresses: () => entries.slice(0, currentIndex + 1).map(({ address }) => address),
    async goBack() {
      go(-1)
      await nextTick()
    },
  }
}

async function openCourse(courseId: number) {
  await push(COURSE_PAGE, { courseId })
  await nextTick()
}

/**
 * The simulation has to be in place before `syncBrowserHistory` starts to work with `history`.
 */
const browserHistory = mockBrowserHistory()
syncBrowserHistory()
beforeEach(async () => {
  await runInPage(() => undefined)
  await nextTick()
})

test('the browser’s back button closes one page at a time, even with more pages than history entries', async () => {
  const courseCount = MAX_HISTORY_ENTRIES + 20
  for (let courseId = 0; courseId < courseCount; courseId++) await openCourse(courseId)
  expect(getOpenPages()).toHaveLength(1 + courseCount)
  expect(browserHistory.getAddedEntryCount()).toBe(MAX_HISTORY_ENTRIES)

  // One step fewer than there are courses, so the first page and course 0 remain.
  for (let i = 0; i < courseCount - 1; i++) await browserHistory.goBack()
  expect(getOpenPages()).toHaveLength(2)
  expect(topPage.value?.query.courseId).toBe('0')
})

test('a page that closes below the top page loses its history entry', async () => {
  await openCourse(1)
  // The first page and the course have one added entry each, above the entry at index 0 that was
  // there from the start.
  expect(browserHistory.getAddedEntryCount()).toBe(2)
  closePagesBelowTop()
  await nextTick()
  expect(browserHistory.getAddedEntryCount()).toBe(1)
})

test('each page has its own address in the history, even if two pages open at the same time', async () => {
  // Both pages are pushed before the tick ends, so the history has to catch up with two pages at
  // once.
  await Promise.all([openCourse(1), openCourse(2)])
  expect(browserHistory.getAddresses().slice(-2)).toEqual([
    `#/${COURSE_PAGE}?courseId=1`,
    `#/${COURSE_PAGE}?courseId=2`,
  ])
})
