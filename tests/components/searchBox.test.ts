import { afterEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import SearchBox from '@/components/SearchBox.vue'
import { formatText } from '@/utils/text'
import { getInput, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

const SEARCH_DELAY_MS = 500

/** Renders a search box that searches while the user types. */
async function renderSearchBox() {
  vi.useFakeTimers()
  const onSearch = vi.fn()
  const props = { placeholder: '搜索', searchDelayMs: SEARCH_DELAY_MS, sanitize: formatText, onSearch }
  await renderOnPage(() => h(SearchBox, props))
  const getQueries = () => onSearch.mock.calls.map(([query]) => query)
  return { getQueries }
}
afterEach(() => {
  vi.useRealTimers()
})

test('neither cleans the text nor searches while Chinese characters are being composed', async () => {
  const { getQueries } = await renderSearchBox()
  await replaceText('早')
  await dispatchOnInput('compositionstart')
  await replaceText('早 can dian')
  await vi.advanceTimersByTimeAsync(900)
  expect(getInput().value).toBe('早 can dian')
  expect(getQueries()).toEqual([])

  await replaceText('早 餐😀')
  await dispatchOnInput('compositionend')
  await vi.advanceTimersByTimeAsync(SEARCH_DELAY_MS)
  expect(getInput().value).toBe('早餐')
  expect(getQueries()).toEqual(['早餐'])
})

test('searches at once when the user submits, and not again after the delay', async () => {
  const { getQueries } = await renderSearchBox()
  await replaceText(' 发烧 ')
  getInput().form!.dispatchEvent(new Event('submit', { cancelable: true }))
  expect(getQueries()).toEqual(['发烧'])
  await vi.advanceTimersByTimeAsync(900)
  expect(getQueries()).toEqual(['发烧'])
})
