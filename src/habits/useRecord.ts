import { computed, onScopeDispose, shallowRef, watch, type ShallowRef } from 'vue'
import { RequestError, required, tellIfWordless } from '@/apis/http'
import { isLoggedIn, userId } from '@/store/session'
import { today } from '@/store/today'

export interface RecordState<T> {
  data: ShallowRef<T | undefined>
  /** Nothing to show yet. */
  loading: Readonly<ShallowRef<boolean>>
  /** Why there is nothing to show. */
  failed: Readonly<ShallowRef<string>>
  /** What went wrong with the last load, also behind what is shown. A refusal has a `code`, a lost network none. */
  failure: Readonly<ShallowRef<RequestError | undefined>>
  /** Any load is running, also one behind what is shown. */
  busy: Readonly<ShallowRef<boolean>>
  /**
   * For a tap on what the record says: after a return the screen may still show how things stood before. Waits for the
   * load that is running, and fails if it does.
   */
  current(): Promise<T>
  /** Loads again; answers the record, or nothing when it failed or a newer load overtook it. */
  reload(): Promise<T | undefined>
  /** Drops what is there and what is on its way, before a load that asks for something else. */
  forget(): void
}

/**
 * One record from the server. The newest answer wins; a failed refresh keeps what is on screen.
 * An answer without a record is a failure: where "none" is a good answer, `load` says so itself (`?? []`).
 * `now: false` waits for the first `reload`. `daily` is for what says how things stand today: when the day changes,
 * yesterday's answer is taken away, also when today's can't be had.
 */
export function useRecord<T>(load: () => Promise<T>, { now = true, daily = false } = {}): RecordState<NonNullable<T>> {
  const data = shallowRef<NonNullable<T>>()
  const failure = shallowRef<RequestError>()
  const busy = shallowRef(false)
  let newest = 0
  let ended = false
  let running: Promise<unknown> | undefined
  let askedAt = 0

  async function read() {
    const mine = ++newest
    askedAt = Date.now()
    busy.value = true
    try {
      const found = required(await load())
      if (mine !== newest || ended) return undefined
      data.value = found
      failure.value = undefined
      return found
    } catch (error) {
      if (mine !== newest) return undefined
      failure.value = asFailure(error)
      if (data.value !== undefined) tellIfWordless(error) // behind what is on screen nobody would see it
      return undefined
    } finally {
      if (mine === newest) busy.value = false
    }
  }

  function reload() {
    const mine = read()
    running = mine
    return mine
  }

  async function current() {
    while (busy.value) await running
    if (!data.value || failure.value) await reload()
    if (failure.value) throw failure.value
    return required(data.value)
  }

  onScopeDispose(() => {
    ended = true
  })
  if (daily)
    watch(today, (midnight) => {
      if (data.value === undefined && !busy.value) return
      data.value = failure.value = undefined
      // What is on its way may be yesterday's too. A page that has just come back has asked anew by itself.
      if (!busy.value || askedAt < midnight) void reload()
    })
  onceLoggedIn((another) => {
    if (failure.value || (another && data.value)) void reload()
  })
  if (now) void reload()
  return {
    data,
    busy,
    failure,
    loading: computed(() => data.value === undefined && !failure.value),
    failed: computed(() => (data.value === undefined && failure.value ? reason(failure.value) : '')),
    reload,
    current,
    forget() {
      newest++
      data.value = failure.value = undefined
      busy.value = false
    },
  }
}

/**
 * A page that sent its visitor to log in fills itself before they are back. `another`: as another member than before, whose
 * records these were.
 */
export function onceLoggedIn(run: (another: boolean) => void) {
  let member = userId()
  watch([isLoggedIn, userId], ([now, id], [before]) => {
    const another = now && member !== undefined && id !== member
    if (now) member = id
    if (another || (now && !before)) run(another)
  })
}

const NOT_LOADED = '加载失败，请稍后再试'

/** A fault of our own is logged, and to the member it is a load that failed. */
export function asFailure(error: unknown): RequestError {
  if (error instanceof RequestError) return error
  console.error(error)
  return new RequestError(NOT_LOADED)
}

/** The words for a page that stays empty. */
export function reason(error: unknown): string {
  const { status, words } = asFailure(error)
  // A bare HTTP status says nothing to a member.
  return (!status && words) || NOT_LOADED
}
