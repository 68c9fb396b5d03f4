/*
 * Checks a list that loads its rows page by page: errors and retries, reloads that cover all pages
 * shown so far, the detection of the end, and changes of user. The fixtures supply a list and a
 * fake server whose rows and failing page a test can change between two loads. `reload` and
 * `loadMore` then run against the changed server. The tests compare the visible rows, the error
 * state and the number of requests.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import { usePagedList, type PagedListOptions, type PagedListState } from '@/composables'
import { feedback } from '@/platform/feedback'
import { numberRows, type Numbered } from '@/utils/lists'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { failureCases, logIn, runInScope, unmountAll } from './loadFixtures'
import { createList, loadRemainingPages, getPage, createNumberList } from './pagedListFixtures'

// The toast is state shared by the whole app, so one left by an earlier test would distort the
// checks here.
beforeEach(() => {
  feedback.toast = undefined
})

test.each(failureCases)('the list shows "$errorMessage" if $situation, until a retry succeeds', async (failure) => {
  const load = vi.fn(failure.respond)
  // With `immediate: false` nothing loads until `reload` is called, so the test can await the
  // first load.
  const list = runInScope(() => usePagedList({ load, getKey: (row) => row, immediate: false }))
  await list.reload()
  expect(list.errorMessage.value).toBe(failure.errorMessage)
  expect(list.error.value?.code).toBe(failure.code)
  // A failed first load also leaves no rows, but it does not prove that there are none. The page
  // must not show its message for an empty list.
  expect(list.isEmpty.value).toBe(false)

  load.mockResolvedValue([1])
  await list.reload()
  expect(list.rows.value).toEqual([1])
  expect(list.errorMessage.value).toBe('')
  expect(list.error.value).toBeUndefined()
})

test('the list keeps its rows and shows the error if a reload fails, and `loadMore` repeats the reload', async () => {
  const { list, server } = await createNumberList()
  // The list shows three pages of two rows. With the new row they become 0 and 1, 2 and 3, 4 and
  // 5. As page 3 fails, the first two pages may have arrived, but none of their rows may be shown.
  server.rows.unshift(0)
  server.failingPage = 3
  await list.reload()
  expect(list.rows.value).toEqual([1, 2, 3, 4, 5, 6])
  expect(list.errorMessage.value).toBe('加载失败')
  expect(feedback.toast?.text).toBe('加载失败')

  server.failingPage = undefined
  // After a failed reload, `loadMore` does not ask for page 4. It repeats the reload of all three
  // pages, which gives the rows 0 to 5.
  await list.loadMore()
  expect(list.rows.value).toEqual([0, 1, 2, 3, 4, 5])
  expect(list.errorMessage.value).toBe('')
})

test('the list loads all pages again after a failed reload of only the first page', async () => {
  const { list, server } = await createNumberList()
  server.failingPage = 1
  // This reload asks for page 1 alone, and its failure leaves three pages on the screen. The next
  // reload must still cover three: if the list had already noted one page, it would end up with
  // just 1 and 2.
  await list.reload({ scrollToTop: true })
  server.failingPage = undefined
  await list.reload()
  expect(list.rows.value).toEqual([1, 2, 3, 4, 5, 6])
})

test.each([
  { method: 'loadMore', loadAgain: (list: PagedListState<string>) => list.loadMore() },
  { method: 'reload', loadAgain: (list: PagedListState<string>) => list.reload() },
])(
  'if a reload with a new filter has failed, `$method` loads the first page of the new list',
  async ({ loadAgain }) => {
    let order = 'asc'
    let isOffline = false
    const list = await createList<string, string>({
      getKey: (row) => row,
      getFilter: () => order,
      async load({ page, filter }) {
        if (isOffline) throw new RequestError('网络异常')
        return page === 1 ? [`${filter}1`, `${filter}2`] : [`${filter}3`]
      },
    })
    await list.loadMore()
    // Both pages of the old filter are loaded and the list is complete. That makes the retry
    // harder: a complete list has nothing more to load, and yet the failed filter change has to be
    // made up for.
    expect(list.rows.value).toEqual(['asc1', 'asc2', 'asc3'])
    expect(list.isComplete.value).toBe(true)

    order = 'desc'
    isOffline = true
    await list.reload()
    // The old rows stay on the screen while the filter is already `desc`. The next load must not
    // append `desc3` to them.
    expect(list.rows.value).toHaveLength(3)
    isOffline = false
    await loadAgain(list)
    // A new filter starts with page 1, even though two pages were shown before.
    expect(list.rows.value).toEqual(['desc1', 'desc2'])
    expect(list.errorMessage.value).toBe('')
  },
)

test('the list shows no error after its page has closed', async () => {
  const { list, server } = await createNumberList()
  server.failingPage = 1
  // The reload is not awaited yet, so the page closes while the request is still running and the
  // failure arrives afterwards.
  const reloading = list.reload()
  unmountAll()
  await reloading
  expect(feedback.toast).toBeUndefined()
})

// Pages with numbers can be requested independently. If a page is defined by the last row before
// it, its request has to wait for the previous page, so both ways of reloading are tested.
describe.each([
  { pagination: 'page number', loadsInSequence: false },
  { pagination: 'last row', loadsInSequence: true },
])('a reload of a list that is paged by $pagination', ({ loadsInSequence }) => {
  test('a reload loads as many pages as before, and shows them all at the same time', async () => {
    const { list, server } = await createNumberList({ loadsInSequence })
    const shownRows: number[][] = []
    // A synchronous watcher sees each assignment of `rows`. If the pages were shown one after
    // another, `shownRows` would have more than one entry.
    watch(list.rows, (rows) => shownRows.push(rows), { flush: 'sync' })
    server.rows = [0, 1, 2, 3, 4, 5, 6, 7]
    await list.reload()
    expect(server.requestedPages).toEqual([1, 2, 3])
    expect(shownRows).toEqual([[0, 1, 2, 3, 4, 5]])
    // Three pages cover six of the eight rows, so 6 and 7 are still to come.
    expect(list.isComplete.value).toBe(false)
    await loadRemainingPages(list)
    expect(list.rows.value).toEqual(server.rows)
  })

  test('a reload notices that the list has become shorter', async () => {
    const { list, server } = await createNumberList({ loadsInSequence })
    // Three pages were shown before, but now page 1 has two rows and page 2 has one. The reload
    // has to end there and drop the old rows.
    server.rows = [0, 1, 2]
    await list.reload()
    expect(list.rows.value).toEqual([0, 1, 2])
    expect(list.isComplete.value).toBe(true)
  })

  test('a reload that scrolls to the top loads only the first page', async () => {
    const { list } = await createNumberList({ loadsInSequence })
    await list.reload({ scrollToTop: true })
    expect(list.rows.value).toEqual([1, 2])
  })
})

test('the list is empty if the server sends an empty text in place of the rows', async () => {
  // The cast gets the text past the type checker. At run time the list receives a string where it
  // expects an array.
  const rows = '' as unknown as number[]
  const list = await createList({ load: async () => ({ rows }), getKey: (row) => row })
  expect(list.errorMessage.value).toBe('')
  expect(list.isEmpty.value).toBe(true)
})

test('the list loads further pages while all rows are hidden', async () => {
  const list = await createList<number>({
    getKey: (row) => row,
    isVisible: (row) => row > 4,
    load: async ({ page, size }) => getPage([1, 2, 3, 4, 5, 6, 7], page, size),
  })
  // Rows 1 to 4 are hidden, so a user would have nothing to scroll and could not ask for more.
  // Loading goes on until a page brings visible rows and then stops, which is why 7 is missing.
  expect(list.rows.value).toEqual([5, 6])
})

test('the list notices that there are more rows if the server limits the size of a page', async () => {
  const SERVER_PAGE_LIMIT = 50
  const rows = Array.from({ length: 120 }, (_, index) => index)
  const list = await createList<number>({
    size: 1000,
    getKey: (row) => row,
    // The list asks for 1000 rows and gets 50, 50 and 20. A page shorter than the requested size
    // therefore does not prove that the list has ended.
    load: async ({ page }) => getPage(rows, page, SERVER_PAGE_LIMIT),
  })
  await loadRemainingPages(list)
  expect(list.rows.value).toEqual(rows)
})

/** `numberRows` gives each row its position in the whole list as `rowNumber`, for lists whose rows have no ids. */
type RowWithId = Numbered<{ id: number }>

