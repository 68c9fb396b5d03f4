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
  /** Later pages are fetched only if no row up to this page is visible. */
  requestedLastPage: number
  /** Rows per page. */
  size: number
  /** The page before `firstPage`, as the server sent it. */
  rowsOfPreviousPage: T[]
  lastRow: T | undefined
  /** The server needs the last row of one page to find the next, so pages are requested one after the other. */
  needsLastRow: boolean
  getKey(row: T): unknown
  isVisible(row: T): boolean
  /** Returns false once the caller has no more use for the result, for example after a reload. */
  isStillNeeded(): boolean
}

interface FetchedPages<T> {
  /** The visible rows of each page. */
  pages: T[][]
  lastFetchedPage: number
  /** The last page as the server sent it. */
  rowsOfLastPage: T[]
  isEndOfList: boolean
  total: number | undefined
}

/** Servers may limit a page to this many rows, whatever was requested. */
const MAX_ROWS_PER_RESPONSE = 50
/** More requests at once would delay the first pages on a slow connection. */
const MAX_PARALLEL_REQUESTS = 4

/** Fetches consecutive pages of a list. Resolves with `undefined` if the result is no longer needed. */
export async function fetchPages<T>(options: FetchPagesOptions<T>): Promise<FetchedPages<T> | undefined> {
  const { firstPage, requestedLastPage, size, needsLastRow, getKey, isVisible, isStillNeeded } = options
  const requests = createPageRequests(options)
  const pages: T[][] = []
  let { rowsOfPreviousPage, lastRow } = options
  let repeatedPageCount = 0

  for (let page = firstPage; ; page++) {
    // Pages after `requestedLastPage` may not be needed, so they are requested one by one.
    const canRequestAhead = !needsLastRow && page < requestedLastPage
    const lastPageToRequest = canRequestAhead ? Math.min(requestedLastPage, page + MAX_PARALLEL_REQUESTS - 1) : page
    const result = await requests.getPage(page, lastPageToRequest, lastRow)
    if (!isStillNeeded()) return undefined
    const response = Array.isArray(result) ? { rows: result } : requireData(result)
    const pageRows = response.rows ?? []
    lastRow = pageRows.at(-1) ?? lastRow

    // Instead of an empty page after the last one, some servers send the last page again. A single repetition may also
    // mean that a whole page of new rows was added at the top.
    const isRepeated = response.hasMore === undefined && isRepeatedPage(pageRows, rowsOfPreviousPage, getKey)
    repeatedPageCount = isRepeated ? repeatedPageCount + 1 : 0
    rowsOfPreviousPage = pageRows
    pages.push(isRepeated ? [] : pageRows.filter(isVisible))

    const isEndOfList = repeatedPageCount > 1 || isLastPage(response, page, size)
    // If all rows so far are hidden, the user sees an empty list and can't scroll to load more. So the next page
    // follows at once.
    const hasVisibleRows = pages.some((visibleRows) => visibleRows.length > 0)
    if (isEndOfList || (page >= requestedLastPage && hasVisibleRows)) {
      return { pages, lastFetchedPage: page, rowsOfLastPage: pageRows, isEndOfList, total: response.total }
    }
  }
}

/** Holds the requests for consecutive pages, so that several can run at the same time. */
function createPageRequests<T>({ requestPage, firstPage }: FetchPagesOptions<T>) {
  const requests: Array<ReturnType<typeof requestPage>> = []
  return {
    /** Resolves with the response for `page`. Before that, requests all missing pages up to `lastPageToRequest`. */
    getPage(page: number, lastPageToRequest: number, lastRow: T | undefined) {
      while (firstPage + requests.length <= lastPageToRequest) {
        const request = requestPage(firstPage + requests.length, lastRow)
        // If the list ends before this page, nobody awaits the request, and its failure doesn't matter.
        request.catch(() => {})
        requests.push(request)
      }
      return requests[page - firstPage]
    },
  }
}

function isLastPage<T>({ rows, hasMore, total }: PageResponse<T>, page: number, size: number): boolean {
  if (!rows?.length) return true // Even with `hasMore`: some lists always set it, and end with an empty page.
  if (hasMore !== undefined) return !hasMore
  // `size` isn't limited here, because some endpoints send a whole long list as one page.
  if (total !== undefined) return page * size >= total
  return rows.length < Math.min(size, MAX_ROWS_PER_RESPONSE)
}
