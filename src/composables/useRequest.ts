import { computed, onScopeDispose, shallowRef, watch, type ShallowRef } from 'vue'
import { RequestError, requireData, toastIfMessageUnreadable } from '@/apis/http'
import { today } from '@/store/today'
import { describeLoadError, toRequestError } from './loadErrors'
import { onLogin } from './onLogin'

export interface RequestState<T> {
  data: ShallowRef<T | undefined>
  /** There is nothing to show yet, neither data nor an error. */
  isLoading: Readonly<ShallowRef<boolean>>
  /** A request is running, also while older data is shown. */
  isFetching: Readonly<ShallowRef<boolean>>
  /** Why the latest request failed, also while older data is shown. `code` is set only if the server rejected it. */
  error: Readonly<ShallowRef<RequestError | undefined>>
  /** Tells the user why there is no data. Empty while data is shown. */
  errorMessage: Readonly<ShallowRef<string>>
  /**
   * Waits for the running request, and resolves with its data. Loads the data if there is none, or if the latest
   * request has failed. Rejects if that fails, too. Use this for a tap whose effect depends on the data, because the
   * data on screen may be outdated right after a return to the page.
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
  /** For data that is only valid today: at midnight it is removed, and loaded again. */
  reloadAtMidnight?: boolean
}

/**
 * Loads data from the server, and tells whether it is still loading or has failed. `RequestView` shows all of this. If
 * a refresh fails, the older data stays on screen. After a login, failed requests run again.
 *
 * A response without data counts as an error. If the server may have nothing to send, let `load` return a fallback:
 *
 *     const { data, isLoading, reload } = useRequest(async () => (await getOrders({ userId })) ?? [])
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
    latestRequestStartedAt = Date.now()
    isFetching.value = true
    try {
      const newData = requireData(await load())
      if (requestId !== latestRequestId || isDisposed) return undefined
      data.value = newData
      error.value = undefined
      return newData
    } catch (loadError) {
      if (requestId !== latestRequestId || isDisposed) return undefined
      error.value = toRequestError(loadError)
      // While data is shown, the page itself shows no error. The user has already seen the server's message, if any.
      if (data.value !== undefined) toastIfMessageUnreadable(loadError)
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
    if (data.value === undefined || error.value) await reload()
    if (error.value) throw error.value
    return requireData(data.value)
  }

  function removeData() {
    error.value = undefined
    data.value = undefined
  }

  onScopeDispose(() => {
    isDisposed = true
  })
  if (reloadAtMidnight) {
    watch(today, (startOfToday) => {
      if (data.value === undefined && !isFetching.value) return
      removeData()
      // A request from before midnight may still bring yesterday's data.
      const isRequestFromToday = isFetching.value && latestRequestStartedAt >= startOfToday
      if (!isRequestFromToday) void reload()
    })
  }
  onLogin(async (isOtherUser) => {
    const mayHaveOtherUsersData = isOtherUser && (data.value !== undefined || isFetching.value)
    if (!error.value && !mayHaveOtherUsersData) return
    await reload()
    // Without this, the previous user's data would stay on screen.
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
      removeData()
      isFetching.value = false
    },
  }
}
