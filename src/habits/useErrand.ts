import { watch } from 'vue'
import { onReturn, push } from '@/navigation'
import { session } from '@/store/session'

/**
 * Answers a `push` for pages that may change what this one shows: `refresh` runs when the member is back from one.
 * A login or a newly bound phone counts as such an errand too.
 */
export function useErrand(refresh: () => unknown): typeof push {
  let stale = false
  watch([() => session.token, () => session.isBindTel], () => {
    stale = true
  })
  onReturn(() => {
    if (stale) refresh()
    stale = false
  })
  return (path, params) => {
    stale = true
    return push(path, params)
  }
}
