import { isRepeatedPage } from './lists'

interface AllPagesOptions {
  /** A page with fewer rows is the last one. */
  pageSize: number
  /** Limits the requests for a long list. What comes after these pages is left out. */
  maxPages?: number
}

/** Loads a whole list, one page after the other. The first page has the number 1. */
export async function loadAllPages<Row>(
  loadPage: (currentPage: number) => Promise<Row[]>,
  { pageSize, maxPages = Infinity }: AllPagesOptions,
): Promise<Row[]> {
  const allRows: Row[] = []
  for (let currentPage = 1; currentPage <= maxPages; currentPage++) {
    const rows = await loadPage(currentPage)
    const previousRows = allRows.slice(-pageSize)
    // After the last page, some servers send that page again instead of an empty one.
    if (isRepeatedPage(rows, previousRows)) break
    allRows.push(...rows)
    if (rows.length < pageSize) break
  }
  return allRows
}
