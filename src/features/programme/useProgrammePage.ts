import { computed, shallowRef, watch } from 'vue'
import type { RequestError } from '@/apis/http'
import { toRequestError, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { openLogin } from '@/store/loginPage'
import { isLoggedIn } from '@/store/session'
import { AUTH_REQUIRED, ZarvicError } from './errors'
import { toErrorState, type ErrorState, type ErrorStateOptions, type StateTexts } from './errorState'
import type { PageStateName } from './kit/states'

export interface ProgrammePageOptions<Scope, T> extends ErrorStateOptions {
  /**
   * The ids from the page's query, or `null` if they are invalid. Then the page shows `invalidEntry` and loads nothing.
   */
  scope: Scope | null
  /** Shown if the link to the page is invalid, because it lacks an id that the page needs. */
  invalidEntry: StateTexts & { state?: 'forbidden' }
  load(scope: Scope): Promise<T>
  /** Called when the user taps the back button below an error. */
  leavePage(): unknown
  /** The buttons below an error. By default, they are called "登录" and "返回". */
  actionLabels?: { login?: string; back?: string }
  /**
   * If true, the data is loaded again whenever the user returns to the page. Until it has arrived, the older data stays
   * on screen.
   */
  reloadOnReturn?: boolean
  /** If true, the data is loaded again at midnight, because it is only valid today. */
  reloadAtMidnight?: boolean
}

/**
 * If a reload ends in one of these states, the user must not see the older content any more. After other errors, such
 * as a lost connection, it stays on screen.
 */
const STATES_WITHOUT_ACCESS: PageStateName[] = ['unauthenticated', 'forbidden', 'outOfScope']

/**
 * Loads the data of a page of the class programme. While there is no data, `pageState` contains the props of the
 * component that is shown instead of the content:
 *
 *     <PageState v-if="pageState" v-bind="pageState" @action="runStateAction" />
 *     <ClassContent v-else-if="data" … />
 */
export function useProgrammePage<Scope, T>(options: ProgrammePageOptions<Scope, T>) {
  const { scope } = options
  const { view } = usePage()
  const request = useRequest(
    async () => {
      if (!isLoggedIn()) throw new ZarvicError(AUTH_REQUIRED)
      return options.load(scope!) // Without a scope, this request is never sent.
    },
    { immediate: scope !== null, reloadAtMidnight: options.reloadAtMidnight },
  )
  const { data, error: loadError, isFetching } = request
  /** The error of an action on the page, such as a tap on a button. It replaces the content. */
  const actionError = shallowRef<RequestError>()

  /** What the page shows in place of its content. */
  const placeholder = computed((): ErrorState | undefined => {
    if (scope === null) return { state: 'error', ...options.invalidEntry }
    if (actionError.value) return toErrorState(actionError.value, options)
    if (data.value !== undefined) return undefined
    if (isFetching.value || !loadError.value) return { state: 'loading' }
    return toErrorState(loadError.value, options)
  })
  const stateAction = computed(() => getStateAction(placeholder.value?.state, options, reload))
  /** The props of `PageState`. `undefined` while the page shows its content. */
  const pageState = computed(() => placeholder.value && { ...placeholder.value, actionLabel: stateAction.value?.label })

  /**
   * Loads the data again. With `clear`, the older data is removed immediately, and the page shows that it is loading.
   * Without it, the older data stays until the new data has arrived, unless an error has already replaced it.
   */
  async function reload({ clear = false } = {}) {
    if (scope === null) return undefined
    if (clear || actionError.value) data.value = undefined
    actionError.value = undefined
    return request.reload()
  }

  /** Shows an error in place of the content, until the next `reload`. */
  function showError(error: unknown) {
    actionError.value = toRequestError(error)
  }

  /**
   * Loads the data again for an action that depends on it, for example because the user's permissions may have changed.
   * Rejects if that fails. Resolves with `undefined` if the user has left the page meanwhile, or if a later request has
   * replaced this one. Then the action must not go on.
   */
  async function getFreshData(): Promise<NonNullable<T> | undefined> {
    const errorBefore = loadError.value
    const freshData = await request.reload()
    // `request.reload` never rejects. It stores a new error, while that of an earlier request stays until one succeeds.
    const hasNewError = loadError.value !== undefined && loadError.value !== errorBefore
    if (hasNewError) throw loadError.value
    return view.isVisible ? freshData : undefined
  }

  watch(
    loadError,
    (error) => {
      const hasLostAccess = error && STATES_WITHOUT_ACCESS.includes(toErrorState(error, options).state)
      if (hasLostAccess) data.value = undefined
    },
    // The data has to be gone before the code that waits for the request continues.
    { flush: 'sync' },
  )
  watch(isLoggedIn, (isLoggedInNow) => {
    // Without a login, this request fails immediately, and the page shows the login button. After the next login,
    // `useRequest` repeats it, because it repeats all failed requests.
    if (!isLoggedInNow) void reload({ clear: true })
  })
  onReturn(() => {
    // After a login, `useRequest` only repeats its own failed requests. It doesn't know the errors of `showError`.
    const isLoginMissing = placeholder.value?.state === 'unauthenticated'
    if ((options.reloadOnReturn || isLoginMissing) && !isFetching.value) void reload()
  })

  const runStateAction = () => stateAction.value?.run()
  return { data, isFetching, pageState, runStateAction, reload, showError, getFreshData }
}

/** Returns the label and the effect of the button below a page state. */
function getStateAction<Scope, T>(
  state: PageStateName | undefined,
  { scope, actionLabels, leavePage }: ProgrammePageOptions<Scope, T>,
  reload: () => unknown,
): { label: string; run: () => unknown } | undefined {
  if (!state || state === 'loading') return undefined
  if (state === 'unauthenticated') return { label: actionLabels?.login ?? '登录', run: openLogin }
  const canRetry = state === 'error' && scope !== null
  if (canRetry) return { label: '重新加载', run: reload }
  return { label: actionLabels?.back ?? '返回', run: leavePage }
}
