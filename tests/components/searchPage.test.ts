import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import SearchPage from '@/components/search/SearchPage.vue'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { getButton, renderOnPage, replaceText } from '../support/renderOnPage'

test('searches only once if the user taps a previous query right after typing the same text', async () => {
  vi.useFakeTimers()
  storage.set('history', ['发烧'])
  const text = ref('')
  const onSearch = vi.fn()
  await renderOnPage(() =>
    h(SearchPage, {
      text: text.value,
      'onUpdate:text': (newText: string) => {
        text.value = newText
      },
      onSearch,
      placeholder: '搜索',
      historyKey: 'history',
      popularTitle: '热门搜索',
      popularSearches: [],
      showsResults: false,
    }),
  )
  await replaceText('发烧')
  getButton('发烧').click()
  await advanceTime(1000)
  vi.useRealTimers()
  expect(onSearch.mock.calls).toEqual([['发烧']])
})
