import { requireData } from '@/apis/http'
import { isRepeatedPage } from '@/utils/lists'

/**
 * One page of a list. Servers say in different ways whether it is the last one: with `hasMore`, with `total`, or only
 * by sending fewer rows than requested.
 */
export interface PageResponse<T> {
  rows?: T[] | null
  /** Number of rows in the whole list. */
  total?: number
  hasMore?: boolean
}

interface FetchPagesOptions<T> {
  /** Requests one page. `lastRow` is the last row of the page before. */
  requestPage(page: number, lastRow: T | undefined): Promise<T[] | PageResponse<T> | null | undefined>
  firstPage: number
  /** Further pages are fetched only if none of the pages up to this one has a visible row. */
  lastPage: number
  /** Rows per page. */
  size: number
  /** The page before `firstPage`, as the server sent it. */
  rowsOfPreviousPage: T[]
  lastRow: T | undefined
  /** The server finds a page by the last row of the page before. Otherwise several pages can be requested at once. */
  needsLastRow: boolean
  key(row: T): unknown
  isVisible(row: T): boolean
  /** Returns false once the result isn't needed any more. */
  isLatest(): boolean
}

interface FetchedPages<T> {
  /** The visible rows of each page. */
  pages: T[][]
  lastPage: number
  /** The last page as the server sent it. */
  rowsOfLastPage: T[]
  hasReachedEnd: boolean
  total: number | undefined
}

/** Servers may limit a page to this many rows, whatever was requested. */
const MAX_ROWS_PER_RESPONSE = 50
/** More requests at once would delay the first pages on a slow connection. */
const MAX_PARALLEL_REQUESTS = 4

/** Fetches consecutive pages of a list. Resolves with `undefined` if `isLatest` returns false meanwhile. */
export async function fetchPages<T>(options: FetchPagesOptions<T>): Promise<FetchedPages<T> | undefined> {
  const { firstPage, lastPage, size, needsLastRow, key, isVisible } = options
  let { rowsOfPreviousPage, lastRow } = options
  const requests: Array<ReturnType<typeof options.requestPage>> = []
  const pages: T[][] = []
  let repeatedPageCount = 0

  function startRequests(upToPage: number) {
    while (firstPage + requests.length <= upToPage) {
      const request = options.requestPage(firstPage + requests.length, lastRow)
      // If the list ends before this page, nobody awaits the request, and its failure doesn't matter.
      request.catch(() => {})
      requests.push(request)
    }
  }

  for (let page = firstPage; ; page++) {
    // Pages after `lastPage` may not be needed, so they are requested one by one.
    const lastParallelPage = Math.min(lastPage, page + MAX_PARALLEL_REQUESTS - 1)
    startRequests(needsLastRow ? page : Math.max(page, lastParallelPage))
    const result = await requests[page - firstPage]
    if (!options.isLatest()) return undefined
    const response = Array.isArray(result) ? { rows: result } : requireData(result)
    const pageRows = response.rows ?? []
    lastRow = pageRows.at(-1) ?? lastRow

    // Instead of an empty page after the last one, some servers send the last page again. A single repetition may also
    // mean that a whole page of new rows was added at the top.
    const isRepeated = response.hasMore === undefined && isRepeatedPage(pageRows, rowsOfPreviousPage, key)
    repeatedPageCount = isRepeated ? repeatedPageCount + 1 : 0
    rowsOfPreviousPage = pageRows
    pages.push(isRepeated ? [] : pageRows.filter(isVisible))

    const hasReachedEnd = repeatedPageCount > 1 || isLastPage(response, page, size)
    // If all rows so far are hidden, the user sees an empty list and can't scroll to load more. So the next page
    // follows at once.
    const hasVisibleRows = pages.some((visibleRows) => visibleRows.length > 0)
    if (hasReachedEnd || (page >= lastPage && hasVisibleRows)) {
      return { pages, lastPage: page, rowsOfLastPage: pageRows, hasReachedEnd, total: response.total }
    }
  }
}

function isLastPage<T>({ rows, hasMore, total }: PageResponse<T>, page: number, size: number): boolean {
  if (!rows?.length) return true
  if (hasMore !== undefined) return !hasMore
  if (total !== undefined) return page * size >= total
  return rows.length < Math.min(size, MAX_ROWS_PER_RESPONSE)
}
