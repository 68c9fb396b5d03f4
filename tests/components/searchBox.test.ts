/*
 * Types into a mounted search box under fake timers, and compares the text in the field with the
 * queries that were emitted. Together the tests cover the three things that affect a search: the
 * delay after typing, an unfinished composition, and a submit.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import SearchBox from '@/components/SearchBox.vue'
import { removeSpacesAndEmoji } from '@/utils/text'
import { advanceTime } from '../support/clock'
import { getInput, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

const SEARCH_DELAY_MS = 500

/** Renders a search box that searches while the user types, and removes spaces and emoji. */
async function renderSearchBox() {
  const onSearch = vi.fn()
  const props = { placeholder: '搜索', searchDelayMs: SEARCH_DELAY_MS, sanitize: removeSpacesAndEmoji, onSearch }
  await renderOnPage(() => h(SearchBox, props))
  // Reads the calls anew each time, so a test can ask again after more time has passed.
  const getQueries = () => onSearch.mock.calls.map(([query]) => query)
  return { getQueries }
}

beforeEach(() => {
  // The fake clock has to be in place before the box is rendered and starts a delay.
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('the search box neither sanitizes the text nor searches while Chinese characters are being composed', async () => {
  const { getQueries } = await renderSearchBox()
  await replaceText('早')
  // For the next character, 餐, the user first types its pinyin.
  await dispatchOnInput('compositionstart')
  await replaceText('早 can')
  await advanceTime(2 * SEARCH_DELAY_MS)
  expect(getInput().value).toBe('早 can')
  // The search for 早, which was typed before the composition began, must not run either.
  expect(getQueries()).toEqual([])

  await replaceText('早 餐😀')
  await dispatchOnInput('compositionend')
  await advanceTime(SEARCH_DELAY_MS)
  expect(getInput().value).toBe('早餐')
  expect(getQueries()).toEqual(['早餐'])
})

test('the search box searches immediately when the user submits, and not again after the delay', async () => {
  const { getQueries } = await renderSearchBox()
  await replaceText(' 发烧 ')
  // Unlike `submit()`, `requestSubmit()` fires the `submit` event that a component can listen to.
  getInput().form!.requestSubmit()
  expect(getQueries()).toEqual(['发烧'])
  await advanceTime(2 * SEARCH_DELAY_MS)
  // The submit must also cancel the search that was still waiting for its delay.
  expect(getQueries()).toEqual(['发烧'])
})
