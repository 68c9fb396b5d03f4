import { effectScope, watch } from 'vue'
import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { usePagedList, type PagedListState, type PagedListOptions } from '@/composables'
import { feedback } from '@/platform/feedback'
import { numberRows, type Numbered } from '@/utils/lists'

test("a list that can't be loaded afresh keeps its rows and says so; trying again begins at the first page, by the new filter", async () => {
  let order = 'asc'
  let offline = false
  const list = effectScope().run((): PagedListState<string> =>
    usePagedList({
      size: 2,
      key: (row) => row,
      filter: () => order,
      load: async ({ page, filter }) => {
        if (offline) throw new RequestError('网络异常')
        return page === 1 ? [`${filter}1`, `${filter}2`] : [`${filter}3`]
      },
    }),
  )!
  await Promise.resolve()
  await list.loadMore()
  expect([list.rows.value, list.isComplete.value]).toEqual([['asc1', 'asc2', 'asc3'], true])

  order = 'desc'
  offline = true
  await list.reload()
  expect([list.rows.value.length, list.errorMessage.value, feedback.toast?.text]).toEqual([3, '网络异常', '网络异常'])
  offline = false
  await list.loadMore()
  expect([list.rows.value, list.errorMessage.value]).toEqual([['desc1', 'desc2'], ''])
})

test.each([
  ['the server has dropped too', [2], [1, 3, 4, 5, 6, 7]],
  ['are more than a page', [1, 2, 3, 4], [5, 6, 7]],
  ['the server still sends', [], [1, 3, 4, 5, 6, 7]],
])('no row is skipped or comes back after removing rows that %s', async (_, dropped, left) => {
  let onServer = [1, 2, 3, 4, 5, 6, 7]
  const list = effectScope().run((): PagedListState<number> =>
    usePagedList({ size: 2, key: (row) => row, load: async ({ page }) => onServer.slice(page * 2 - 2, page * 2) }),
  )!
  await Promise.resolve()
  await list.loadMore()

  onServer = onServer.filter((row) => !dropped.includes(row))
  for (const row of dropped.length ? dropped : [2]) list.removeRow(row)
  while (!list.isComplete.value) await list.loadMore()
  expect(list.rows.value).toEqual(left)
})

/** Three pages of a list whose server is asked for one page at a time, by its number or by the last row. */
async function threePages(more: Partial<PagedListOptions<number, undefined>> = {}) {
  const server = { rows: [1, 2, 3, 4, 5, 6, 7], asked: [] as number[], refuses: 0 }
  const list = effectScope().run((): PagedListState<number> =>
    usePagedList({
      size: 2,
      key: (row) => row,
      async load({ page, size, lastRow: last }) {
        server.asked.push(page)
        if (page === server.refuses) throw new RequestError('第三页没有来')
        const from = more.needsPreviousPage ? server.rows.findIndex((row) => row === last) + 1 : (page - 1) * size
        return server.rows.slice(from, from + size)
      },
      ...more,
    }),
  )!
  await vi.waitFor(() => expect(list.isFetching.value).toBe(false))
  await list.loadMore()
  await list.loadMore()
  server.asked = []
  return { list, server }
}

test.each([[{}], [{ needsPreviousPage: true }]])(
  'a reload brings as many pages as were there, each in its own size, and shows none before all have come %j',
  async (how) => {
    const { list, server } = await threePages(how)
    const seen: number[][] = []
    watch(list.rows, (rows) => seen.push(rows), { flush: 'sync' })
    server.rows = [0, 1, 2, 3, 4, 5, 6, 7]
    await list.reload()
    expect([server.asked, seen, list.isComplete.value]).toEqual([[1, 2, 3], [[0, 1, 2, 3, 4, 5]], false])
    while (!list.isComplete.value) await list.loadMore()
    expect(list.rows.value).toEqual(server.rows)

    server.rows = [0, 1, 2]
    await list.reload()
    expect([list.rows.value, list.isComplete.value]).toEqual([[0, 1, 2], true])
    await list.reload({ scrollToTop: true })
    expect(list.rows.value).toEqual([0, 1])
  },
)

test('a reload that is refused in its middle keeps the old rows, and trying again brings all pages', async () => {
  const { list, server } = await threePages()
  server.rows.unshift(0)
  server.refuses = 3
  await list.reload()
  expect([list.rows.value, list.errorMessage.value]).toEqual([[1, 2, 3, 4, 5, 6], '第三页没有来'])
  server.refuses = 0
  await list.loadMore()
  expect([list.rows.value, list.errorMessage.value]).toEqual([[0, 1, 2, 3, 4, 5], ''])
})

test('hidden rows are neither shown nor taken for the end of the list', async () => {
  const { list } = await threePages({ isVisible: (row) => row > 4 })
  expect(list.rows.value).toEqual([5, 6, 7])
})

