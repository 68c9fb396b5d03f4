/** For tests of `usePagedList`. */

import { expect, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { usePagedList, type PagedListOptions, type PagedListState } from '@/composables'
import { runInScope } from './loadFixtures'

const PAGE_SIZE = 2

/** Creates a list, and waits until its first page is loaded. */
export async function createList<T, F = undefined>(options: PagedListOptions<T, F>): Promise<PagedListState<T>> {
  const list = runInScope(() => usePagedList({ size: PAGE_SIZE, ...options }))
  await vi.waitFor(() => expect(list.isFetching.value).toBe(false))
  return list
}

export async function loadRemainingPages(list: PagedListState<unknown>) {
  while (!list.isComplete.value) await list.loadMore()
}

export const getPage = <T>(rows: T[], page: number, size: number) => rows.slice((page - 1) * size, page * size)

/**
 * Creates a list of the numbers 1 to 7, and loads three of its four pages. The server finds a page by its number, or
 * with `loadsInSequence` by the last row of the previous page.
 */
export async function createNumberList(options: Partial<PagedListOptions<number, undefined>> = {}) {
  const server = {
    rows: [1, 2, 3, 4, 5, 6, 7],
    requestedPages: [] as number[],
    failingPage: undefined as number | undefined,
  }
  const list = await createList<number>({
    getKey: (row) => row,
    async load({ page, size, lastRow }) {
      server.requestedPages.push(page)
      if (page === server.failingPage) throw new RequestError('加载失败')
      if (!options.loadsInSequence) return getPage(server.rows, page, size)
      const start = server.rows.findIndex((row) => row === lastRow) + 1
      return server.rows.slice(start, start + size)
    },
    ...options,
  })
  await list.loadMore()
  await list.loadMore()
  server.requestedPages = []
  return { list, server }
}