interface RepeatedPageCase {
  rowType: string
  options: Partial<PagedListOptions<RowWithId, undefined>>
  shownIds: number[]
}

test.each<RepeatedPageCase>([
  { rowType: 'rows with ids', options: {}, shownIds: [1, 2, 3, 4] },
  {
    rowType: 'rows that the app numbers itself',
    options: { getKey: ({ rowNumber }) => rowNumber },
    shownIds: [1, 2, 3, 4],
  },
  { rowType: 'hidden rows at the end', options: { isVisible: ({ id }) => id < 3 }, shownIds: [1, 2] },
])('the list shows $rowType once and stops if the server repeats its last page', async ({ options, shownIds }) => {
  // From page 2 on, the server sends the same two rows. `numberRows` counts on with the page
  // number, so for rows keyed by `rowNumber` a repeated page has new keys, and the keys alone do
  // not reveal the repetition.
  const load = vi.fn(async ({ page, size }: { page: number; size: number }) =>
    numberRows(page === 1 ? [{ id: 1 }, { id: 2 }] : [{ id: 3 }, { id: 4 }], page, size),
  )
  // The options of the case come last, so that they can replace `getKey`.
  const list = await createList<RowWithId>({ getKey: ({ id }) => id, load, ...options })
  // Five attempts are more than the list needs to find its end. The surplus calls must not send
  // further requests.
  for (let attempt = 0; attempt < 5; attempt++) await list.loadMore()
  expect(list.rows.value.map(({ id }) => id)).toEqual(shownIds)
  expect(list.isComplete.value).toBe(true)
  // Pages 1 and 2, and two repetitions: a single one may also mean that new rows have moved all others to the next
  // page.
  expect(load).toHaveBeenCalledTimes(4)

  // A reload has to notice the repetition again.
  load.mockClear()
  // The reload must not inherit the earlier finding that the list has ended. Together with the new
  // attempts it makes four requests again.
  await list.reload()
  for (let attempt = 0; attempt < 5; attempt++) await list.loadMore()
  expect(list.rows.value.map(({ id }) => id)).toEqual(shownIds)
  expect(list.isComplete.value).toBe(true)
  expect(load).toHaveBeenCalledTimes(4)
})

