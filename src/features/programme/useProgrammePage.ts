import { computed, shallowRef, watch } from 'vue'
import type { RequestError } from '@/apis/http'
import { asFailure, useRecord } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { onlyLoginHelps, openLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { AUTH_REQUIRED, errorCode, NOT_IN_PERIOD, ZarvicError } from './errors'
import type { StateName } from './kit/states'

/** What is left out falls back to the state's usual words. */
interface StateTexts {
  title?: string
  description?: string
}
export interface Failing extends StateTexts {
  state: StateName
}

export interface ProgrammePage<Scope, T> {
  /** The query's ids; `null` shows `entry`, and nothing loads. */
  scope: Scope | null
  load(scope: Scope): Promise<T>
  entry: StateTexts & { state?: 'forbidden' }
  /** Nobody is logged in. */
  guest?: StateTexts
  /** The server doesn't take the login; by default as for a guest. */
  expired?: StateTexts
  /** By default for the two codes that refuse a whole period. */
  forbidden?: StateTexts & { codes?: string[] }
  error?: StateTexts
  /** The page's own cases, asked before those above. */
  explain?(code: string, failure: RequestError): Failing | false | undefined
  labels?: { login?: string; back?: string }
  /** Where the way out leads; usually `backFromZarvic` with the page that stands in when nothing lies below. */
  leave(): unknown
  /** On coming back the page reloads behind what it shows. */
  onReturn?: 'refresh'
  /** It says how things stand today. */
  daily?: boolean
}

/** States that a retry can't mend: they take the content away, where a lost network leaves it. */
const REFUSALS: StateName[] = ['unauthenticated', 'forbidden', 'outOfScope']

/**
 * How a programme page loads and fails:
 *
 *     <PageState v-if="panel" v-bind="panel" @action="act" />
 *     <ClassContent v-else-if="data" … />
 */
export function useProgrammePage<Scope, T>(page: ProgrammePage<Scope, T>) {
  const { scope, labels = {} } = page
  const { view } = usePage()
  const record = useRecord(
    async () => {
      if (!isLoggedIn()) throw new ZarvicError(AUTH_REQUIRED)
      return page.load(scope!)
    },
    { now: scope !== null, daily: page.daily },
  )
  const { data, failure, busy } = record
  /** What the page itself has found wrong since the last load. */
  const verdict = shallowRef<RequestError>()

  function explain(error: RequestError): Failing {
    if (!isLoggedIn()) return { state: 'unauthenticated', ...page.guest }
    const code = errorCode(error)
    const own = page.explain?.(code, error)
    if (own) return own
    if (code === AUTH_REQUIRED || onlyLoginHelps(error))
      return { state: 'unauthenticated', ...(page.expired ?? page.guest) }
    const { codes = NOT_IN_PERIOD, ...texts } = page.forbidden ?? {}
    return codes.includes(code) ? { state: 'forbidden', ...texts } : { state: 'error', ...page.error }
  }

  const failing = computed((): Failing | undefined => {
    if (scope === null) return { state: 'error', ...page.entry }
    if (verdict.value) return explain(verdict.value)
    if (data.value !== undefined) return undefined
    return failure.value && !busy.value ? explain(failure.value) : { state: 'loading' }
  })

  /** `anew` takes away what is shown until the answer is there. */
  async function reload({ anew = false } = {}) {
    if (scope === null) return undefined
    if (anew || verdict.value) data.value = undefined
    verdict.value = undefined
    return record.reload()
  }

  const way = computed(() => {
    const state = failing.value?.state
    if (!state || state === 'loading') return undefined
    if (state === 'unauthenticated') return { label: labels.login ?? '登录', run: openLogin }
    if (state === 'error' && scope !== null) return { label: '重新加载', run: () => reload() }
    return { label: labels.back ?? '返回', run: () => page.leave() }
  })

  watch(
    failure,
    (error) => {
      if (error && REFUSALS.includes(explain(error).state)) data.value = undefined
    },
    { flush: 'sync' },
  )
  // What was loaded belongs to the login that has ended; the next one fills the page again.
  watch(isLoggedIn, (now) => now || reload({ anew: true }))
  onReturn(() => {
    const stale = page.onReturn || failing.value?.state === 'unauthenticated'
    if (stale && !busy.value) void reload()
  })

  return {
    data,
    busy,
    /** The props of `PageState`; nothing while the content shows. */
    panel: computed(() => failing.value && { ...failing.value, actionLabel: way.value?.label }),
    act: () => way.value?.run(),
    reload,
    /** Shows this failure in place of the content. */
    fail(error: unknown) {
      verdict.value = asFailure(error)
    },
    /**
     * Reads the record again before an action relies on it. Rejects with the failure, and a refusal takes the content
     * away; answers nothing where the page was hidden, left or loaded again meanwhile.
     */
    async readAgain(): Promise<NonNullable<T> | undefined> {
      const before = failure.value
      const fresh = await record.reload()
      if (failure.value && failure.value !== before) throw failure.value
      return view.shown ? fresh : undefined
    },
  }
}
