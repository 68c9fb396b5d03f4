import { watch } from 'vue'
import { onReturn, push } from '@/navigation'
import { session } from '@/store/session'

/**
 * Returns a replacement for `push`, for links to pages on which the user may change what this page shows. When the user
 * comes back from there, `refresh` runs. It also runs on the next return after a login, or after the user has bound a
 * phone number to the account.
 *
 *     const openAndRefresh = useRefreshOnReturn(request.reload)
 *     openAndRefresh('pages/profile/addFile/addFile', { id })
 */
export function useRefreshOnReturn(refresh: () => unknown): typeof push {
  let isOutdated = false
  watch([() => session.token, () => session.isBindTel], () => {
    isOutdated = true
  })
  onReturn(() => {
    if (isOutdated) refresh()
    isOutdated = false
  })
  return (path, params) => {
    isOutdated = true
    return push(path, params)
  }
}
