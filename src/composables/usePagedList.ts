import { computed, onScopeDispose, ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import { getMessageToShow, type RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { describeLoadError, toRequestError } from './loadErrors'
import { onLogin } from './onLogin'
import { fetchPages, type FetchedPages, type FetchPagesOptions, type PageResponse } from './pagedList/fetchPages'
import { createLocalChanges, type RowKey } from './pagedList/localChanges'

export interface PageRequest<Row, Filter> {
  /** The first page is 1. */
  page: number
  size: number
  /** The last row so far, if the list has the option `loadsInSequence`. */
  lastRow?: Row
  /** The filter at the time of the last reload. */
  filter: Filter
  /**
   * Whether the response is still needed. False if the list was reloaded meanwhile, or its page has closed. Check this
   * before you store anything else from the response.
   */
  isLatest(): boolean
}

export interface PagedListOptions<Row, Filter> {
  /** Loads one page. A response of `null` or `undefined` counts as an error. */
  load(request: PageRequest<Row, Filter>): Promise<Row[] | PageResponse<Row> | null | undefined>
  /** Identifies a row. */
  getKey(row: Row): RowKey
  /** Rows per page. */
  size?: number
  /** Returns false for rows that the server sends but the user must not see. */
  isVisible?(row: Row): boolean
  /**
   * If true, the pages are requested one after the other. Set this if the server needs the last row of one page to find
   * the next.
   */
  loadsInSequence?: boolean
  /** Read at every reload only, so it may change while the user types. */
  getFilter?: () => Filter
  /** With `false`, nothing is loaded before the first call of `reload` or `loadMore`. */
  immediate?: boolean
}

export interface PagedListState<Row> {
  rows: Readonly<ShallowRef<Row[]>>
  getKey(row: Row): RowKey
  /** Number of rows on the server at the latest request, if it says so. */
  total: Readonly<Ref<number | undefined>>
  isFetching: Readonly<Ref<boolean>>
  /** Why the latest request failed. `code` is set only if the server rejected it. */
  error: Readonly<ShallowRef<RequestError | undefined>>
  /** A message for the user if the latest request has failed, and otherwise empty. */
  errorMessage: Readonly<Ref<string>>
  /** Whether the last page is loaded. */
  isComplete: Readonly<Ref<boolean>>
  /** Whether the list is loaded and has no rows. */
  isEmpty: Readonly<Ref<boolean>>
  /** Increases when the list has to scroll to its top. */
  scrollToTopCount: Readonly<Ref<number>>
  /**
   * Loads as many pages as are shown, so that the user's place in the list stays. With `scrollToTop`, `clear` or
   * another filter, only the first page is loaded. The old rows stay until the new ones have arrived, except with
   * `clear`.
   */
  reload(options?: { clear?: boolean; scrollToTop?: boolean }): Promise<void>
  /** Loads the next page. After a failed reload, repeats the reload instead. */
  loadMore(): Promise<void>
  /** Changes some fields of a row. They also replace those in the response to a reload that is running. */
  updateRow(key: RowKey, change: Partial<Row> | ((row: Row) => Partial<Row>)): void
  /** Removes a row that is no longer in the server's list. */
  removeRow(key: RowKey): void
  /**
   * Tells the list that a row has left the server's list but stays on screen. Without this, `loadMore` would skip a
   * row.
   */
  noteRemovedOnServer(): void
  /** Puts a new row first. It stays there until a reload brings it in its proper place. */
  prependRow(row: Row): void
}

interface LoadPagesOptions<Row> {
  range: Pick<FetchPagesOptions<Row>, 'firstPage' | 'requestedLastPage' | 'rowsOfPreviousPage' | 'lastRow'>
  showPages(fetched: FetchedPages<Row>): void
  onError?(error: unknown): void
}

/**
 * A list that the server sends page by page; `PagedList` draws it. Each row appears once, even if rows move to another
 * page meanwhile. Responses to requests from before the latest reload are ignored.
 *
 *     const orders = usePagedList({
 *       load: ({ page, size }) => getOrders({ pageNumber: page, pageSize: size }),
 *       getKey: (order) => order.id,
 *     })
 */
export function usePagedList<Row, Filter = undefined>(options: PagedListOptions<Row, Filter>): PagedListState<Row> {
  const { getKey, size = 10, loadsInSequence = false, isVisible = () => true, immediate = true } = options
  const rows = shallowRef<Row[]>([])
  const total = ref<number>()
  const isFetching = ref(false)
  const error = shallowRef<RequestError>()
  const isComplete = ref(false)
  const hasLoaded = ref(false)
  const scrollToTopCount = ref(0)
  const localChanges = createLocalChanges(getKey)

  /** The value of `options.getFilter` at the latest reload. All pages of the list are requested with it. */
  let filter = options.getFilter?.() as Filter
  /** Increases with each reload. Responses to requests that were sent under an earlier id are ignored. */
  let latestReloadId = 0
  let isDisposed = false

  /** How many pages the latest reload requests. */
  let reloadPageCount = 1
  /** True until the latest reload has succeeded. Until then, `loadMore` repeats it instead of loading the next page. */
  let needsReload = true
  /** Number of the last page that is on screen. */
  let lastPage = 1
  /** The rows of that page as the server sent them, to notice when the server repeats its last page. */
  let rowsOfLastPage: Row[] = []
  /**
   * How many rows have left the server's list since the last page was loaded. All later rows have moved up by as many.
   */
  let removedRowCount = 0

  async function reload({ clear = false, scrollToTop = false } = {}) {
    const previousFilter = JSON.stringify(filter)
    filter = options.getFilter?.() as Filter
    const isSameList = !clear && JSON.stringify(filter) === previousFilter
    if (!isSameList) {
      localChanges.forgetPrepended()
      lastPage = 1 // If this reload fails, the next one must not load as many pages as the old list had.
    }
    if (clear) removeAllRows()
    if (scrollToTop) scrollToTopCount.value++

    const keepsPlace = isSameList && !scrollToTop && rows.value.length > 0
    reloadPageCount = keepsPlace ? lastPage : 1
    needsReload = true
    latestReloadId++
    await loadFirstPages()
  }

  function removeAllRows() {
    rows.value = []
    total.value = undefined
    isComplete.value = false
    hasLoaded.value = false
  }

  async function loadMore() {
    if (isFetching.value || isComplete.value) return
    if (needsReload) await loadFirstPages()
    else await loadNextPage()
  }

  async function loadFirstPages() {
    localChanges.beginReload()
    await loadPages({
      range: { firstPage: 1, requestedLastPage: reloadPageCount, rowsOfPreviousPage: [], lastRow: undefined },
      showPages({ pages, total: newTotal, isEndOfList }) {
        // Keeps the rows that the user has added and the response doesn't contain yet.
        rows.value = localChanges.mergeReload(pages, rows.value, isEndOfList)
        total.value = newTotal
        needsReload = false
      },
      onError(loadError) {
        // The list shows the error below its rows, where the user doesn't see it after a reload.
        if (rows.value.length > 0) toast(getMessageToShow(loadError))
      },
    })
  }

  async function loadNextPage() {
    // If rows were removed, the next rows have moved up, perhaps to pages that were already loaded. `appendPages` skips
    // the rows that are already on screen.
    const pagesToRepeat = Math.ceil(removedRowCount / size)
    const nextPage = Math.max(1, lastPage + 1 - pagesToRepeat)
    await loadPages({
      range: {
        firstPage: nextPage,
        requestedLastPage: nextPage,
        rowsOfPreviousPage: rowsOfLastPage,
        // Not taken from `rowsOfLastPage`, whose last row may have been removed since. The server wouldn't find it.
        lastRow: rows.value.at(-1),
      },
      showPages({ pages, total: newTotal }) {
        rows.value = localChanges.appendPages(rows.value, pages)
        total.value = newTotal ?? total.value
      },
    })
  }

  /** Loads the pages in `range`. The rows on screen change only once all have arrived: then `showPages` is called. */
  async function loadPages({ range, showPages, onError }: LoadPagesOptions<Row>) {
    const reloadId = latestReloadId
    const isLatest = () => reloadId === latestReloadId && !isDisposed
    const removedBeforeRequest = removedRowCount
    isFetching.value = true
    error.value = undefined
    try {
      const fetched = await fetchPages<Row>({
        ...range,
        requestPage: (page, lastRow) =>
          options.load({ page, size, filter, isLatest, lastRow: loadsInSequence ? lastRow : undefined }),
        size,
        loadsInSequence,
        getKey,
        isVisible,
        isStillNeeded: isLatest,
      })
      if (!fetched) return

      showPages(fetched)
      isComplete.value = fetched.isEndOfList
      hasLoaded.value = true
      lastPage = fetched.lastFetchedPage
      rowsOfLastPage = fetched.rowsOfLastPage
      // The response takes the earlier removals into account. Those during the request count for the next page.
      removedRowCount -= removedBeforeRequest
    } catch (loadError) {
      if (!isLatest()) return
      error.value = toRequestError(loadError)
      isComplete.value = false // so that `loadMore` tries again
      onError?.(loadError)
    } finally {
      if (reloadId === latestReloadId) isFetching.value = false
    }
  }

  function updateRow(rowKey: RowKey, change: Partial<Row> | ((row: Row) => Partial<Row>)) {
    const row = rows.value.find((candidate) => getKey(candidate) === rowKey)
    if (!row) return
    const changes = typeof change === 'function' ? change(row) : change
    rows.value = localChanges.change(rows.value, rowKey, changes)
  }

  function removeRow(rowKey: RowKey) {
    rows.value = localChanges.remove(rows.value, rowKey)
    noteRemovedOnServer()
  }

  function noteRemovedOnServer() {
    removedRowCount++
  }

  function prependRow(newRow: Row) {
    rows.value = localChanges.prepend(rows.value, newRow)
  }

  onScopeDispose(() => {
    isDisposed = true
  })
  onLogin(async (isOtherUser) => {
    if (isOtherUser) localChanges.forgetPrepended()
    const hasFailed = error.value !== undefined // The request may succeed after the login.
    const mayHaveOtherUsersRows = isOtherUser && (hasLoaded.value || isFetching.value)
    if (!hasFailed && !mayHaveOtherUsersRows) return
    // The old rows stay until the response arrives, so that people who change to another account of theirs keep their
    // place. If a different person logs in, `switchToUser` closes the pages that the previous user has opened.
    await reload()
    if (isOtherUser && error.value) removeAllRows()
  })
  if (immediate) void reload()

  return {
    rows,
    getKey,
    total,
    isFetching,
    error,
    errorMessage: computed(() => (error.value ? describeLoadError(error.value) : '')),
    isComplete,
    isEmpty: computed(() => hasLoaded.value && rows.value.length === 0),
    scrollToTopCount,
    reload,
    loadMore,
    updateRow,
    removeRow,
    noteRemovedOnServer,
    prependRow,
  }
}
