import { computed, onScopeDispose, ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import { getUnshownMessage, type RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { describeLoadError, toRequestError } from './loadErrors'
import { onLogin } from './onLogin'
import { fetchPages, type PageResponse } from './pagedList/fetchPages'
import { createLocalChanges, type RowKey } from './pagedList/localChanges'

export interface PageRequest<T, F> {
  /** The first page is 1. */
  page: number
  size: number
  /** The last row so far, if the list has the option `needsLastRow`. */
  lastRow?: T
  /** The filter at the time of the last reload. */
  filter: F
  /** False if the list was reloaded meanwhile. Check it before you store anything else from the response. */
  isLatest(): boolean
}

export interface PagedListOptions<T, F> {
  /** A response of `null` or `undefined` counts as an error. */
  load(request: PageRequest<T, F>): Promise<T[] | PageResponse<T> | null | undefined>
  /** Identifies a row. */
  getKey(row: T): RowKey
  /** Rows per page. */
  size?: number
  /** Returns false for rows that the server sends but the user must not see. */
  isVisible?(row: T): boolean
  /** Set this if the server needs the last row of one page to find the next. The pages are then requested in turn. */
  needsLastRow?: boolean
  /** Read at every reload only, so it may change while the user types. */
  getFilter?: () => F
  /** With `false`, nothing is loaded before the first call of `reload` or `loadMore`. */
  immediate?: boolean
}

export interface PagedListState<T> {
  rows: Readonly<ShallowRef<T[]>>
  getKey(row: T): RowKey
  /** Number of rows on the server at the latest request, if it says so. */
  total: Readonly<Ref<number | undefined>>
  isFetching: Readonly<Ref<boolean>>
  /** Why the latest request failed. `code` is set only if the server rejected it. */
  error: Readonly<ShallowRef<RequestError | undefined>>
  /** Tells the user why the latest request failed. Empty if it didn't. */
  errorMessage: Readonly<Ref<string>>
  /** The last page is loaded. */
  isComplete: Readonly<Ref<boolean>>
  /** The list is loaded and has no rows. */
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
  updateRow(key: RowKey, change: Partial<T> | ((row: T) => Partial<T>)): void
  /** Removes a row that is no longer in the server's list. */
  removeRow(key: RowKey): void
  /** Call this when a row has left the server's list but stays on screen. Otherwise `loadMore` would skip a row. */
  noteRemovedOnServer(): void
  /** Puts a new row first. It stays there until a reload brings it in its proper place. */
  prependRow(row: T): void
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
export function usePagedList<T, F = undefined>(options: PagedListOptions<T, F>): PagedListState<T> {
  const { getKey, size = 10, needsLastRow = false, isVisible = () => true, immediate = true } = options
  const rows = shallowRef<T[]>([])
  const total = ref<number>()
  const isFetching = ref(false)
  const error = shallowRef<RequestError>()
  const isComplete = ref(false)
  const hasLoaded = ref(false)
  const scrollToTopCount = ref(0)
  const localChanges = createLocalChanges(getKey)

  /** The value of `options.getFilter` at the latest reload. All pages of the list are requested with it. */
  let filter = options.getFilter?.() as F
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
  let rowsOfLastPage: T[] = []
  /**
   * How many rows have left the server's list since the last page was loaded. All later rows have moved up by as many.
   */
  let removedRowCount = 0

  async function reload({ clear = false, scrollToTop = false } = {}) {
    const previousFilter = JSON.stringify(filter)
    filter = options.getFilter?.() as F
    const isSameList = !clear && JSON.stringify(filter) === previousFilter
    if (!isSameList) {
      localChanges.forgetPrepended()
      lastPage = 1 // The new list starts at its top, even if only a later reload succeeds.
    }
    if (clear) {
      rows.value = []
      isComplete.value = false
      hasLoaded.value = false
    }
    if (scrollToTop) scrollToTopCount.value++

    const keepsPlace = !scrollToTop && rows.value.length > 0
    reloadPageCount = keepsPlace ? lastPage : 1
    needsReload = true
    latestReloadId++
    await loadFirstPages()
  }

  async function loadMore() {
    if (isFetching.value || isComplete.value) return
    if (needsReload) await loadFirstPages()
    else await loadNextPage()
  }

  async function loadFirstPages() {
    localChanges.beginReload()
    await loadPages({ firstPage: 1, requestedLastPage: reloadPageCount, isReload: true })
  }

  async function loadNextPage() {
    // If rows were removed, the next rows have moved up, perhaps to pages that were already loaded. `appendPages` skips
    // the rows that are already on screen.
    const pagesToRepeat = Math.ceil(removedRowCount / size)
    const nextPage = Math.max(1, lastPage + 1 - pagesToRepeat)
    await loadPages({ firstPage: nextPage, requestedLastPage: nextPage, isReload: false })
  }

  /** Loads the given pages. The rows on screen change only once all have arrived. */
  async function loadPages(request: { firstPage: number; requestedLastPage: number; isReload: boolean }) {
    const { isReload } = request
    const reloadId = latestReloadId
    const isLatest = () => reloadId === latestReloadId && !isDisposed
    const removedBeforeRequest = removedRowCount
    isFetching.value = true
    error.value = undefined
    try {
      const fetched = await fetchPages<T>({
        ...request,
        requestPage: (page, lastRow) =>
          options.load({ page, size, filter, isLatest, lastRow: needsLastRow ? lastRow : undefined }),
        size,
        rowsOfPreviousPage: isReload ? [] : rowsOfLastPage,
        // Not taken from `rowsOfLastPage`, whose last row may have been removed since. The server wouldn't find it.
        lastRow: isReload ? undefined : rows.value.at(-1),
        needsLastRow,
        getKey,
        isVisible,
        isStillNeeded: isLatest,
      })
      if (!fetched) return

      const { pages, isEndOfList } = fetched
      // `mergeReload` keeps the rows that the user has added and the response doesn't contain yet.
      rows.value = isReload
        ? localChanges.mergeReload(pages, rows.value, isEndOfList)
        : localChanges.appendPages(rows.value, pages)
      total.value = isReload ? fetched.total : (fetched.total ?? total.value)
      isComplete.value = isEndOfList
      hasLoaded.value = true
      needsReload = false
      lastPage = fetched.lastFetchedPage
      rowsOfLastPage = fetched.rowsOfLastPage
      // The response takes the earlier removals into account. Those during the request count for the next page.
      removedRowCount -= removedBeforeRequest
    } catch (loadError) {
      if (!isLatest()) return
      error.value = toRequestError(loadError)
      isComplete.value = false // so that `loadMore` tries again
      // The list shows the error below its rows, where the user doesn't see it after a reload.
      if (isReload && rows.value.length > 0) toast(getUnshownMessage(loadError))
    } finally {
      if (reloadId === latestReloadId) isFetching.value = false
    }
  }

  function updateRow(rowKey: RowKey, change: Partial<T> | ((row: T) => Partial<T>)) {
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

  function prependRow(newRow: T) {
    rows.value = localChanges.prepend(rows.value, newRow)
  }

  onScopeDispose(() => {
    isDisposed = true
  })
  onLogin(async (isOtherUser) => {
    if (isOtherUser) localChanges.forgetPrepended()
    const mayHaveOtherUsersRows = isOtherUser && (hasLoaded.value || isFetching.value)
    const hasFailed = error.value !== undefined // The request may succeed after the login.
    if (!hasFailed && !mayHaveOtherUsersRows) return
    await reload()
    // A failed reload keeps the rows, but the previous user's rows must not stay on screen.
    if (isOtherUser && error.value) rows.value = []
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
