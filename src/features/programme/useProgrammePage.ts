import { computed, shallowRef, watch } from 'vue'
import type { RequestError } from '@/apis/http'
import { toRequestError, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { requiresNewLogin, openLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { AUTH_REQUIRED, getErrorCode, PERIOD_ACCESS_CODES, ZarvicError } from './errors'
import type { PageStateName } from './kit/states'

/** Where a text is missing, `PageState` shows the default one of its state. */
interface StateTexts {
  title?: string
  description?: string
}
export interface ErrorState extends StateTexts {
  state: PageStateName
}

export interface ProgrammePageOptions<Scope, T> {
  /** The ids from the page's query. With `null`, the page shows `invalidEntry` and loads nothing. */
  scope: Scope | null
  load(scope: Scope): Promise<T>
  invalidEntry: StateTexts & { state?: 'forbidden' }
  /** Shown while nobody is logged in. */
  loggedOut?: StateTexts
  /** Shown if the server doesn't accept the login any more. By default, the page then shows `loggedOut`. */
  loginExpired?: StateTexts
  /** Shown if the server rejects the request with one of `codes`. By default these are `PERIOD_ACCESS_CODES`. */
  forbidden?: StateTexts & { codes?: string[] }
  /** Shown for all other errors. */
  failed?: StateTexts
  /**
   * Describes errors that only this page knows. It comes before the options above, and returns nothing for other
   * errors.
   */
  describeError?(code: string, error: RequestError): ErrorState | undefined
  actionLabels?: { login?: string; back?: string }
  /** Runs when the user taps the back button below an error. */
  leavePage(): unknown
  /** Load the data again whenever the user returns to the page. The older data stays on screen meanwhile. */
  reloadOnReturn?: boolean
  /** For data that is true for today only. */
  reloadAtMidnight?: boolean
}

/** In these states a retry doesn't help, so the page removes its content. After a lost connection the content stays. */
const REJECTED_STATES: PageStateName[] = ['unauthenticated', 'forbidden', 'outOfScope']

/**
 * Loads the data of a programme page. Until there is data, `pageState` contains the props of the component that stands
 * in for it:
 *
 *     <PageState v-if="pageState" v-bind="pageState" @action="runStateAction" />
 *     <ClassContent v-else-if="data" … />
 */
export function useProgrammePage<Scope, T>(options: ProgrammePageOptions<Scope, T>) {
  const { scope, actionLabels = {} } = options
  const { view } = usePage()
  const request = useRequest(
    async () => {
      if (!isLoggedIn()) throw new ZarvicError(AUTH_REQUIRED)
      return options.load(scope!)
    },
    { immediate: scope !== null, reloadAtMidnight: options.reloadAtMidnight },
  )
  const { data, error: loadError, isFetching } = request
  /** An error that the page found after its data was loaded, see `showError`. */
  const laterError = shallowRef<RequestError>()

  function toErrorState(error: RequestError): ErrorState {
    if (!isLoggedIn()) return { state: 'unauthenticated', ...options.loggedOut }
    const code = getErrorCode(error)
    const ownState = options.describeError?.(code, error)
    if (ownState) return ownState
    if (code === AUTH_REQUIRED || requiresNewLogin(error)) {
      return { state: 'unauthenticated', ...(options.loginExpired ?? options.loggedOut) }
    }
    const { codes: forbiddenCodes = PERIOD_ACCESS_CODES, ...forbiddenTexts } = options.forbidden ?? {}
    if (forbiddenCodes.includes(code)) return { state: 'forbidden', ...forbiddenTexts }
    return { state: 'error', ...options.failed }
  }

  const currentState = computed((): ErrorState | undefined => {
    if (scope === null) return { state: 'error', ...options.invalidEntry }
    if (laterError.value) return toErrorState(laterError.value)
    if (data.value !== undefined) return undefined
    return loadError.value && !isFetching.value ? toErrorState(loadError.value) : { state: 'loading' }
  })

  const stateAction = computed(() => {
    const state = currentState.value?.state
    if (!state || state === 'loading') return undefined
    if (state === 'unauthenticated') return { label: actionLabels.login ?? '登录', run: openLogin }
    if (state === 'error' && scope !== null) return { label: '重新加载', run: () => reload() }
    return { label: actionLabels.back ?? '返回', run: () => options.leavePage() }
  })

  /** With `clear`, the older data is removed at once. Otherwise it stays until the new data has arrived. */
  async function reload({ clear = false } = {}) {
    if (scope === null) return undefined
    if (clear || laterError.value) data.value = undefined
    laterError.value = undefined
    return request.reload()
  }

  watch(
    loadError,
    (error) => {
      if (error && REJECTED_STATES.includes(toErrorState(error).state)) data.value = undefined
    },
    { flush: 'sync' },
  )
  watch(isLoggedIn, (isLoggedInNow) => {
    // Without a login this fails, and `useRequest` repeats failed requests after the next login.
    if (!isLoggedInNow) void reload({ clear: true })
  })
  onReturn(() => {
    const isLoginMissing = currentState.value?.state === 'unauthenticated'
    if ((options.reloadOnReturn || isLoginMissing) && !isFetching.value) void reload()
  })

  return {
    data,
    isFetching,
    /** The props of `PageState`. `undefined` while the page shows its content. */
    pageState: computed(() => currentState.value && { ...currentState.value, actionLabel: stateAction.value?.label }),
    runStateAction: () => stateAction.value?.run(),
    reload,
    /** Shows an error in place of the content. */
    showError(error: unknown) {
      laterError.value = toRequestError(error)
    },
    /**
     * Loads the data again for an action that depends on it, for example because the user's rights may have changed.
     * Rejects if that fails. Resolves with `undefined` if the user has left the page, or if a later request has
     * replaced this one.
     */
    async getFreshData(): Promise<NonNullable<T> | undefined> {
      const previousError = loadError.value
      const freshData = await request.reload()
      if (loadError.value && loadError.value !== previousError) throw loadError.value
      return view.isVisible ? freshData : undefined
    },
  }
}
