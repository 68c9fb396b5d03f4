import { computed, onScopeDispose, ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import { requireData, getUnshownMessage, type RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { isRepeatedPage } from '@/utils/lists'
import { describeLoadError, onLogin, toRequestError } from './useRequest'

type Key = string | number

export interface PageRequest<T, F> {
  /** The first page is 1. */
  page: number
  size: number
  /** The last row so far, if the list has the option `needsPreviousPage`. */
  lastRow?: T
  /** The filter at the time of the last reload. */
  filter: F
  /** False if the list was reloaded meanwhile. Check it before you store anything else from the response. */
  isLatest(): boolean
}

/** Without `hasMore` and `total`, a page with fewer rows than requested is the last one. */
interface PageResponse<T> {
  rows?: T[] | null
  /** Number of rows in the whole list. */
  total?: number
  hasMore?: boolean
}

export interface PagedListOptions<T, F> {
  /** A response of `null` or `undefined` counts as an error. */
  load(request: PageRequest<T, F>): Promise<T[] | PageResponse<T> | null | undefined>
  /** Identifies a row. */
  key(row: T): Key
  /** Rows per page. */
  size?: number
  /** Returns false for rows that the server sends but the user must not see. */
  isVisible?(row: T): boolean
  /** The server needs the last row of one page to find the next. Otherwise a reload requests several pages at once. */
  needsPreviousPage?: boolean
  /** Read at every reload only, so it may change while the user types. */
  filter?: () => F
  /** With `false`, nothing is loaded before the first `reload`. */
  immediate?: boolean
}

export interface PagedListState<T> {
  rows: Readonly<ShallowRef<T[]>>
  key(row: T): Key
  /** Number of rows on the server, if it says so. */
  total: Readonly<Ref<number | undefined>>
  isFetching: Readonly<Ref<boolean>>
  /** Why the latest request failed. `code` is set only if the server rejected it. */
  error: Readonly<ShallowRef<RequestError | undefined>>
  /** The same for the user, or empty. */
  errorMessage: Readonly<Ref<string>>
  /** The last page is loaded. */
  isComplete: Readonly<Ref<boolean>>
  /** The list is loaded and has no rows. */
  isEmpty: Readonly<Ref<boolean>>
  /** Increases when the list has to scroll to its top. */
  scrollToTopCount: Readonly<Ref<number>>
  /**
   * Loads as many pages as are shown, so that the user's place in the list stays. With `scrollToTop`, `clear` or another
   * filter, only the first page is loaded. The old rows stay until the new ones have arrived, except with `clear`.
   */
  reload(options?: { clear?: boolean; scrollToTop?: boolean }): Promise<void>
  /** Loads the next page. After a failed reload, it tries that again. */
  loadMore(): Promise<void>
  /** Changes some fields of a row. They also replace those in the response to a reload that is running. */
  updateRow(key: Key, change: Partial<T> | ((row: T) => Partial<T>)): void
  /** Removes a row that is no longer in the server's list. */
  removeRow(key: Key): void
  /** For a row that is no longer in the server's list but stays on screen. Without this, `loadMore` would skip a row. */
  noteRemovedOnServer(): void
  /** Puts a new row first. It stays there until a reload brings it in its proper place. */
  prependRow(row: T): void
}

/** Servers may limit a page to this many rows, whatever was requested. */
const MAX_ROWS_PER_RESPONSE = 50
/** More requests at once would delay the first pages on a slow connection. */
const MAX_PARALLEL_REQUESTS = 4

/**
 * A list that the server sends page by page; `PagedList` draws it. Each row appears once, even if rows move to another page
 * meanwhile. Responses that a reload has overtaken are ignored.
 *
 *     const orders = usePagedList({
 *       load: ({ page, size }) => getOrders({ pageNumber: page, pageSize: size }),
 *       key: (order) => order.id,
 *     })
 */
export function usePagedList<T, F = undefined>(options: PagedListOptions<T, F>): PagedListState<T> {
  const { key, size = 10, needsPreviousPage = false, isVisible = () => true } = options
  const rows = shallowRef<T[]>([])
  const total = ref<number>()
  const isFetching = ref(false)
  const error = shallowRef<RequestError>()
  const isComplete = ref(false)
  const hasLoaded = ref(false)
  const scrollToTopCount = ref(0)

  let filter = options.filter?.() as F
  /** Responses to requests from before the latest reload are ignored. */
  let latestReloadId = 0
  let isDisposed = false

  /** Number of the last page that was loaded. 0 while the list reloads, and after that has failed. */
  let lastPage = 0
  /** How many pages the latest reload requests. */
  let reloadPageCount = 1
  /** From how many pages the rows on screen come. Unlike `lastPage`, it stays when a reload fails. */
  let shownPageCount = 1
  /** Rows of the latest response, to notice when the server repeats its last page. */
  let latestPageRows: T[] = []

  /** How many rows have left the server's list since the last page was loaded. All later rows have moved up by as many. */
  let removedRowCount = 0
  const removedKeys = new Set<Key>()
  const prependedKeys = new Set<Key>()
  /** Changes since the latest reload began, by row. Its response doesn't contain them yet. */
  const changesByKey = new Map<Key, Partial<T>>()

  function isLastPage(page: number, response: PageResponse<T>): boolean {
    if (!response.rows?.length) return true
    if (response.hasMore !== undefined) return !response.hasMore
    if (response.total !== undefined) return page * size >= response.total
    return response.rows.length < Math.min(size, MAX_ROWS_PER_RESPONSE)
  }

  function appendNewRows(existingRows: T[], pageRows: T[]): T[] {
    const skippedKeys = new Set([...existingRows.map(key), ...removedKeys])
    return [...existingRows, ...pageRows.filter((row) => !skippedKeys.has(key(row)))]
  }

  /** Adds what the user has changed meanwhile to the rows of a reload. */
  function applyLocalChanges(reloadedRows: T[], isWholeList: boolean): T[] {
    const reloadedKeys = new Set(reloadedRows.map(key))
    const isStillMissing = (row: T) => prependedKeys.has(key(row)) && !reloadedKeys.has(key(row))
    // A prepended row that is missing in the whole list was deleted. Otherwise it may come with a later page.
    const prependedRows = isWholeList ? [] : rows.value.filter(isStillMissing)
    reloadedKeys.forEach((reloadedKey) => prependedKeys.delete(reloadedKey))
    const changedRows = reloadedRows.map((row) => {
      const changes = changesByKey.get(key(row))
      return changes ? { ...row, ...changes } : row
    })
    return [...prependedRows, ...changedRows]
  }

  /** Loads the given pages, or fewer if the list ends before. The rows on screen change only once all have arrived. */
  async function loadPages(firstPage: number, lastRequestedPage: number, reloadId: number) {
    const isReload = lastPage === 0
    const removedRowCountBefore = removedRowCount
    if (isReload) {
      latestPageRows = []
      changesByKey.clear()
    }
    let lastRow = isReload ? undefined : rows.value.at(-1)
    const requests: Array<ReturnType<typeof options.load>> = []
    const pages: T[][] = []

    function requestNextPage() {
      const request = options.load({
        page: firstPage + requests.length,
        size,
        filter,
        isLatest: () => reloadId === latestReloadId && !isDisposed,
        lastRow: needsPreviousPage ? lastRow : undefined,
      })
      // If the list ends before this page, nobody awaits the request, and its failure doesn't matter.
      request.catch(() => {})
      requests.push(request)
    }

    isFetching.value = true
    error.value = undefined
    try {
      let page = firstPage
      let response: PageResponse<T>
      let hasReachedEnd: boolean
      let repeatedPageCount = 0
      for (; ; page++) {
        const parallelPage = Math.min(lastRequestedPage, page + MAX_PARALLEL_REQUESTS - 1)
        const requestUpTo = needsPreviousPage ? page : Math.max(page, parallelPage)
        while (firstPage + requests.length <= requestUpTo) requestNextPage()

        const result = await requests[page - firstPage]
        if (reloadId !== latestReloadId || isDisposed) return
        response = Array.isArray(result) ? { rows: result } : requireData(result)
        const pageRows = response.rows ?? []
        lastRow = pageRows.at(-1) ?? lastRow

        // Instead of an empty page after the last one, some servers send the last page again. A single repetition may also
        // mean that a whole page of new rows was added at the top.
        const isRepeated = response.hasMore === undefined && isRepeatedPage(pageRows, latestPageRows, key)
        repeatedPageCount = isRepeated ? repeatedPageCount + 1 : 0
        latestPageRows = pageRows
        pages.push(isRepeated ? [] : pageRows.filter(isVisible))

        hasReachedEnd = isLastPage(page, response) || repeatedPageCount > 1
        // After pages without any visible row, the user would not notice that there are more.
        const hasVisibleRows = pages.some((visibleRows) => visibleRows.length > 0)
        if (hasReachedEnd || (page >= lastRequestedPage && hasVisibleRows)) break
      }

      if (isReload) {
        rows.value = applyLocalChanges(pages.reduce(appendNewRows, []), hasReachedEnd)
        total.value = response.total
      } else {
        rows.value = pages.reduce(appendNewRows, rows.value)
        total.value = response.total ?? total.value
      }
      lastPage = page
      shownPageCount = page
      isComplete.value = hasReachedEnd
      removedRowCount -= removedRowCountBefore
      hasLoaded.value = true
    } catch (loadError) {
      if (reloadId !== latestReloadId) return
      error.value = toRequestError(loadError)
      isComplete.value = false
      // The list shows the error below its rows, where the user doesn't see it after a reload.
      if (isReload && rows.value.length > 0) toast(getUnshownMessage(loadError))
    } finally {
      if (reloadId === latestReloadId) isFetching.value = false
    }
  }

  async function reload({ clear = false, scrollToTop = false } = {}) {
    const previousFilter = JSON.stringify(filter)
    filter = options.filter?.() as F
    const isSameList = !clear && JSON.stringify(filter) === previousFilter
    if (!isSameList) prependedKeys.clear()
    const keepsPlace = isSameList && !scrollToTop && rows.value.length > 0
    reloadPageCount = keepsPlace ? shownPageCount : 1
    lastPage = 0
    removedKeys.clear()
    if (clear) {
      rows.value = []
      isComplete.value = false
      hasLoaded.value = false
    }
    if (scrollToTop) scrollToTopCount.value++
    await loadPages(1, reloadPageCount, ++latestReloadId)
  }

  async function loadMore() {
    if (isFetching.value || isComplete.value) return
    const hasReloadFailed = lastPage === 0
    if (hasReloadFailed) {
      await loadPages(1, reloadPageCount, latestReloadId)
      return
    }
    const movedUpPageCount = Math.ceil(removedRowCount / size)
    const nextPage = Math.max(1, lastPage + 1 - movedUpPageCount)
    await loadPages(nextPage, nextPage, latestReloadId)
  }

  onScopeDispose(() => {
    isDisposed = true
  })
  onLogin((isOtherUser) => {
    if (isOtherUser) prependedKeys.clear()
    if (error.value || (isOtherUser && hasLoaded.value)) void reload()
  })
  if (options.immediate !== false) void reload()

  return {
    rows,
    key,
    total,
    isFetching,
    error,
    errorMessage: computed(() => (error.value ? describeLoadError(error.value) : '')),
    isComplete,
    isEmpty: computed(() => hasLoaded.value && rows.value.length === 0),
    scrollToTopCount,
    reload,
    loadMore,
    updateRow(rowKey, change) {
      const row = rows.value.find((candidate) => key(candidate) === rowKey)
      if (!row) return
      const changes = typeof change === 'function' ? change(row) : change
      changesByKey.set(rowKey, { ...changesByKey.get(rowKey), ...changes })
      rows.value = rows.value.map((other) => (other === row ? { ...other, ...changes } : other))
    },
    removeRow(rowKey) {
      removedKeys.add(rowKey)
      prependedKeys.delete(rowKey)
      removedRowCount++
      rows.value = rows.value.filter((row) => key(row) !== rowKey)
    },
    noteRemovedOnServer() {
      removedRowCount++
    },
    prependRow(newRow) {
      prependedKeys.add(key(newRow))
      rows.value = [newRow, ...rows.value.filter((row) => key(row) !== key(newRow))]
    },
  }
}
