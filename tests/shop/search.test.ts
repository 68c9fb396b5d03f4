/** The search of the shop, with its history and its suggestions. */

import { beforeEach, expect, test } from 'vitest'
import { useGoodsSearch } from '@/pages/shoping/shopSearch/useGoodsSearch'
import { useSearchHistory } from '@/pages/shoping/shopSearch/useSearchHistory'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { startMockShop, type MockShop } from './mockShop'
import { PICTURE_BOOKS_ID } from './seedData'
import { getToastText, openPage, waitForServer } from './shopUser'

const HISTORY_KEY = 'shopHistory'
const POPULAR_SEARCHES_KEY = 'vagueSearchList'

/** The numerals from one to ten. No product matches them. */
const TEN_QUERIES = [...'一二三四五六七八九十']

/** Combines the search and its history as the page does. */
function useSearchPage() {
  const history = useSearchHistory()
  return { ...history, ...useGoodsSearch(history.addToHistory) }
}

let shop: MockShop
let page: ReturnType<typeof useSearchPage>
beforeEach(async () => {
  shop = startMockShop()
  storage.set(POPULAR_SEARCHES_KEY, ['绘本(上)', '绘本', '牙刷'])
  storage.set(HISTORY_KEY, TEN_QUERIES)
  page = await openPage('pages/shoping/shopSearch/ShopSearch', useSearchPage)
})

test('the suggestions contain the typed text, even if that has a special meaning in a regular expression', () => {
  page.text.value = '('
  expect(page.suggestions.value).toEqual(['绘本(上)'])
})

test('a repeated search keeps its place in the history, even if it finds nothing', async () => {
  await page.search('九')
  expect(getToastText()).toBe('暂无此类商品')
  expect(page.pastQueries.value).toEqual(TEN_QUERIES)
})

test('the history keeps the ten latest searches', async () => {
  await page.search('牙刷')
  await page.search('绘本')
  expect(storage.get(HISTORY_KEY)).toEqual(['绘本', '牙刷', ...TEN_QUERIES.slice(0, 8)])
})

test('a late response to an earlier search does not replace the results', async () => {
  shop.delayRequests('getShopSearch', 100)
  void page.search('牙刷')
  await waitForServer() // The app has sent the request, but the response is still on its way.
  shop.clearFaults() // The next request isn't delayed.
  await page.search('绘本')
  await advanceTime(200)
  expect(page.resultsRequest.data.value).toMatchObject([{ goodsId: PICTURE_BOOKS_ID }])
  // A search is added to the history when its response has arrived, because failed searches aren't added.
  expect(page.pastQueries.value.slice(0, 2)).toEqual(['牙刷', '绘本'])
})

test('a search that fails removes the previous results, and is not added to the history', async () => {
  await page.search('绘本')
  expect(page.resultsRequest.data.value).toHaveLength(1)
  const historyBefore = storage.get(HISTORY_KEY)

  shop.dropRequests('getShopSearch')
  await page.search('书包')
  expect(page.resultsRequest.data.value).toBeUndefined()
  expect(storage.get(HISTORY_KEY)).toEqual(historyBefore)
})
