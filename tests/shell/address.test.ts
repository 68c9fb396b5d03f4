/*
 * Opens 60 pages on top of a first one against a simulated browser history, and checks that the
 * history stays limited while going back still closes the pages singly.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { getOpenPages, push, topPage } from '@/navigation'
import { syncBrowserHistory } from '@/navigation/browserHistory'
import { runInPage } from '../support/runInPage'

test('the browser gets no more entries than it remembers, and its back still closes one page after the other', async () => {
  let entries = [{}] as object[]
  let at = 0
  vi.spyOn(history, 'replaceState').mockImplementation((state) => void (entries[at] = state))
  // Like a browser, drops the entries above the current one before it adds the new one.
  vi.spyOn(history, 'pushState').mockImplementation((state) => {
    entries = [...entries.slice(0, ++at), state]
  })
  const back = async () => {
    dispatchEvent(new PopStateEvent('popstate', { state: entries[--at] }))
    await nextTick()
  }
  await runInPage(() => undefined)
  syncBrowserHistory()
  for (let id = 0; id < 60; id++) {
    await push('pages/home/courseDetail/CourseDetail', { courseId: id })
    await nextTick()
  }
  // The first page and 60 courses make 61 pages, but the history stops at 41 entries.
  expect([getOpenPages().length, entries.length]).toEqual([61, 41])
  for (let steps = 0; steps < 59; steps++) await back()
  expect([getOpenPages().length, topPage.value?.query.courseId]).toEqual([2, '0'])
})