test('the list shows all rows of a ranking in which all users have the same name', async () => {
  // Apart from their row numbers, page 2 looks exactly like page 1. This must not count as a
  // repeated page, or the list would stop before row 7.
  const users = Array.from({ length: 7 }, () => ({ name: '微信用户' }))
  const list = await createList<Numbered<{ name: string }>>({
    getKey: ({ rowNumber }) => rowNumber,
    load: async ({ page, size }) => numberRows(getPage(users, page, size), page, size),
  })
  await loadRemainingPages(list)
  expect(list.rows.value.map(({ rowNumber }) => rowNumber)).toEqual([1, 2, 3, 4, 5, 6, 7])
})

describe('after another user has logged in', () => {
  // User 1 has to be logged in first, so that `logIn(2)` in a test is a change of user.
  beforeEach(() => {
    logIn(1)
  })

  test('the list ignores a response for the previous user', async () => {
    const user1Response = createDeferred<string[]>()
    // The first call gets the pending response of user 1. The calls after it return the row of
    // user 2.
    const load = vi.fn(async () => ['用户2']).mockReturnValueOnce(user1Response.promise)
    const list = runInScope(() => usePagedList({ getKey: (row) => row, load }))
    logIn(2)
    await waitForPromises()
    // The old response arrives last, after the rows of user 2. Without a check of whom it belongs
    // to, it would replace them.
    user1Response.resolve(['用户1'])
    await waitForPromises()
    expect(list.rows.value).toEqual(['用户2'])
  })

  test('the list shows an error instead of the previous user’s rows if there is no network', async () => {
    const load = vi.fn(async () => ['用户1'])
    const list = await createList({ getKey: (row) => row, load })
    // The failure has to be set up before the login, because the login itself makes the list load
    // again.
    load.mockRejectedValue(new RequestError('网络异常'))
    logIn(2)
    await waitForPromises()
    // After a failed reload for the same user the old rows stay. Here they belong to somebody
    // else, so they have to go even though nothing replaces them.
    expect(list.rows.value).toEqual([])
    expect(list.errorMessage.value).toBe('网络异常')
    expect(list.isEmpty.value).toBe(false) // Nobody knows whether the new user has any rows.
  })
})
