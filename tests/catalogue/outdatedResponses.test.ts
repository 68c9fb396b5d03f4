/** The lists of the catalogue ignore responses that arrive after the user has changed the search or the order. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SectionPage } from '@/apis/records/catalogue'
import { useCourseList } from '@/features/catalogue/useCourseList'
import { useCatalogueList } from '@/features/catalogue/useCatalogueList'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

// `advanceTime` needs fake timers.
beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

interface ListRequest<Fields, ListPage> {
  fields: Fields
  respond(response: ListPage): Promise<void>
}

/**
 * Collects the requests of a list, so that the test can respond to them in any order. These lists get their function
 * `load` from the page, so the tests need no endpoint.
 */
function collectRequests<Fields, ListPage>() {
  const requests: Array<ListRequest<Fields, ListPage>> = []
  const load = (fields: Fields) =>
    new Promise<ListPage>((resolve) => {
      requests.push({
        fields,
        async respond(response) {
          resolve(response)
          await advanceTime()
        },
      })
    })
  return { requests, load }
}

interface TestPage extends SectionPage {
  ids: number[]
}

/** Opens a list with one row per page. The list sends its first request immediately. */
async function openCatalogueList() {
  const { requests, load } = collectRequests<{ searchText: string }, TestPage>()
  const catalogueList = await runInPage(() =>
    useCatalogueList({
      allCategoriesId: '0',
      pageSize: 1,
      load,
      getRows: ({ ids }) => ids,
      getKey: (id) => id,
    }),
  )
  return { catalogueList, requests }
}

test('a list ignores the response to an earlier search', async () => {
  const { catalogueList, requests } = await openCatalogueList()
  catalogueList.searchText.value = '睡'
  catalogueList.search()
  const [initialRequest, searchRequest] = requests
  await searchRequest.respond({ ids: [2], total: 1, categoryPojoList: [{ code: 1, value: '睡眠' }] })
  await initialRequest.respond({ ids: [1], total: 99, categoryPojoList: [{ code: 9, value: '旧的' }] })

  expect(catalogueList.list.rows.value).toEqual([2])
  expect(catalogueList.total.value).toBe(1)
  // The list itself adds "全部" (all).
  expect(catalogueList.categories.value.map(({ value }) => value)).toEqual(['睡眠', '全部'])
})

test('the next page belongs to the latest search, even if the user has since typed something else', async () => {
  const { catalogueList, requests } = await openCatalogueList()
  catalogueList.searchText.value = '睡'
  catalogueList.search()
  const searchRequest = requests.at(-1)!
  await searchRequest.respond({ ids: [2], total: 2 })
  catalogueList.searchText.value = '睡觉'
  void catalogueList.list.loadMore()
  const nextPageRequest = requests.at(-1)!
  await nextPageRequest.respond({ ids: [3], total: 2 })

  expect(nextPageRequest.fields.searchText).toBe('睡')
  expect(catalogueList.list.rows.value).toEqual([2, 3])
})

test('a course list ignores the response to the request in the earlier order', async () => {
  const { requests, load } = collectRequests<object, { cateName: string; courseList: [] }>()
  const onResponse = vi.fn()
  const courses = await runInPage(() => useCourseList({ fetchCourses: load, onResponse }))
  courses.reverse()
  const [initialRequest, requestInNewOrder] = requests
  await requestInNewOrder.respond({ cateName: '新的', courseList: [] })
  await initialRequest.respond({ cateName: '旧的', courseList: [] })

  expect(onResponse.mock.calls.map(([response]) => response.cateName)).toEqual(['新的'])
})
