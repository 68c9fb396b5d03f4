/*
 * Mounts the search page with a parent that stores its text, and checks how typing, previous
 * queries and the clear button work together. Fake timers let the tests pass the search delay
 * without waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import SearchPage from '@/components/search/SearchPage.vue'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { getButton, renderOnPage, replaceText } from '../support/renderOnPage'

async function renderSearchPage({ showsResults = false } = {}) {
  const text = ref('')
  const onSearch = vi.fn()
  const onClear = vi.fn()
  // The parent has to hand each new text back as a prop. Otherwise `text` would stay empty
  // whatever the user types.
  await renderOnPage(() =>
    h(SearchPage, {
      text: text.value,
      'onUpdate:text': (newText: string) => {
        text.value = newText
      },
      onSearch,
      onClear,
      placeholder: '搜索',
      historyKey: 'history',
      popularTitle: '热门搜索',
      popularSearches: [],
      showsResults,
    }),
  )
  return { onSearch, onClear }
}

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('the page searches only once if the user taps a previous query right after typing the same text', async () => {
  // The history has to be stored before the page is rendered, so that it offers a button for this
  // query.
  storage.set('history', ['发烧'])
  const { onSearch } = await renderSearchPage()
  await replaceText('发烧')
  getButton('发烧').click()
  await advanceTime(1000)
  // The tap searches at once, so the search that the typing had scheduled must be dropped.
  expect(onSearch.mock.calls).toEqual([['发烧']])
})

test('the clear button still leads back from the results after the user has deleted the text', async () => {
  const { onSearch, onClear } = await renderSearchPage({ showsResults: true })
  await replaceText('发烧')
  await replaceText('')
  await advanceTime(1000)
  // Deleting the text within the delay must also drop the search for 发烧.
  expect(onSearch).not.toHaveBeenCalled()
  getButton('清除').click()
  expect(onClear).toHaveBeenCalledOnce()
})