test('a server that sends fewer rows at once than a page may hold has more', async () => {
  const rows = Array.from({ length: 120 }, (_, place) => place)
  const list = effectScope().run((): PagedListState<number> =>
    usePagedList({ size: 1000, key: (row) => row, load: async ({ page }) => rows.slice(page * 50 - 50, page * 50) }),
  )!
  while (!list.isComplete.value) await list.loadMore()
  expect(list.rows.value).toEqual(rows)
})

test.each([
  ['trying again', {}, (list: PagedListState<number>) => list.loadMore()],
  ['a return to the page', { scrollToTop: true }, (list: PagedListState<number>) => list.reload()],
])('after a refresh that failed, %s brings back as many rows as there were', async (_, refresh, again) => {
  let offline = false
  const load = async ({ page, size }: { page: number; size: number }) => {
    if (offline) throw new RequestError('网络异常')
    return Array.from({ length: size }, (_, place) => (page - 1) * size + place)
  }
  const list = effectScope().run((): PagedListState<number> => usePagedList({ size: 2, key: (row) => row, load }))!
  await Promise.resolve()
  await list.loadMore()
  await list.loadMore()
  offline = true
  await list.reload(refresh)
  offline = false
  await again(list)
  expect(list.rows.value).toEqual([0, 1, 2, 3, 4, 5])
})

test.each<[string, Partial<PagedListOptions<Numbered<{ id: number }>, undefined>>]>([
  ['with ids', {}],
  ['that the app numbers itself', { key: ({ rowNumber }) => rowNumber }],
  ['that end in hidden ones', { isVisible: ({ id }) => id < 3 }],
])(
  'a server that sends its last page again for every page behind it brings no row twice, and comes to rest: rows %s',
  async (_, how) => {
    const load = vi.fn(async ({ page, size }: { page: number; size: number }) =>
      numberRows(page === 1 ? [{ id: 1 }, { id: 2 }] : [{ id: 3 }, { id: 4 }], page, size),
    )
    const list = effectScope().run((): PagedListState<Numbered<{ id: number }>> =>
      usePagedList({ size: 2, key: ({ id }) => id, load, ...how }),
    )!
    for (const ask of [list.loadMore, list.reload]) {
      await ask()
      for (let tries = 0; tries < 5; tries++) await list.loadMore()
      expect([list.rows.value.map(({ id }) => id), list.isComplete.value]).toEqual([
        how.isVisible ? [1, 2] : [1, 2, 3, 4],
        true,
      ])
    }
    expect(load).toHaveBeenCalledTimes(8)
  },
)

test('a row that was just written stays in front until a reload brings its own page, or until it is gone', async () => {
  const { list, server } = await threePages()
  list.prependRow(7)
  await list.reload()
  expect(list.rows.value).toEqual([7, 1, 2, 3, 4, 5, 6])
  await list.reload({ scrollToTop: true })
  expect(list.rows.value).toEqual([7, 1, 2])
  while (!list.isComplete.value) await list.loadMore()
  expect(list.rows.value).toEqual([7, 1, 2, 3, 4, 5, 6])
  await list.reload()
  expect(list.rows.value).toEqual([1, 2, 3, 4, 5, 6, 7])

  await list.reload({ scrollToTop: true })
  list.prependRow(7)
  list.prependRow(6)
  list.removeRow(7)
  await list.reload()
  expect(list.rows.value).toEqual([6, 1, 2])
  server.rows = [1]
  await list.reload()
  expect(list.rows.value).toEqual([1])
})

test('rows that are known by their place alone may all be alike', async () => {
  const rows = Array.from({ length: 7 }, () => ({ name: '微信用户' }))
  const list = effectScope().run((): PagedListState<Numbered<{ name: string }>> =>
    usePagedList({
      size: 2,
      key: ({ rowNumber }) => rowNumber,
      load: async ({ page, size }) => numberRows(rows.slice((page - 1) * size, page * size), page, size),
    }),
  )!
  for (let tries = 0; tries < 5; tries++) await list.loadMore()
  expect(list.rows.value.map(({ rowNumber }) => rowNumber)).toEqual([1, 2, 3, 4, 5, 6, 7])
})

test('an answer that was asked for before a change on screen takes back nothing of it, and brings what else is new', async () => {
  const onServer = { id: 1, liked: false, replies: 0 }
  const list = effectScope().run((): PagedListState<typeof onServer> =>
    usePagedList({ key: ({ id }) => id, load: async () => [{ ...onServer }] }),
  )!
  await list.reload()
  onServer.replies = 1
  const reloading = list.reload()
  list.updateRow(1, { liked: true })
  await reloading
  expect(list.rows.value).toEqual([{ id: 1, liked: true, replies: 1 }])
  await list.reload()
  expect(list.rows.value).toEqual([{ id: 1, liked: false, replies: 1 }])
})
