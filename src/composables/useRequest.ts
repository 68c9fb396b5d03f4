import { computed, onScopeDispose, shallowRef, watch, type ShallowRef } from 'vue'
import { createSilentError, RequestError, requireData, toastIfNotShownYet } from '@/apis/http'
import { today } from '@/store/today'
import { describeLoadError, toRequestError } from './loadErrors'
import { onLogin } from './onLogin'

export interface RequestState<T> {
  data: ShallowRef<T | undefined>
  /** Whether there is neither data nor an error yet. Also true before the first request and after `reset`. */
  isLoading: Readonly<ShallowRef<boolean>>
  /** Whether a request is running, also while older data is shown. */
  isFetching: Readonly<ShallowRef<boolean>>
  /** Why the latest request failed, also while older data is shown. `code` is set only if the server rejected it. */
  error: Readonly<ShallowRef<RequestError | undefined>>
  /** Tells the user why there is no data. Empty while data is shown. */
  errorMessage: Readonly<ShallowRef<string>>
  /**
   * Resolves with the newest data. Use it for a tap whose effect depends on the data, because what is on screen may be
   * outdated right after a return to the page. Waits for a running request, and repeats a failed one. Rejects if that
   * fails, too.
   */
  getLatestData(): Promise<T>
  /** Requests the data again. Resolves with `undefined` if that fails, or if a later request has replaced this one. */
  reload(): Promise<T | undefined>
  /**
   * Removes the data and ignores the running request. Call it before `reload` if the data of something else will be
   * loaded.
   */
  reset(): void
}

interface UseRequestOptions {
  /** With `false`, nothing is loaded before the first `reload`. */
  immediate?: boolean
  /** If true, the data is removed at midnight, and loaded again. For data that is only valid today. */
  reloadAtMidnight?: boolean
}

/**
 * Loads data from the server, and tells whether it is still loading or has failed. `RequestView` shows all of this. If
 * a refresh fails, the older data stays on screen. After a login, failed requests run again.
 *
 * A response without data counts as an error. If the server may have nothing to send, let `load` return a fallback:
 *
 *     const { data, isLoading, reload } = useRequest(async () => toList(await getOrders({ userId })))
 */
export function useRequest<T>(
  load: () => Promise<T>,
  { immediate = true, reloadAtMidnight = false }: UseRequestOptions = {},
): RequestState<NonNullable<T>> {
  const data = shallowRef<NonNullable<T>>()
  const error = shallowRef<RequestError>()
  const isFetching = shallowRef(false)
  /** Responses to earlier requests are ignored. */
  let latestRequestId = 0
  let latestRequest: Promise<unknown> | undefined
  let latestRequestStartedAt = 0
  let isDisposed = false

  async function fetchData() {
    const requestId = ++latestRequestId
    const isOutdated = () => requestId !== latestRequestId || isDisposed
    latestRequestStartedAt = Date.now()
    isFetching.value = true
    try {
      const newData = requireData(await load())
      if (isOutdated()) return undefined
      data.value = newData
      error.value = undefined
      return newData
    } catch (loadError) {
      if (isOutdated()) return undefined
      error.value = toRequestError(loadError)
      // While data is shown, the page itself shows no error. The user has already seen the server's message, unless
      // that was missing or made for programs.
      if (data.value !== undefined) toastIfNotShownYet(loadError)
      return undefined
    } finally {
      if (requestId === latestRequestId) isFetching.value = false
    }
  }

  function reload() {
    const request = fetchData()
    latestRequest = request
    return request
  }

  async function getLatestData() {
    while (isFetching.value) await latestRequest
    const mustReload = data.value === undefined || error.value
    if (mustReload && isDisposed) throw createSilentError() // The page has closed, so its responses are ignored.
    if (mustReload) await reload()
    if (error.value) throw error.value
    return requireData(data.value)
  }

  function clearResult() {
    error.value = undefined
    data.value = undefined
  }

  onScopeDispose(() => {
    isDisposed = true
  })
  if (reloadAtMidnight) {
    watch(today, (startOfToday) => {
      if (data.value === undefined && !isFetching.value) return
      clearResult()
      // `today` changes some time after midnight, so a request for the new day may already be running. But one from
      // before midnight may still bring yesterday's data.
      const isRequestFromToday = isFetching.value && latestRequestStartedAt >= startOfToday
      if (!isRequestFromToday) void reload()
    })
  }
  onLogin(async (isOtherUser) => {
    const mayHaveOtherUsersData = isOtherUser && (data.value !== undefined || isFetching.value)
    if (!error.value && !mayHaveOtherUsersData) return
    // The data stays until the response arrives. Without data, `RequestView` would remove a form in which the user may
    // have selected pictures before changing to another account of theirs.
    await reload()
    if (isOtherUser && error.value) data.value = undefined
  })
  if (immediate) void reload()

  return {
    data,
    isLoading: computed(() => data.value === undefined && !error.value),
    isFetching,
    error,
    errorMessage: computed(() => (data.value === undefined && error.value ? describeLoadError(error.value) : '')),
    getLatestData,
    reload,
    reset() {
      latestRequestId++
      clearResult()
      isFetching.value = false
    },
  }
}
