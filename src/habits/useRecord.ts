import { computed, onScopeDispose, shallowRef, watch, type ShallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import { isLoggedIn } from '@/store/session'

export interface RecordState<T> {
  data: ShallowRef<T | undefined>
  /** Nothing to show yet. */
  loading: Readonly<ShallowRef<boolean>>
  /** Why there is nothing to show. */
  failed: Readonly<ShallowRef<string>>
  /** Any load is running, also one behind what is shown. */
  busy: Readonly<ShallowRef<boolean>>
  /** Loads again; answers the record, or nothing when it failed or a newer load overtook it. */
  reload(): Promise<T | undefined>
}

/**
 * One record from the server. The newest answer wins; a failed refresh keeps what is on screen.
 * `now: false` waits for the first `reload`.
 */
export function useRecord<T>(load: () => Promise<T>, { now = true } = {}): RecordState<T> {
  const data = shallowRef<T>()
  const failure = shallowRef('')
  const busy = shallowRef(false)
  let newest = 0
  let ended = false

  async function reload() {
    const mine = ++newest
    busy.value = true
    try {
      const found = await load()
      if (mine !== newest || ended) return undefined
      data.value = found
      failure.value = ''
      return found
    } catch (error) {
      if (mine === newest) failure.value = reason(error)
      return undefined
    } finally {
      if (mine === newest) busy.value = false
    }
  }

  onScopeDispose(() => {
    ended = true
  })
  onceLoggedIn(() => {
    if (failure.value) void reload()
  })
  if (now) void reload()
  return {
    data,
    busy,
    loading: computed(() => data.value === undefined && !failure.value),
    failed: computed(() => (data.value === undefined ? failure.value : '')),
    reload,
  }
}

/** A page that sent its visitor to log in fills itself before they are back. */
export const onceLoggedIn = (run: () => void) =>
  watch(isLoggedIn, (now) => {
    if (now) run()
  })

/** The words for a page that stays empty. */
export function reason(error: unknown): string {
  // A bare HTTP status says nothing to a member.
  if (error instanceof RequestError && !error.status && error.msg) return error.msg
  if (!(error instanceof RequestError)) console.error(error)
  return '加载失败，请稍后再试'
}
