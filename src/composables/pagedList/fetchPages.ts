import { requireData } from '@/apis/http'
import { isRepeatedPage, toList } from '@/utils/lists'

/**
 * One page of a list. Servers say in different ways whether it is the last one: with `hasMore`, with `total`, or only
 * by sending fewer rows than requested.
 */
export interface PageResponse<Row> {
  rows?: Row[] | null
  /** Number of rows in the whole list. */
  total?: number
  hasMore?: boolean
}

export interface FetchPagesOptions<Row> {
  /**
   * Requests one page. With `loadsInSequence`, `lastRow` is the last row before it. Without that option, ignore
   * `lastRow`.
   */
  requestPage(page: number, lastRow: Row | undefined): Promise<Row[] | PageResponse<Row> | null | undefined>
  /** Servers number the pages from 1. */
  firstPage: number
  /** The last page that the caller wants. Later pages are fetched only if all rows up to here are hidden. */
  requestedLastPage: number
  /** Rows per page. */
  size: number
  /** The page before `firstPage`, as the server sent it, to notice when the server sends it again. */
  rowsOfPreviousPage: Row[]
  /** The last row on screen. Unlike the end of `rowsOfPreviousPage`, the server certainly still has it. */
  lastRow: Row | undefined
  /**
   * Whether the pages are requested one after the other, because the server needs the last row of one page to find the
   * next.
   */
  loadsInSequence: boolean
  getKey(row: Row): unknown
  isVisible(row: Row): boolean
  /** Returns false once the caller has no more use for the result, for example after a reload. */
  isStillNeeded(): boolean
}

export interface FetchedPages<Row> {
  /** The visible rows of each page. */
  pages: Row[][]
  lastFetchedPage: number
  /** The last page as the server sent it. */
  rowsOfLastPage: Row[]
  isEndOfList: boolean
  total: number | undefined
}

/** Servers may limit a page to this many rows, whatever was requested. */
const MAX_ROWS_PER_RESPONSE = 50

/** More requests at once would delay the first pages on a slow connection. */
const MAX_PARALLEL_REQUESTS = 4

/**
 * Fetches consecutive pages of a list. Resolves with `undefined` if the result is no longer needed. Rejects if a
 * request fails, even then.
 */
export async function fetchPages<Row>(options: FetchPagesOptions<Row>): Promise<FetchedPages<Row> | undefined> {
  const { firstPage, requestedLastPage, size, getKey, isVisible, isStillNeeded } = options
  const requests = createPageRequests(options)
  const pages: Row[][] = []
  let { rowsOfPreviousPage, lastRow } = options
  let repeatedPageCount = 0

  for (let page = firstPage; ; page++) {
    const result = await requests.getPage(page, lastRow)
    if (!isStillNeeded()) return undefined
    const response = Array.isArray(result) ? { rows: result } : requireData(result)
    const pageRows = toList(response.rows)
    lastRow = pageRows.at(-1) ?? lastRow

    // Instead of an empty page after the last one, some servers send the last page again. A single repetition may also
    // mean that a whole page of new rows was added at the top.
    const isRepeated = response.hasMore === undefined && isRepeatedPage(pageRows, rowsOfPreviousPage, getKey)
    repeatedPageCount = isRepeated ? repeatedPageCount + 1 : 0
    rowsOfPreviousPage = pageRows
    pages.push(isRepeated ? [] : pageRows.filter(isVisible))

    const isEndOfList = repeatedPageCount > 1 || isLastPage(response, page, size)
    // If all rows so far are hidden, the user sees an empty list and can't scroll to load more. So the next page
    // follows immediately.
    const hasVisibleRows = pages.some((visibleRows) => visibleRows.length > 0)
    if (isEndOfList || (page >= requestedLastPage && hasVisibleRows)) {
      return { pages, lastFetchedPage: page, rowsOfLastPage: pageRows, isEndOfList, total: response.total }
    }
  }
}

/** Holds the requests for consecutive pages, so that several can run at the same time. */
function createPageRequests<Row>({
  requestPage,
  firstPage,
  requestedLastPage,
  loadsInSequence,
}: FetchPagesOptions<Row>) {
  const requests: Array<ReturnType<typeof requestPage>> = []
  return {
    /**
     * Resolves with the response for `page`. If the next pages are certainly needed, requests them at the same time.
     */
    getPage(page: number, lastRow: Row | undefined) {
      const canRequestAhead = !loadsInSequence && page < requestedLastPage
      const lastPageToRequest = canRequestAhead ? Math.min(requestedLastPage, page + MAX_PARALLEL_REQUESTS - 1) : page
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

function isLastPage<Row>({ rows, hasMore, total }: PageResponse<Row>, page: number, size: number): boolean {
  if (!rows?.length) return true // Even with `hasMore`: some lists always set it, and end with an empty page.
  if (hasMore !== undefined) return !hasMore
  // `size` isn't limited here, because some endpoints send a whole long list as one page.
  if (total !== undefined) return page * size >= total
  return rows.length < Math.min(size, MAX_ROWS_PER_RESPONSE)
}
