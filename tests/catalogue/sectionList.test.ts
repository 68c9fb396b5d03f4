/*
 * Checks that lists drop responses that arrive too late. The test holds each request open and
 * answers it by its index, in an order of its choice, while the composables run in a page with
 * faked timers. Request 0 is the one the list sends by itself on opening, and later ones follow
 * from searching, reversing or loading more.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SectionPage } from '@/apis/records/catalogue'
import { useCourseList } from '@/features/catalogue/useCourseList'
import { useSectionList } from '@/features/catalogue/useSectionList'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/** Collects the requests of a list, so that the test can respond to them in any order. */
function collectRequests<Request, Response>() {
  const requests: Array<{ request: Request; respond(response: Response): Promise<void> }> = []
  const load = (request: Request) =>
    new Promise<Response>((resolve) => {
      // The request waits here until the test calls `respond`, which may happen after a later
      // request was answered.
      requests.push({
        request,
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

async function openSectionList() {
  const { requests, load } = collectRequests<{ searchText: string }, TestPage>()
  const section = await runInPage(() =>
    useSectionList({ allCategoriesId: '0', pageSize: 1, load, getRows: ({ ids }) => ids, getKey: (id) => id }),
  )
  return { section, requests }
}

test('a list ignores the response to an earlier search', async () => {
  const { section, requests } = await openSectionList()
  section.searchText.value = '睡'
  section.search()
  const [firstRequest, searchRequest] = requests
  await searchRequest.respond({ ids: [2], total: 1, categoryPojoList: [{ code: 1, value: '睡眠' }] })
  // This answer to request 0 comes last, and its total of 99 and its category 旧的 must not replace
  // the newer values.
  await firstRequest.respond({ ids: [1], total: 99, categoryPojoList: [{ code: 9, value: '旧的' }] })

  expect(section.list.rows.value).toEqual([2])
  expect(section.total.value).toBe(1)
  // 全部 is not in the response: the list adds it after the categories of the server.
  expect(section.categories.value.map(({ value }) => value)).toEqual(['睡眠', '全部'])
})

test('the next page belongs to the latest search, even if the user has typed another text since', async () => {
  const { section, requests } = await openSectionList()
  section.searchText.value = '睡'
  section.search()
  await requests[1].respond({ ids: [2], total: 2 })
  section.searchText.value = '睡觉'
  void section.list.loadMore()
  await requests[2].respond({ ids: [3], total: 2 })

  // The box already says 睡觉, but page two must continue the results for 睡, or the rows would mix
  // two searches.
  expect(requests[2].request.searchText).toBe('睡')
  expect(section.list.rows.value).toEqual([2, 3])
})

test('the header of a course list ignores responses from before the order was reversed', async () => {
  const { requests, load } = collectRequests<object, { cateName: string; courseList: [] }>()
  const onResponse = vi.fn()
  const courses = await runInPage(() => useCourseList({ load, onResponse }))
  courses.reverse()
  const [firstRequest, requestInNewOrder] = requests
  await requestInNewOrder.respond({ cateName: '新的', courseList: [] })
  await firstRequest.respond({ cateName: '旧的', courseList: [] })

  expect(onResponse.mock.calls.map(([response]) => response.cateName)).toEqual(['新的'])
})
