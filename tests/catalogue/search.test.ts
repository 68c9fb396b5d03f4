/** The search of the home tab. */

import { beforeEach, expect, test } from 'vitest'
import { useSearch } from '@/pages/home/search/useSearch'
import { feedback } from '@/platform/feedback'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, loseResponse } = holdRequests()

const CATEGORY = { code: 1, value: '睡眠' }

beforeEach(() => {
  feedback.toast = undefined
})

/** Opens the search page. Its first request, without a text, returns the popular categories. */
async function openSearchPage() {
  const searchPage = await runInPage(useSearch)
  await respond('searchForMain', { categoryPojoList: [CATEGORY] })
  return searchPage
}

test('a failed search keeps the previous results and their query', async () => {
  const { search, resultsRequest } = await openSearchPage()
  search('早餐')
  await respond('searchForMain', { searchResultList: [{ id: 1 }] })
  search('晚餐')
  await loseResponse('searchForMain')

  expect(resultsRequest.data.value).toMatchObject({ query: '早餐', rows: [{ id: 1 }] })
  expect(feedback.toast?.text).toBe('网络异常，请稍后再试!')
})

test('a popular category without courses shows a message in place of results', async () => {
  const { search, showPopularCategories, searchCategory, text, showsResults } = await openSearchPage()
  search('早餐')
  await respond('searchForMain', { searchResultList: [{ id: 1 }] })
  showPopularCategories() // The user has cleared the search box.
  void searchCategory(CATEGORY)
  await respond('getSearchCourseList', { searchResultList: [] })

  expect(feedback.toast?.text).toBe('暂无内容')
  expect(text.value).toBe(CATEGORY.value)
  expect(showsResults.value).toBe(false) // The results for 早餐 must not appear again.
})
