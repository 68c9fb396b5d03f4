import { usePage } from '@/navigation'
import { getUserId, onSessionEnd } from '@/store/session'

/**
 * Calls `reset` if the page still shows the favorites and likes of another user. Call the returned function when the
 * user returns to the page. It returns whether it has called `reset`.
 */
export function useResetOnUserChange(reset: () => unknown) {
  const { view } = usePage()
  let lastUserId = getUserId()

  function resetIfUserChanged(): boolean {
    const previousUserId = lastUserId
    lastUserId = getUserId()
    const wasGuest = previousUserId === undefined
    // When a guest logs in, the videos stay.
    const hasUserChanged = !wasGuest && previousUserId !== lastUserId
    if (hasUserChanged) reset()
    return hasUserChanged
  }

  // When the user logs out or the login expires, the login page normally covers this one. Then nothing happens before
  // the user returns, because the same user may have logged in again. But on iOS, guests may use this page, so it can
  // stay visible. Then it is reset immediately. The timeout lets the login page open first.
  onSessionEnd(() =>
    setTimeout(() => {
      if (view.isVisible) resetIfUserChanged()
    }),
  )
  return resetIfUserChanged
}
