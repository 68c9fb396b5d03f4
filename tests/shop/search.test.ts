import { beforeEach, expect, test } from 'vitest'
import { useGoodsSearch } from '@/pages/shoping/shopSearch/useGoodsSearch'
import { useSearchHistory } from '@/pages/shoping/shopSearch/useSearchHistory'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { PICTURE_BOOKS_ID } from './seedData'
import { connectToShop, getToastText, openPage, waitForServer } from './shopUser'

const HISTORY_KEY = 'shopHistory'
const TEN_QUERIES = [...'一二三四五六七八九十']

function useSearchPage() {
  const history = useSearchHistory()
  return { ...history, ...useGoodsSearch(history.addToHistory) }
}

let shop: ReturnType<typeof connectToShop>
let page: ReturnType<typeof useSearchPage>
beforeEach(async () => {
  shop = connectToShop()
  storage.set('vagueSearchList', ['绘本(上)', '绘本', '牙刷'])
  storage.set(HISTORY_KEY, TEN_QUERIES)
  page = await openPage('pages/shoping/shopSearch/ShopSearch', useSearchPage)
})

test('suggests popular searches that contain the text, also if the text has a special meaning in patterns', () => {
  page.text.value = '('
  page.isTyped.value = true
  expect(page.suggestions.value).toEqual(['绘本(上)'])
})

test('a repeated search keeps its place in the history', async () => {
  await page.search('九')
  expect(getToastText()).toBe('暂无此类商品')
  expect(page.pastQueries.value).toEqual(TEN_QUERIES)
})

test('the history has at most ten entries, and contains only searches to which the server has responded', async () => {
  await page.search('牙刷')
  await page.search('绘本')
  shop.loseRequests('getShoppingSearch')
  await page.search('书包')
  expect(storage.get(HISTORY_KEY)).toEqual(['绘本', '牙刷', ...TEN_QUERIES.slice(0, 8)])
})

test('a late response to an earlier search does not replace the results', async () => {
  shop.delayRequests('getShoppingSearch', 100)
  void page.search('牙刷')
  await waitForServer()
  shop.endProblems()
  await page.search('绘本')
  await advanceTime(200)
  expect(page.resultsRequest.data.value).toMatchObject([{ goodsId: PICTURE_BOOKS_ID }])
  expect(page.pastQueries.value.slice(0, 2)).toEqual(['牙刷', '绘本'])
})

test('after a failed search, the results of the previous one are gone', async () => {
  await page.search('绘本')
  shop.loseRequests('getShoppingSearch')
  await page.search('书包')
  expect(page.resultsRequest.data.value).toBeUndefined()
})
